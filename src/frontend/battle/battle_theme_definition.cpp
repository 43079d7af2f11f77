/*
 * Chooses the surroundings of a battle in three steps: the first item with the requested id, else
 * a random one of the enemy's faction, else the default value. An unknown id is treated like an
 * empty one and falls through to the faction.
 */
#include "battle_theme_definition.h"

#include <algorithm>

#include "engine/random/random.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void BattleThemeDefinitionItem::Describe(Fields<BattleThemeDefinitionItem>& fields) {
  using Self = BattleThemeDefinitionItem;
  fields("id", &Self::id)("environmentSceneName", &Self::environment_scene_name);
  fields("faction", &Self::faction)("audioEvent", &Self::audio_event);
}

void BattleThemeDefinition::Describe(Fields<BattleThemeDefinition>& fields) {
  fields("defaultValue", &BattleThemeDefinition::default_value)("definitions", &BattleThemeDefinition::definitions);
}

// A battle without a theme, or an enemy without a faction, asks for nothing: not for the items that lack theirs.
const BattleThemeDefinitionItem& BattleThemeDefinition::GetEnvironmentOrDefault(std::string_view id,
                                                                                Faction fallback_faction,
                                                                                Random& random) const {
  const auto named = std::ranges::find(definitions, id, &BattleThemeDefinitionItem::id);
  if (!id.empty() && named != definitions.end()) return *named;
  // Holds pointers to the items themselves, so the reference returned below points into
  // definitions and not into this local list. It is valid as long as the definition lives and its
  // items are not changed.
  std::vector<const BattleThemeDefinitionItem*> suitable;
  for (const BattleThemeDefinitionItem& item : definitions) {
    if (item.faction == fallback_faction && item.faction != Faction::Invalid) suitable.push_back(&item);
  }
  return suitable.empty() ? default_value : *random.Pick(suitable);
}

}  // namespace OrvikGames::Tamsic
