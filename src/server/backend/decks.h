#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/deck_rules.h"

#include "state.h"

namespace OrvikGames::Tamsic::Server {

// A deck as it goes into battle: the warlord first, each card with the level at which it fights.
using BattleDeck = std::vector<CardOverride>;

// Which of the player's decks is to fight, and what is asked of it besides the limits of the player's rank.
struct DeckTerms {
  std::string id;
  DecksConfig rules;
  int difficulty = 0;
  std::vector<std::string> defeated;
};

// Each battle of a training cage has a deck of its own.
std::string CageDeckId(std::string_view cage_id, int battle_index);

// Null if the player has no such deck, or one without a warlord.
const Character* WarlordOf(const Player& player, std::string_view deck_id);
// Whoever has no deck for an event yet begins with that for war, as far as the rules of the event admit it. If its
// warlord may not come, another of the player's leads the rest.
void BeginDeck(Player& player, const std::string& deck_id, const std::optional<DecksConfig>& rules);
// The chosen tab of the deck, or what the terms lend in its place. Refuses a deck that may not fight.
BattleDeck DeckFor(const Player& player, const DeckTerms& terms);

// The deck that is lent at this difficulty; null if there is none.
const DeckOverride* LentDeck(const std::optional<DeckConfig>& rule, int difficulty);
BattleDeck CardsOf(const DeckOverride& lent);
// Sets the levels that the rules give to whole rarities.
void Level(BattleDeck& deck, const std::optional<CardLevelOverrides>& levels);

}  // namespace OrvikGames::Tamsic::Server
