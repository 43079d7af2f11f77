/*
 * Scales an object evenly on x and y to the room that its parent leaves inside the margins.
 */
#include "ui/layouts/scale_to_fit.h"

#include <algorithm>

#include "engine/layout/layout_element.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void ScaleToFit::Describe(Fields<ScaleToFit>& fields) {
  fields("maxScale", &ScaleToFit::max_scale_)("fillsHeight", &ScaleToFit::fills_height_);
  fields("margin", &ScaleToFit::margin_);
}

void ScaleToFit::Fit() {
  Vec2 size = Object().GetRect().size;
  if (fills_height_) size.y = SizesOf(Object(), Axis::Vertical).minimum;
  if (!Object().Parent() || size.x <= 0 || size.y <= 0) return;
  const Vec2 room = Object().Parent()->GetRect().size - margin_ * 2;
  // A size of 400 by 800 in a room of 800 by 1200 gives min(2, 1.5) = 1.5, unless max_scale_ is
  // less.
  const float scale = std::min({room.x / size.x, room.y / size.y, max_scale_});
  if (scale <= 0) return;
  Object().Set(&Placement::scale, Vec3{scale, scale, 1});
  // The height is set unscaled, so that drawn at this scale it comes to room.y.
  if (fills_height_) Object().SetSize({size.x, room.y / scale});
}

}  // namespace OrvikGames::Tamsic
