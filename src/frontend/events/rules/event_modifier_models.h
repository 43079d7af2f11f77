#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/card_data.h"
#include "api/records/live_events.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

// Something that is different in all battles of an event, in the words of the card database.
struct GameplayModifierModel {
  std::string title, lore, desc, asset_id;
};

// Null if there is none. The index is that of a stage.
const Campaign* CampaignOf(const LiveEvent& event, std::optional<int> stage_index);

// All that is special about the battles of an event, or of one of its stages or arenas.
struct EventModifierScreenModel {
  EventModifierScreenModel(const LiveEvent& event, std::optional<int> index, const TraitTable& traits);
  // Of battles outside of events.
  EventModifierScreenModel(const std::optional<DecksConfig>& decks, const std::vector<std::string>& modifier_ids,
                           const TraitTable& traits);

  std::optional<CardLevelOverrides> card_level_overrides;  // counted from 0
  std::optional<int> deck_points_override, deck_slots_override;
  bool persistent_death = false;
  std::vector<Shared<GameplayModifierModel>> modifiers;

 private:
  void AddLimits(const DecksConfig& decks);
  void AddModifiers(const std::vector<std::string>& ids, const TraitTable& traits);
};

}  // namespace OrvikGames::Tamsic
