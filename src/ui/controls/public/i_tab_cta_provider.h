#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// A feature that asks for the player's attention by a number on its tab of the menu.
class ITabCTAProvider {
 public:
  virtual ~ITabCTAProvider() = default;
  // Now, then at each change.
  virtual Observable<int> TabCTAValue() const = 0;
};

}  // namespace OrvikGames::Tamsic
