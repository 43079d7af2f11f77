/*
 * Sizes an object to a fixed ratio of width to height. One side is kept, from the object itself or
 * from its parent, and the other is computed from it.
 */
#include "engine/layout/aspect_ratio_fitter.h"

#include <cmath>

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

// Both axes at once: whichever is set, the other one follows.
void AspectRatioFitter::SetLayout(Axis) {
  // A ratio that is zero, negative, infinite or not a number leaves the object as it is.
  if (!(aspect_ratio_ > 0 && std::isnormal(aspect_ratio_))) return;
  SceneObject& object = Object();
  const bool follows_parent = mode_ == Mode::FitInParent || mode_ == Mode::CoverParent;
  const Vec2 room = (follows_parent && object.Parent() ? *object.Parent() : object).GetRect().size;
  // In a parent of 200 by 100 with a ratio of 1, fitting keeps the height and gives 100 by 100;
  // covering keeps the width and gives 200 by 200.
  const bool keeps_width = follows_parent ? (room.x < room.y * aspect_ratio_) == (mode_ == Mode::FitInParent)
                                          : mode_ == Mode::WidthControlsHeight;
  const Vec2 size = keeps_width ? Vec2{room.x, room.x / aspect_ratio_} : Vec2{room.y * aspect_ratio_, room.y};
  if (!follows_parent) return object.SetSize(size);
  Placement placement = object.GetPlacement();
  // Stretched, so that it hears when its parent changes.
  placement.anchor_min = {0, 0};
  placement.anchor_max = {1, 1};
  placement.anchored_position = {};
  // With stretched anchors the size is relative to the parent: 100 by 100 in 200 by 100 is (-100,
  // 0).
  placement.size_delta = size - room;
  object.SetPlacement(placement);
}

}  // namespace OrvikGames::Tamsic
