#pragma once

#include <vector>

#include "engine/layout/layout_groups.h"

namespace OrvikGames::Tamsic {

// The shelves of the shop, one below the other. Short ones stand side by side in a wide window, as large as it allows.
class ShopShelves final : public LayoutGroup {
 public:
  static void Describe(Fields<ShopShelves>& fields);

  void MeasureLayout(Axis axis) override;
  void SetLayout(Axis axis) override;

 private:
  struct Line {
    std::vector<Ref<SceneObject>> shelves;
    float width = 0, scale = 1;  // of each shelf
  };

  std::vector<Line> Lines() const;
  static float HeightOf(const Line& line);

  float spacing_ = 0;
  // Of a short shelf, before it is scaled.
  float short_width_ = 1000;
  float max_scale_ = 1;
};

}  // namespace OrvikGames::Tamsic
