#pragma once

#include <string>
#include <vector>

#include "fighter.h"

namespace OrvikGames::Tamsic {

constexpr int slot_count = 3, warlord_index = 0;

// One side of a battle. Cards are named by their index in its deck.
struct Team {
  // Null for an empty slot, and beyond the board.
  Fighter* At(int slot);
  Power TraitAt(int slot, World::Trait trait) { return At(slot) ? At(slot)->Has(trait) : Power(); }
  std::vector<Fighter*> Board();

  const std::string& Rule() const { return deck[warlord_index].card->warlord_trait; }
  bool Follows(Faction faction) const;
  int CountToDeploy() const;

  int index = 0;
  std::vector<Fighter> deck;
  TeamState shown;        // but for the deck
  std::vector<int> pile;  // the bodyguards that have not been drawn, the next one last
  std::vector<Fighter*> newcomers;
};

}  // namespace OrvikGames::Tamsic
