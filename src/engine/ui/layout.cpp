/*
 * Keeps a rectangle at a given ratio of width to height. One side of the object sets the other, or
 * the parent's room sets both, in which case the object is also placed anew by its pivot.
 */
#include "engine/ui/layout.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<AspectRatioFitter::Mode>& names) {
  using enum AspectRatioFitter::Mode;
  names(WidthControlsHeight, "WidthControlsHeight")(HeightControlsWidth, "HeightControlsWidth");
  names(FitInParent, "FitInParent")(CoverParent, "CoverParent");
}

void AspectRatioFitter::Describe(Fields<AspectRatioFitter>& fields) {
  fields("mode", &AspectRatioFitter::mode_)("aspectRatio", &AspectRatioFitter::aspect_ratio_);
}

void AspectRatioFitter::Declare(ComponentRules& rules) {
  rules.OnlyOne<AspectRatioFitter>();
}

void AspectRatioFitter::LayOut() {
  // The ratio is a divisor below, so zero, negative, infinite and undefined ones leave the object
  // as it is.
  if (!IsActiveAndEnabled() || !(aspect_ratio_ > 0 && std::isnormal(aspect_ratio_))) return;
  SceneObject& object = Object();
  const bool follows_parent = mode_ == Mode::FitInParent || mode_ == Mode::CoverParent;
  const Vec2 room = (follows_parent && object.Parent() ? *object.Parent() : object).GetRect().size;
  // A room of 200 x 100 with ratio 1 is not too narrow: fitting keeps the height and gives 100 x
  // 100, covering keeps the width and gives 200 x 200.
  const bool keeps_width = follows_parent ? (room.x < room.y * aspect_ratio_) == (mode_ == Mode::FitInParent)
                                          : mode_ == Mode::WidthControlsHeight;
  const Vec2 size = keeps_width ? Vec2{room.x, room.x / aspect_ratio_} : Vec2{room.y * aspect_ratio_, room.y};
  if (!follows_parent) return object.SetSize(size);
  Placement placement = object.GetPlacement();
  // With both anchors in one point the parent no longer stretches the object, so size_delta is its
  // full size.
  placement.anchor_min = placement.anchor_max = placement.pivot;
  placement.anchored_position = {};
  placement.size_delta = size;
  object.SetPlacement(placement);
}

}  // namespace OrvikGames::Tamsic
