#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class LocalisedText;

// Covers the battle while the player waits: for the others at first, for the connection later.
class ReconnectionViewModel final : public Component {
 public:
  static void Describe(Fields<ReconnectionViewModel>& fields);

  void SetActive(bool active, bool battle_started);

 private:
  Ref<SceneObject> container_, background_, fade_;
  Ref<LocalisedText> title_text_, body_text_;
};

}  // namespace OrvikGames::Tamsic
