#pragma once

#include <string>

#include "engine/reactive/observable.h"
#include "engine/text/format.h"

namespace OrvikGames::Tamsic {

// How many things wait, on a badge with little room.
inline std::string CountOnBadge(int count) {
  return count < 100 ? ToText(count) : "99+";
}

// A feature that asks for the player's attention by a number on its tab of the menu.
class ITabCTAProvider {
 public:
  virtual ~ITabCTAProvider() = default;
  // Now, then at each change.
  virtual Observable<int> TabCTAValue() const = 0;
};

}  // namespace OrvikGames::Tamsic
