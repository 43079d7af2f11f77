#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Button;

// On the button that closes a popup of the tutorial: it cannot be pressed at once, or nobody would read what was said.
class TutorialDisplayViewModel final : public Component {
 public:
  static void Describe(Fields<TutorialDisplayViewModel>& fields);
  static void Declare(ComponentRules& rules);

 private:
  void OnEnable() override;

  float button_activation_delay_ = 1.5f;  // in seconds
};

}  // namespace OrvikGames::Tamsic
