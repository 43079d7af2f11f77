#include "frontend/events/campaigns/event_campaign.h"

#include "foundation/types/element_at.h"

namespace OrvikGames::Tamsic {
namespace {

EventCampaign During(const LiveEventTimes& times) {
  return {.start_date = times.active_start_time, .end_date = times.active_end_time, .expiry_date = times.end_time};
}

}  // namespace

std::optional<EventCampaign> EventCampaign::In(const Shared<const LiveEvent>& live_event,
                                               std::optional<int> stage_index) {
  const ExplorationStage* const stage =
      stage_index && live_event->exploration ? At(live_event->exploration->stages, *stage_index) : nullptr;
  if (stage_index && !stage) return std::nullopt;
  EventCampaign found = stage ? During(*stage) : During(*live_event);
  found.live_event = live_event;
  found.stage_index = stage_index;
  found.campaign = stage ? stage->campaign : live_event->campaign;
  found.id = stage && !stage->id.empty() ? stage->id : live_event->id;
  return found.campaign ? std::optional(found) : std::nullopt;
}

}  // namespace OrvikGames::Tamsic
