#pragma once

namespace OrvikGames::Tamsic {

struct CardData;
struct DeckPurpose;

struct DeckLimits {
  // All slots that are shown; those that are open. Both count that of the warlord.
  int size = 0, slots = 4;
  int points = 100;
};

// For a player of this rank. The data must have ranks.
DeckLimits LimitsFor(const DeckPurpose& purpose, const CardData& data, int rank);

}  // namespace OrvikGames::Tamsic
