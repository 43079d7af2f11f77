#pragma once

#include <string>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// What an invitation in the chat needs to know of friendly battles.
class IFriendlyBattles {
 public:
  virtual ~IFriendlyBattles() = default;

  // Accepts an invitation. Yields when its battle begins; a failure is told, and just ends the stream.
  virtual Observable<Unit> Join(const std::string& war_id) = 0;
  // Whether there is a deck to fight with: now, then at each change.
  virtual Observable<bool> HasDeck() const = 0;
};

}  // namespace OrvikGames::Tamsic
