#pragma once

#include "engine/geometry/vectors.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class GridLayoutGroup;

// A part of a page that stands beside the others if there is room, and else fills the page. Its object becomes as wide
// as each of the columns that fit side by side.
class ShareOfRoom final : public Component {
 public:
  static void Describe(Fields<ShareOfRoom>& fields);

 private:
  void OnEnable() override { Fit(); }
  void OnUpdate() override { Fit(); }

  void Fit();
  void FitTiles(float width, bool is_beside_others);

  float least_width_ = 1000, greatest_width_ = 1400;
  // Between the columns and beside them.
  float spacing_ = 40;
  int greatest_count_ = 3;
  // Tiles below, in a row that can be scrolled, and fills the column if it is short. Beside other columns there are two
  // in a line, and larger ones.
  Ref<GridLayoutGroup> tiles_;
  Vec2 tile_size_ = {300, 470};
};

}  // namespace OrvikGames::Tamsic
