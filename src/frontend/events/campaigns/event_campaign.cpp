/*
 * Finds the campaign of an event or of one of its stages, along with the id and term that belong
 * to it, and tells which factions each side may use.
 */
#include "frontend/events/campaigns/event_campaign.h"

namespace OrvikGames::Tamsic {
namespace {

const std::vector<std::string>& FactionsIn(const std::optional<DeckConfig>& deck) {
  // Static, because the function returns a reference that must outlive the call.
  static const std::vector<std::string> all;
  return deck ? deck->faction : all;
}

}  // namespace

std::optional<EventCampaign> EventCampaign::In(const Shared<const LiveEvent>& live_event,
                                               std::optional<int> stage_index) {
  const ExplorationStage* const stage = live_event->StageAt(stage_index);
  // A stage that was asked for but not found must not fall back on the event's own campaign.
  if (stage_index && !stage) return std::nullopt;
  const Shared<const Campaign>& campaign = stage ? stage->campaign : live_event->campaign;
  if (!campaign) return std::nullopt;
  return EventCampaign{.live_event = live_event,
                       .stage_index = stage_index,
                       .campaign = campaign,
                       .id = live_event->IdAt(stage_index),
                       .term = stage ? EventTerm(*stage) : EventTerm(*live_event)};
}

const std::vector<std::string>& PlayerFactionsIn(const Campaign& campaign) {
  // Decks take precedence over the card filter, even if the player's deck is missing and the list
  // is therefore empty.
  return campaign.decks ? FactionsIn(campaign.decks->player) : campaign.card_filter0.faction_types;
}

const std::vector<std::string>& EnemyFactionsIn(const Campaign& campaign) {
  return campaign.decks ? FactionsIn(campaign.decks->opponent) : campaign.card_filter1.faction_types;
}

}  // namespace OrvikGames::Tamsic
