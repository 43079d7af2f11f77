#pragma once

#include "engine/geometry/vectors.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class GridLayoutGroupOptimised;

// Beside the grid of a `cardGrid` that fills its parent. While there are few cells, they grow until the page is full:
//
//   <cardGrid name="cards"><GrowingCells/></cardGrid>
class GrowingCells final : public Component {
 public:
  static void Describe(Fields<GrowingCells>& fields);
  static void Declare(ComponentRules& rules);

 private:
  void OnEnable() override { Fit(); }
  void OnUpdate() override { Fit(); }

  void Fit();

  float max_scale_ = 2;
};

}  // namespace OrvikGames::Tamsic
