#pragma once

#include "engine/geometry/matrix.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

// Lies flat on the table, right below a card, however that moves and turns.
class CardShadow final : public Component {
 public:
  static void Describe(Fields<CardShadow>& fields);

 private:
  void OnLateUpdate() override;

  Ref<SceneObject> parent_transform_;
  // Where the card was when this was last moved.
  Matrix card_;
};

}  // namespace OrvikGames::Tamsic
