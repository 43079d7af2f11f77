#pragma once

#include <string>
#include <vector>

#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

struct DeckModel;
struct DeckOverride;
struct DeckRules;
struct DeckState;

// Whether a deck may fight. The backend asks the same of it.
struct DeckVerdict {
  // What is wrong first, as the key of a text; empty if the deck may fight. The text can name one card, another beside
  // it, and how much there is too much of something.
  std::string fault;
  Shared<CharacterModel> card, rival;
  int excess = 0;
  // The ids of all cards that keep the deck from fighting.
  std::vector<std::string> unfit;

  bool MayFight() const { return fault.empty(); }
  bool IsUnfit(const CharacterModel* card) const;
};

// Of one tab of the deck. The lent deck is that of the moment, if any.
DeckVerdict Judge(const DeckModel& tab, const DeckState& state, const DeckRules& rules, const DeckOverride* lent);

}  // namespace OrvikGames::Tamsic
