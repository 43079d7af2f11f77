#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/deck_rules.h"
#include "api/records/rewards.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// Fixed battles that teach one faction each.

struct TrainingCageBattleDescription {
  enum class DescriptionType { text, traitIcon, card };
  friend void Describe(EnumNames<DescriptionType>& names);

  DescriptionType type = DescriptionType::text;
  std::string value;  // the text, or the id of the trait or the card

  static void Describe(Fields<TrainingCageBattleDescription>& fields);
};

struct TrainingCageBattle {
  std::string asset_id, description;
  std::vector<TrainingCageBattleDescription> battle_description_long;
  std::optional<Reward> reward;
  int xp_reward = 0;
  std::optional<int> suggested_rank;
  std::optional<DecksConfig> decks;

  static void Describe(Fields<TrainingCageBattle>& fields);
};

struct TrainingCage {
  std::string title, description, description_long, asset_id;
  Faction faction = Faction::Invalid;
  std::vector<TrainingCageBattle> battles;

  static void Describe(Fields<TrainingCage>& fields);
};

struct TrainingCagesResponse {
  OrderedMap<std::string, TrainingCage> training_cages;

  static void Describe(Fields<TrainingCagesResponse>& fields);
};

// The battle whose rules the deck editor applies.
struct TrainingCageBattleDeckEdit {
  std::string cage_id;
  int battle_index = 0;
  std::optional<DecksConfig> decks;
};

}  // namespace OrvikGames::Tamsic
