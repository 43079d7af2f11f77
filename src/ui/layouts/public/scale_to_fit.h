#pragma once

#include "engine/geometry/vectors.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

// Makes a screen of fixed size as large as its parent has room for, by its scale: with the type, the pictures and all.
// One that can be of any height fills what there is, once its layout has the least height that it asks for.
class ScaleToFit final : public Component {
 public:
  static void Describe(Fields<ScaleToFit>& fields);

 private:
  void OnEnable() override { Fit(); }
  void OnUpdate() override { Fit(); }
  void OnResized() override { Fit(); }

  void Fit();

  float max_scale_ = 1;
  bool fills_height_ = false;
  Vec2 margin_;  // kept free on each side
};

}  // namespace OrvikGames::Tamsic
