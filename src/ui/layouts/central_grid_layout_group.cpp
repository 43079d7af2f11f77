/*
 * Tells the grid how large a block of cells each child belongs to, so that an incomplete last line
 * counts as a shorter block of its own.
 */
#include "ui/layouts/central_grid_layout_group.h"

namespace OrvikGames::Tamsic {

auto CentralGridLayoutGroup::BlockOf(int index, Cells fitting, Cells in_use) const -> Cells {
  const bool is_horizontal = StartAxis() == Axis::Horizontal;
  const int per_line = is_horizontal ? fitting.columns : fitting.rows;
  // Seven children at three per line leave (7 - 1) % 3 + 1 = 1 in the last line; six leave 3, not
  // 0.
  const int count = static_cast<int>(Arranged().size()), in_last_line = (count - 1) % per_line + 1;
  if (index < count - in_last_line) return in_use;
  return is_horizontal ? Cells{in_last_line, in_use.rows} : Cells{in_use.columns, in_last_line};
}

}  // namespace OrvikGames::Tamsic
