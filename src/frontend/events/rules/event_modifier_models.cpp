/*
 * Gathers the special rules of battles into one model for the screen. Both constructors work
 * through AddLimits for the decks and AddModifiers for the list, one from an event and the other
 * from loose settings. For an event, CampaignOf first finds the campaign that applies.
 */
#include "event_modifier_models.h"

#include "foundation/types/element_at.h"

namespace OrvikGames::Tamsic {

const Campaign* CampaignOf(const LiveEvent& event, std::optional<int> stage_index) {
  if (!stage_index || !event.exploration) return event.campaign.get();
  // A stage that is not found gives null and does not fall back on the event's own campaign. The
  // pointer returned belongs to the event.
  const ExplorationStage* const stage = event.StageAt(stage_index);
  return stage ? stage->campaign.get() : nullptr;
}

EventModifierScreenModel::EventModifierScreenModel(const LiveEvent& event, std::optional<int> index,
                                                   const TraitTable& traits) {
  const Campaign* const campaign = CampaignOf(event, index);
  if (campaign && campaign->decks) AddLimits(*campaign->decks);
  if (campaign) AddModifiers(campaign->gameplay_modifiers, traits);
  // In a season the index is that of an arena. Its modifiers come after those of a campaign.
  const SeasonArena* const arena = event.season && index ? At(event.season->arenas, *index) : nullptr;
  if (arena) AddModifiers(arena->gameplay_modifiers, traits);
}

EventModifierScreenModel::EventModifierScreenModel(const std::optional<DecksConfig>& decks,
                                                   const std::vector<std::string>& modifier_ids,
                                                   const TraitTable& traits) {
  if (decks) AddLimits(*decks);
  AddModifiers(modifier_ids, traits);
}

void EventModifierScreenModel::AddLimits(const DecksConfig& decks) {
  card_level_overrides = decks.card_level_overrides;
  // The level overrides do not depend on the player's limits, so they are taken before this.
  // Without such limits the rest keeps its defaults.
  if (!decks.player) return;
  deck_points_override = decks.player->points_limit;
  deck_slots_override = decks.player->slots_limit;
  persistent_death = decks.player->card_death;
}

// One that the card database lacks has no words.
void EventModifierScreenModel::AddModifiers(const std::vector<std::string>& ids, const TraitTable& traits) {
  for (const std::string& id : ids) {
    // An unknown id still adds a model, so there is one for each id, in the same order.
    const TraitData trait = traits.ValueOr(id, {});
    // Filled by position: the description becomes the lore, and the battle description the desc.
    // All are texts, so a swap would compile unnoticed.
    modifiers.push_back(std::make_shared<GameplayModifierModel>(
        GameplayModifierModel{trait.title, trait.description, trait.battle_description, trait.asset_id}));
  }
}

}  // namespace OrvikGames::Tamsic
