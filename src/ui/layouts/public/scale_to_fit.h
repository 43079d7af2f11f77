#pragma once

#include "engine/geometry/vectors.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

// Makes a screen of fixed size as large as its parent has room for, by its scale: with the type, the pictures and all.
// What scrolls has a least height instead, and then fills what there is.
class ScaleToFit final : public Component {
 public:
  static void Describe(Fields<ScaleToFit>& fields);

 private:
  void OnEnable() override { Fit(); }
  void OnUpdate() override { Fit(); }
  void OnResized() override { Fit(); }

  void Fit();

  float max_scale_ = 1, least_height_ = 0;
  Vec2 margin_;  // kept free on each side
};

}  // namespace OrvikGames::Tamsic
