/*
 * Lays out its children like a vertical group but caps its own size. The cap applies twice: to the
 * sizes it reports to its parent, and to the size it gives itself before the children are placed.
 */
#include "ui/layouts/max_size_layout_group.h"

#include <algorithm>
#include <limits>

#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void MaxSizeLayoutGroup::Describe(Fields<MaxSizeLayoutGroup>& fields) {
  fields.Inherit<LinearLayoutGroup>()("maxSize", &MaxSizeLayoutGroup::max_size_);
  fields("horizontalFit", &MaxSizeLayoutGroup::horizontal_fit_)("verticalFit", &MaxSizeLayoutGroup::vertical_fit_);
}

float MaxSizeLayoutGroup::LimitAlong(Axis axis) const {
  const float limit = max_size_.*Along(axis);
  // Zero or less means no limit; the largest float leaves the other side of each std::min as it
  // is.
  return limit > 0 ? limit : std::numeric_limits<float>::max();
}

LayoutSizes MaxSizeLayoutGroup::SizesAlong(Axis axis) const {
  const auto& [minimum, preferred, flexible] = VerticalLayoutGroup::SizesAlong(axis);
  const float limit = LimitAlong(axis);
  return {std::min(minimum, limit), std::min(preferred, limit), std::min(flexible, limit)};
}

void MaxSizeLayoutGroup::SetLayout(Axis axis) {
  const Fit fit = axis == Axis::Horizontal ? horizontal_fit_ : vertical_fit_;
  const LayoutSizes wanted = SizesOf(Object(), axis);
  Vec2 size = Object().GetRect().size;
  float& own = size.*Along(axis);
  if (fit != Fit::Unconstrained) own = fit == Fit::MinSize ? wanted.minimum : wanted.preferred;
  // Applies to an unconstrained axis too: a present size of 500 with a limit of 300 becomes 300.
  own = std::min(own, LimitAlong(axis));
  // Set before the base class runs, so that it arranges the children within the final size.
  Object().SetSize(size);
  VerticalLayoutGroup::SetLayout(axis);
}

}  // namespace OrvikGames::Tamsic
