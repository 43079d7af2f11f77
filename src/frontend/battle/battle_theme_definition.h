#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/data_asset.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class Random;

// Surroundings for battles.
struct BattleThemeDefinitionItem {
  std::string id;                      // by which the server asks for them
  std::string environment_scene_name;  // empty for none
  Faction faction = Faction::Invalid;  // the enemy's, whom they suit
  std::string audio_event;

  static void Describe(Fields<BattleThemeDefinitionItem>& fields);
};

// All that there are.
struct BattleThemeDefinition final : DataAsset<BattleThemeDefinition> {
  BattleThemeDefinitionItem default_value;
  std::vector<BattleThemeDefinitionItem> definitions;

  static void Describe(Fields<BattleThemeDefinition>& fields);

  // Those with this id, or else any of those for the faction.
  const BattleThemeDefinitionItem& GetEnvironmentOrDefault(std::string_view id, Faction fallback_faction,
                                                           Random& random) const;
};

}  // namespace OrvikGames::Tamsic
