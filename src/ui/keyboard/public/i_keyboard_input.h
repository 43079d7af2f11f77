#pragma once

#include <string>
#include <string_view>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct KeyboardText {
  std::string text;
  // Whether the player has confirmed it.
  bool submit = false;

  bool operator==(const KeyboardText&) const = default;
};

// Asks the player for a text, and makes room on the screen for what he writes it with.
class IKeyboardInput {
 public:
  virtual ~IKeyboardInput() = default;
  // What makes room has another place.
  virtual Observable<Unit> OnTransformsChanged() = 0;
  // Opens with a text to go on from. Yields once, whichever way it ends; another one ends it too. The limit is in
  // 16-bit units; 0 is none.
  virtual Observable<KeyboardText> StartKeyboardInput(std::string_view text, int limit) = 0;
};

}  // namespace OrvikGames::Tamsic
