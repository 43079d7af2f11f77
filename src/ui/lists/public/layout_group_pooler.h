#pragma once

#include <limits>
#include <vector>

#include "ui/lists/pooled_layout.h"

namespace OrvikGames::Tamsic {

// Rows of any number and of any heights, of which only those in sight exist. They are as wide as the list, and as high
// as they make themselves; one that hides itself takes no room. Can also go from left to right, or begin at the other
// end.
class LayoutGroupPooler final : public PooledLayout {
 public:
  static void Describe(Fields<LayoutGroupPooler>& fields);

 private:
  float StartOf(int index) const override;
  float Length() const override { return ends_.empty() ? 0 : ends_.back(); }
  ItemRange ItemsBetween(float from, float to) const override;
  void OnCountChanged(int moved) override;
  void Measure() override;
  void Place(SceneObject& item, int index) const override;
  Axis Direction() const override { return direction_; }
  bool IsBackwards() const override { return is_backwards_; }

  void GuessOthers();
  void PlaceFrom(int index);

  Axis direction_ = Axis::Vertical;
  bool is_backwards_ = false;
  // Before each row.
  float spacing_ = 0;
  // Across the direction. Rows that are given more room stand in the middle of it.
  float widest_ = std::numeric_limits<float>::max();

  // Along the direction. Rows that have not been seen count as high as the first ones were on average.
  float usual_size_ = 200;
  bool has_seen_rows_ = false;
  std::vector<float> sizes_, ends_;
};

}  // namespace OrvikGames::Tamsic
