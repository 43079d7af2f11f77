#pragma once

#include "ui/lists/pooled_layout.h"

namespace OrvikGames::Tamsic {

struct Screen;

// Cells of one size in lines, of which only those in sight exist, as in a collection of cards. All lines together stand
// in the middle.
class GridLayoutGroupOptimised final : public PooledLayout {
 public:
  static void Describe(Fields<GridLayoutGroupOptimised>& fields);

  Vec2 CellSize() const { return cell_size_; }
  // For the cells that are set next.
  void SetCellSize(Vec2 size) { cell_size_ = size; }
  // For the present shape of the window.
  int ColumnCount() const { return columns_; }
  Vec2 Spacing() const { return is_landscape_ ? spacing_landscape_ : spacing_; }
  // From the left and the top of the grid.
  Vec2 InsetOf(int index) const;
  // How much larger all cells together can be and still have room; 1 for more than fit as they are.
  float GrowthIn(Vec2 room) const;

 private:
  float StartOf(int index) const override { return InsetOf(index).y; }
  float Length() const override;
  ItemRange ItemsBetween(float from, float to) const override;
  void OnCountChanged(int) override { Measure(); }
  void Measure() override;
  void Place(SceneObject& cell, int index) const override;

  int LineCount() const { return (ChildCount() + columns_ - 1) / columns_; }
  float LineHeight() const { return cell_size_.y + Spacing().y; }

  Need<const Screen> screen_{this};
  Borders padding_;
  Vec2 cell_size_ = {100, 100}, spacing_, spacing_landscape_;
  // 0 is as many as fit.
  int column_count_ = 0, column_count_landscape_ = 0;
  // The cells that are left over for it stand in its middle.
  bool centres_last_line_ = false;

  int columns_ = 1;
  bool is_landscape_ = false;
};

}  // namespace OrvikGames::Tamsic
