#pragma once

#include <optional>
#include <string>

#include "foundation/types/enums.h"
#include "frontend/cards/decks/i_deck_edit_service.h"

namespace OrvikGames::Tamsic {

// What follows from what a deck is for.

// The campaign that the battle belongs to, be it an event of its own or the stage of one. Null if there is none.
const Campaign* CampaignOf(const DeckPurpose& purpose);

GameMode GameModeOf(const DeckPurpose& purpose);
std::string DeckIdOf(const DeckPurpose& purpose);
// Under which the backend knows the event or its stage; empty for a battle without one.
std::string LiveEventIdOf(const DeckPurpose& purpose);
bool IsPvp(const DeckPurpose& purpose);

// What the purpose asks of a deck.
struct DeckRules {
  // Null if it asks nothing.
  Shared<const DeckConfig> player;
  std::optional<CardLevelOverrides> card_levels;
  // Then the points are multiplied in place of being limited, and the one deck that holds at any level does not count.
  bool is_season = false;

  // The deck that is lent to the player at this level, if any.
  const DeckOverride* LentDeck(int difficulty) const;
};

DeckRules RulesFor(const DeckPurpose& purpose);

// Whether it fights as it is, in place of the player's own deck. Otherwise its cards go with that.
bool IsFixed(const DeckOverride* lent);
bool IsLent(const DeckOverride* lent, const std::string& card_id);

}  // namespace OrvikGames::Tamsic
