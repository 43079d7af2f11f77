/*
 * Gives the children one common size: the largest of the wanted aspect ratio that fits when the
 * group is divided evenly along one direction.
 */
#include "ui/layouts/child_aspect_ratio_fitter.h"

#include <algorithm>

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void ChildAspectRatioFitter::Describe(Fields<ChildAspectRatioFitter>& fields) {
  using Self = ChildAspectRatioFitter;
  fields("aspectRatio", &Self::aspect_ratio_)("horizontal", &Self::horizontal_);
}

void ChildAspectRatioFitter::SetLayout(Axis) {
  const auto count = std::ranges::count_if(Object().Children(), &SceneObject::CountsInLayout);
  // Both would end in a division by zero or a senseless size below.
  if (count == 0 || aspect_ratio_ <= 0) return;
  Vec2 cell = Object().GetRect().size;
  (horizontal_ ? cell.x : cell.y) /= static_cast<float>(count);
  // A group of 300 by 100 with three children side by side has cells of 100 by 100. A ratio of 2
  // then gives min(100, 200) by min(100, 50), so 100 by 50.
  const Vec2 size = {std::min(cell.x, cell.y * aspect_ratio_), std::min(cell.y, cell.x / aspect_ratio_)};
  for (SceneObject* const child : Object().Children()) child->SetSize(size);
}

}  // namespace OrvikGames::Tamsic
