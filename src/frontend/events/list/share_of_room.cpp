/*
 * Sizes an object to one of several equal columns of its parent's width, and the tiles inside it
 * to match. Fit runs on enabling and again on each update, and so picks up a changed parent width.
 * It settles the width first, since FitTiles derives the cells from it.
 */
#include "share_of_room.h"

#include <algorithm>

#include "engine/layout/layout_element.h"
#include "engine/layout/layout_groups.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

// Two lines of tiles are then about as high as a wide window.
constexpr float larger = 4 / 3.f;

}  // namespace

void ShareOfRoom::Describe(Fields<ShareOfRoom>& fields) {
  using Self = ShareOfRoom;
  fields("leastWidth", &Self::least_width_)("greatestWidth", &Self::greatest_width_)("spacing", &Self::spacing_);
  fields("greatestCount", &Self::greatest_count_);
  fields("tiles", &Self::tiles_)("tileSize", &Self::tile_size_);
}

void ShareOfRoom::Fit() {
  if (!Object().Parent()) return;
  const float room = Object().Parent()->GetRect().size.x - spacing_;
  // Each column takes one gap with it, and one more was taken off before. With a parent of 2200
  // and a spacing of 40, two columns get 2160 / 2 - 40 = 1040, while three would get 680, below
  // the default least of 1000.
  const auto width_of = [&](int count) { return room / static_cast<float>(count) - spacing_; };
  int count = std::max(greatest_count_, 1);
  while (count > 1 && width_of(count) < least_width_) --count;
  const float width = std::clamp(width_of(count), least_width_, greatest_width_);
  Object().SetSize({width, Object().GetRect().size.y});
  if (tiles_) FitTiles(width, count > 1);
}

void ShareOfRoom::FitTiles(float width, bool is_beside_others) {
  using enum GridLayoutGroup::Constraint;
  if (LayoutElement* const row = tiles_->Object().GetComponent<LayoutElement>()) row->SetMinimum({width, -1});
  if (is_beside_others) {
    const int columns = std::ranges::count_if(tiles_->Object().Children(), &SceneObject::IsActive) > 2 ? 2 : 1;
    const float room = width + tiles_->Spacing().x;
    tiles_->SetConstraint(FixedColumnCount, columns);
    // One gap is added to the width and one taken from each cell, so that a line fills it exactly:
    // 1040 with gaps of 20 gives 1060 / 2 - 20 = 510.
    tiles_->SetCellSize({room / static_cast<float>(columns) - tiles_->Spacing().x, tile_size_.y * larger});
  } else {
    tiles_->SetConstraint(FixedRowCount, 1);
    tiles_->SetCellSize(tile_size_);
  }
}

}  // namespace OrvikGames::Tamsic
