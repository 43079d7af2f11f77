/*
 * Spreads the children along a diagonal of the group by moving their anchors. Each pass sets one
 * axis, and as both use the same shares, the two together make the diagonal. Inverting one axis
 * changes to the other diagonal, and inverting both reverses the order on the same one.
 */
#include "ui/layouts/diagonal_anchor_layout.h"

#include <vector>

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

// Two keep some distance from the corners.
float ShareOf(int index, int count) {
  // One child lies at 0.5, two lie at 0.25 and 0.75, and four at 0, 1/3, 2/3 and 1. The case of
  // one also avoids dividing by zero below.
  if (count <= 2) return count == 1 ? 0.5f : 0.25f + 0.5f * static_cast<float>(index);
  return static_cast<float>(index) / static_cast<float>(count - 1);
}

}  // namespace

void DiagonalAnchorLayout::Describe(Fields<DiagonalAnchorLayout>& fields) {
  fields("inverseHorizontal", &DiagonalAnchorLayout::inverse_horizontal_);
  fields("inverseVertical", &DiagonalAnchorLayout::inverse_vertical_);
}

void DiagonalAnchorLayout::SetLayout(Axis axis) {
  const bool is_inverse = axis == Axis::Horizontal ? inverse_horizontal_ : inverse_vertical_;
  std::vector<SceneObject*> children = Object().Children();
  // Removed before the shares are counted, so that children outside the layout leave no gaps.
  std::erase_if(children, [](const SceneObject* child) { return !child->CountsInLayout(); });
  for (int i = 0; i < std::ssize(children); ++i) {
    const float share = ShareOf(i, static_cast<int>(children.size()));
    Placement placement = children[i]->GetPlacement();
    placement.anchor_min.*Along(axis) = placement.anchor_max.*Along(axis) = is_inverse ? 1 - share : share;
    children[i]->SetPlacement(placement);
  }
}

}  // namespace OrvikGames::Tamsic
