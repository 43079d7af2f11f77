/*
 * Chooses the direction in OnUpdate and keeps it, so that measuring and arranging go by the same
 * one.
 */
#include "ui/layouts/turning_layout_group.h"

#include "engine/draw/screen.h"

namespace OrvikGames::Tamsic {

void TurningLayoutGroup::Describe(Fields<TurningLayoutGroup>& fields) {
  fields.Inherit<LinearLayoutGroup>()("isRowUpright", &TurningLayoutGroup::is_row_upright_);
}

void TurningLayoutGroup::OnUpdate() {
  // Equal flags give a column: upright with is_row_upright_ false, or wide with it true.
  ChangeLayout(direction_, screen_->IsLandscape() == is_row_upright_ ? Axis::Vertical : Axis::Horizontal);
}

void TurningLayoutGroup::MeasureLayout(Axis axis) {
  LayoutGroup::MeasureLayout(axis);
  MeasureAlong(axis, direction_);
}

}  // namespace OrvikGames::Tamsic
