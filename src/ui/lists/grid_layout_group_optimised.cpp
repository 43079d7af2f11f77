/*
 * Reckons where the cells of a pooled grid lie from their index alone, without asking the cells.
 * Measure settles columns_ for the present shape of the screen, and the insets, the range of items
 * and the placing all go by it, so it must be above zero before they run. PooledLayout asks for
 * the range in reach, and has the cells placed after measuring.
 */
#include "ui/lists/grid_layout_group_optimised.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/screen.h"
#include "engine/layout/layout_groups.h"
#include "engine/layout/lines.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void GridLayoutGroupOptimised::Describe(Fields<GridLayoutGroupOptimised>& fields) {
  fields.Inherit<PooledLayout>()("padding", &GridLayoutGroupOptimised::padding_);
  fields("cellSize", &GridLayoutGroupOptimised::cell_size_)("spacing", &GridLayoutGroupOptimised::spacing_);
  fields("spacingLandscape", &GridLayoutGroupOptimised::spacing_landscape_);
  fields("columnCount", &GridLayoutGroupOptimised::column_count_);
  fields("columnCountLandscape", &GridLayoutGroupOptimised::column_count_landscape_);
  fields("centresLastLine", &GridLayoutGroupOptimised::centres_last_line_);
}

// Fewer cells than columns stand in the middle too.
Vec2 GridLayoutGroupOptimised::InsetOf(int index) const {
  const int line = index / columns_, left = ChildCount() - (centres_last_line_ ? line * columns_ : 0);
  const int used = std::clamp(left, 1, columns_);
  const float step = cell_size_.x + Spacing().x, width = static_cast<float>(used) * step - Spacing().x;
  const float room = Content().GetRect().size.x - padding_.left - padding_.right;
  return {padding_.left + (room - width) / 2 + static_cast<float>(index % columns_) * step,
          padding_.top + static_cast<float>(line) * LineHeight()};
}

float GridLayoutGroupOptimised::GrowthIn(Vec2 room) const {
  const auto size_of = [&](int columns, int lines) {
    const Vec2 spacing = Spacing();
    return Vec2{padding_.left + padding_.right + static_cast<float>(columns) * (cell_size_.x + spacing.x) - spacing.x,
                padding_.top + padding_.bottom + static_cast<float>(lines) * (cell_size_.y + spacing.y) - spacing.y};
  };
  return std::max(FitLines(ChildCount(), room, size_of).scale, 1.f);
}

float GridLayoutGroupOptimised::Length() const {
  // With no lines this is the negative spacing, which must not shorten the padding.
  const float lines = static_cast<float>(LineCount()) * LineHeight() - Spacing().y;
  return padding_.top + padding_.bottom + std::max(lines, 0.f);
}

// A line that has just gone out of sight leaves its spacing behind.
ItemRange GridLayoutGroupOptimised::ItemsBetween(float from, float to) const {
  const auto first_of_line_after = [&](float place) {
    const int line = static_cast<int>(std::floor((place - padding_.top) / LineHeight())) + 1;
    return std::clamp(line * columns_, 0, ChildCount());
  };
  return {first_of_line_after(from + Spacing().y - LineHeight()), first_of_line_after(to)};
}

void GridLayoutGroupOptimised::Measure() {
  is_landscape_ = screen_->IsLandscape();
  columns_ = is_landscape_ ? column_count_landscape_ : column_count_;
  if (columns_ > 0) return;
  // There is one spacing less than there are columns, so one is added to the room: 330 / 110 gives
  // 3 columns, where 320 / 110 would give 2.
  const float room = Content().GetRect().size.x - padding_.left - padding_.right + Spacing().x;
  columns_ = std::max(static_cast<int>(room / (cell_size_.x + Spacing().x)), 1);
}

void GridLayoutGroupOptimised::Place(SceneObject& cell, int index) const {
  const Vec2 inset = InsetOf(index);
  Placement placement = cell.GetPlacement();
  placement.anchor_min = placement.anchor_max = {0, 1};
  // Insets count downwards from the upper left anchor, and offsets upwards, hence the minus signs.
  placement.SetOffsets({inset.x, -inset.y - cell_size_.y}, {inset.x + cell_size_.x, -inset.y});
  cell.SetPlacement(placement);
}

}  // namespace OrvikGames::Tamsic
