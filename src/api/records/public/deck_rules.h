#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/records/record.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// What an event, a training cage or a friendly battle asks of the decks.

struct CardOverride {
  std::string id;
  int current_level = 0;

  static void Describe(Fields<CardOverride>& fields);
};

// A deck that is lent to the player.
struct DeckOverride {
  std::optional<CardOverride> warlord;
  std::vector<CardOverride> bodyguard_deck;
  bool allow_editing = false;

  static void Describe(Fields<DeckOverride>& fields);
};

struct DeckConfig {
  std::vector<std::string> faction;
  std::vector<std::vector<std::string>> keyword;
  std::vector<std::string> attack_type, include_chars, exclude_chars;
  std::optional<int> min_points_cost, max_points_cost, points_limit, slots_limit;
  bool warlord_faction_only = false;
  OrderedMap<int, DeckOverride> overrides;  // by difficulty level
  std::optional<DeckOverride> global_override;
  bool card_death = false;
  std::optional<float> deck_points_multiplier;

  static void Describe(Fields<DeckConfig>& fields);
};

// The level at which all cards of a rarity fight.
struct CardLevelOverrides {
  int common = 0, rare = 0, epic = 0, legendary = 0;

  // 0 for a card without a rarity.
  int LevelFor(Rarity rarity) const;

  static void Describe(Fields<CardLevelOverrides>& fields);
};

struct DecksConfig {
  std::optional<DeckConfig> player, opponent;
  std::optional<CardLevelOverrides> card_level_overrides;

  static void Describe(Fields<DecksConfig>& fields);
};

}  // namespace OrvikGames::Tamsic
