#pragma once

#include <optional>
#include <string>

#include "api/records/live_events.h"
#include "engine/lifetime/subscription.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

// A campaign: an event of its own, or a stage of an exploration.
struct EventCampaign {
  // None if the event has no such campaign.
  static std::optional<EventCampaign> In(const Shared<const LiveEvent>& live_event, std::optional<int> stage_index);

  Shared<const LiveEvent> live_event;
  std::optional<int> stage_index;
  Shared<const Campaign> campaign;  // never null
  // Under which the player's progress, his deck and the leaderboards are kept. Requests name the event and the stage.
  std::string id;
  // It is played from the start to the end, and then its prizes are claimed until it expires.
  Instant start_date, end_date, expiry_date;
};

}  // namespace OrvikGames::Tamsic
