#pragma once

#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

// Lets a clip hide its own object, by an event at its end.
class HideGameObjectOnAnimEnd final : public Component {
 public:
  static void Declare(ComponentRules& rules) {
    rules.Operation("HideGameObject", &HideGameObjectOnAnimEnd::HideGameObject);
  }

  void HideGameObject() { Object().SetActive(false); }
};

}  // namespace OrvikGames::Tamsic
