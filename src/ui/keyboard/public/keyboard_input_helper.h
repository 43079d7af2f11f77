#pragma once

#include <string>

#include "engine/scene/component.h"
#include "ui/keyboard/i_keyboard_input.h"

namespace OrvikGames::Tamsic {

// Lets a screen use the keyboard input that its scene has under a name. If there is none, nothing is ever written.
class KeyboardInputHelper final : public Component, public IKeyboardInput {
 public:
  static void Describe(Fields<KeyboardInputHelper>& fields);
  static void Declare(ComponentRules& rules);

  Observable<Unit> OnTransformsChanged() override;
  Observable<KeyboardText> StartKeyboardInput(std::string_view text, int limit) override;

 private:
  Shared<IKeyboardInput> Find() const;

  std::string binding_name_;
};

}  // namespace OrvikGames::Tamsic
