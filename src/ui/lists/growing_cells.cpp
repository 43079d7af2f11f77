#include "ui/lists/growing_cells.h"

#include <algorithm>

#include "engine/scene/scene_object.h"
#include "ui/lists/grid_layout_group_optimised.h"

namespace OrvikGames::Tamsic {

void GrowingCells::Describe(Fields<GrowingCells>& fields) {
  fields("maxScale", &GrowingCells::max_scale_);
}

void GrowingCells::Declare(ComponentRules& rules) {
  rules.Needs<GridLayoutGroupOptimised>();
}

// A hair less than there is room for, or rounding could cost a column.
void GrowingCells::Fit() {
  const Vec2 room = Object().Parent()->GetRect().size;
  const float growth = Object().GetComponent<GridLayoutGroupOptimised>()->GrowthIn(room) * 0.999f;
  const float scale = std::clamp(growth, 1.f, max_scale_);
  Object().Set(&Placement::scale, Vec3{scale, scale, 1});
  Object().SetSize(room * (1 / scale));
}

}  // namespace OrvikGames::Tamsic
