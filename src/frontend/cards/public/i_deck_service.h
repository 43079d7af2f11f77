#pragma once

#include <string>
#include <vector>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// One tab of a deck.
struct DeckModel {
  std::vector<std::string> bodyguards;
};

// All tabs of a deck.
struct DecksModel {
  std::vector<Shared<DeckModel>> decks;
};

// The player's decks, also while they are being edited.
class IDeckService {
 public:
  virtual ~IDeckService() = default;

  // Now, then at each change.
  virtual Observable<Shared<DecksModel>> GetDeckObservable(const std::string& deck_id) = 0;
};

}  // namespace OrvikGames::Tamsic
