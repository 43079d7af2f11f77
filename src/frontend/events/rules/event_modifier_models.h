#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/deck_rules.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

// Something that is different in all battles of an event, in the words of the card database.
struct GameplayModifierModel {
  std::string title, lore, desc, asset_id;
};

// All that is special about the battles of an event.
struct EventModifierScreenModel {
  std::optional<CardLevelOverrides> card_level_overrides;  // counted from 0
  std::optional<int> deck_points_override, deck_slots_override;
  bool persistent_death = false;
  std::vector<Shared<GameplayModifierModel>> modifiers;
};

}  // namespace OrvikGames::Tamsic
