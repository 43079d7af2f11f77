/*
 * Reads a side's board through the deck indices in its shown slots, where a negative index stands
 * for an empty slot.
 */
#include "team.h"

#include <algorithm>

#include "server/world/cards.h"

namespace OrvikGames::Tamsic {

Fighter* Team::At(int slot) {
  const bool is_taken = slot >= 0 && slot < slot_count && shown.active_cards[slot] >= 0;
  return is_taken ? &deck[shown.active_cards[slot]] : nullptr;
}

std::vector<Fighter*> Team::Board() {
  std::vector<Fighter*> board;
  for (int slot = 0; slot < slot_count; ++slot) {
    if (At(slot)) board.push_back(At(slot));
  }
  return board;
}

bool Team::Follows(Faction faction) const {
  return Rule() == World::IdFor("WL_", faction);
}

int Team::CountToDeploy() const {
  // With two empty slots and one card in hand this is 1.
  return static_cast<int>(std::min(std::ranges::count(shown.active_cards, -1), std::ssize(shown.hand)));
}

}  // namespace OrvikGames::Tamsic
