#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/live_events.h"
#include "engine/lifetime/subscription.h"
#include "frontend/events/state/event_term.h"

namespace OrvikGames::Tamsic {

// A campaign: an event of its own, or a stage of an exploration.
struct EventCampaign {
  // None if the event has no such campaign.
  static std::optional<EventCampaign> In(const Shared<const LiveEvent>& live_event, std::optional<int> stage_index);

  Shared<const LiveEvent> live_event;
  std::optional<int> stage_index;
  Shared<const Campaign> campaign;  // never null
  std::string id;                   // see LiveEvent::IdAt
  EventTerm term;
};

// The factions that may fight there on either side. None if all may.
const std::vector<std::string>& PlayerFactionsIn(const Campaign& campaign);
const std::vector<std::string>& EnemyFactionsIn(const Campaign& campaign);

}  // namespace OrvikGames::Tamsic
