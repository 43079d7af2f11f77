/*
 * Keeps a size for each row, seen or not, and the running ends that follow from them, so that a
 * range of rows can be found by binary search. Rows that have not been seen carry a usual size,
 * which is the average of the first ones that were. A change of count or a measurement alters
 * sizes_ first, and PlaceFrom must then bring ends_ up to date before anything reads them.
 */
#include "ui/lists/layout_group_pooler.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "engine/layout/layout_groups.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void LayoutGroupPooler::Describe(Fields<LayoutGroupPooler>& fields) {
  fields.Inherit<PooledLayout>()("direction", &LayoutGroupPooler::direction_);
  fields("backwards", &LayoutGroupPooler::is_backwards_)("spacing", &LayoutGroupPooler::spacing_);
  fields("widest", &LayoutGroupPooler::widest_);
}

float LayoutGroupPooler::StartOf(int index) const {
  if (index >= ChildCount()) return Length();
  return ends_[index] - sizes_[index];
}

ItemRange LayoutGroupPooler::ItemsBetween(float from, float to) const {
  // The first row to end after from, up to and including the first that reaches to. With ends 60,
  // 60 and 100, the range 60 to 80 gives only row 2. Both searches need ends_ in ascending order.
  const auto first = std::ranges::upper_bound(ends_, from);
  const auto last = std::lower_bound(first, ends_.end(), to);
  const auto index = [&](auto place) { return static_cast<int>(place - ends_.begin()); };
  return {index(first), std::min(index(last) + 1, ChildCount())};
}

// What is known of the rows moves on with them. Where others have come between, that comes right when they are seen.
void LayoutGroupPooler::OnCountChanged(int moved) {
  if (moved > 0) sizes_.insert(sizes_.begin(), moved, usual_size_);
  // No more can be erased than there are; resize then adds or drops rows at the end.
  if (moved < 0) sizes_.erase(sizes_.begin(), sizes_.begin() + std::min<std::ptrdiff_t>(-moved, std::ssize(sizes_)));
  sizes_.resize(ChildCount(), usual_size_);
  ends_.resize(ChildCount());
  PlaceFrom(0);
}

void LayoutGroupPooler::Measure() {
  int first_changed = ChildCount();
  ForEachItem([&](SceneObject& row, int index) {
    // An inactive row counts as 0, and so PlaceFrom gives it no spacing either.
    const float size = row.IsActive() ? row.GetRect().size.*Along(direction_) : 0;
    if (std::exchange(sizes_[index], size) != size) first_changed = std::min(first_changed, index);
  });
  if (!has_seen_rows_ && first_changed < ChildCount()) {
    GuessOthers();
    // The guess also changes the rows before the visible ones, so all ends are reckoned anew.
    first_changed = 0;
  }
  PlaceFrom(first_changed);
}

void LayoutGroupPooler::GuessOthers() {
  const auto first = sizes_.begin() + VisibleItems().first, end = sizes_.begin() + VisibleItems().end;
  // Rows of size 0 would pull the average down: 40, 0 and 60 make 2 seen rows and a usual size of
  // 50. If all are 0, has_seen_rows_ stays false and a later measurement tries again.
  const auto seen = end - first - std::count(first, end, 0.f);
  if (seen == 0) return;
  has_seen_rows_ = true;
  usual_size_ = std::accumulate(first, end, 0.f) / static_cast<float>(seen);
  std::fill(sizes_.begin(), first, usual_size_);
  std::fill(end, sizes_.end(), usual_size_);
}

void LayoutGroupPooler::PlaceFrom(int index) {
  float end = index > 0 ? ends_[index - 1] : 0;
  for (int i = index; i < ChildCount(); ++i) {
    // The spacing comes before a row, the first one included. Spacing 10 with sizes 50, 0 and 30
    // gives ends 60, 60 and 100, and starts 10, 60 and 70.
    if (sizes_[i] > 0) end += spacing_ + sizes_[i];
    ends_[i] = end;
  }
}

void LayoutGroupPooler::Place(SceneObject& row, int index) const {
  const auto along = Along(direction_), across = along == &Vec2::y ? &Vec2::x : &Vec2::y;
  Placement placement = row.GetPlacement();
  const float size = row.GetRect().size.*along, edge = BeginsAtMaximum() ? 1 : 0;
  placement.anchor_min.*along = placement.anchor_max.*along = edge;
  placement.size_delta.*along = size;
  // A row of 40 with its pivot in the middle and its start at 100 lands at 120 from edge 0, and at
  // -120 from edge 1.
  placement.anchored_position.*along = (placement.pivot.*along - edge) * size + (edge > 0 ? -1 : 1) * StartOf(index);

  placement.anchor_min.*across = 0;
  placement.anchor_max.*across = 1;
  // The anchors stretch across the content, so this is the difference from its width: -100 for
  // content of 500 and widest 400, and 0 where the content is narrower.
  placement.size_delta.*across = std::min(widest_ - Content().GetRect().size.*across, 0.f);
  // Keeps the row in the middle wherever its pivot lies.
  placement.anchored_position.*across = (placement.pivot.*across - 0.5f) * placement.size_delta.*across;
  row.SetPlacement(placement);
}

}  // namespace OrvikGames::Tamsic
