/*
 * Registers the two keyboard components, the input itself and the helper that finds it by name.
 */
#include "ui/keyboard/install.h"

#include "engine/scene/installation.h"
#include "ui/keyboard/keyboard_input.h"
#include "ui/keyboard/keyboard_input_helper.h"

namespace OrvikGames::Tamsic {

void InstallKeyboard(Installation& game) {
  game.Components<KeyboardInput, KeyboardInputHelper>();
}

}  // namespace OrvikGames::Tamsic
