#pragma once

#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "frontend/events/state/event_term.h"

#include "event_summaries.h"

namespace OrvikGames::Tamsic {

struct CampaignSummaryModel;
struct MissionSummaryModel;

// A chain of campaigns in the list of events.
struct ExplorationSummaryModel {
  std::string title;  // as it is
  EventTerm term;
  LiveEvent::State state = LiveEvent::State::ComingSoon;
  std::vector<EventSummary<CampaignSummaryModel>> stage_summaries;
};

// What the menu's page "LiveEventScreen" lists.
struct LiveEventScreenModel {
  bool loading = false, live_events_unlocked = false;
  int campaigns_unlock_rank = 0;
  std::vector<EventSummary<MissionSummaryModel>> mission_summaries;
  std::vector<EventSummary<CampaignSummaryModel>> campaign_summaries;
  std::vector<EventSummary<ExplorationSummaryModel>> exploration_summaries;
  bool explorations_visible = false;
};

}  // namespace OrvikGames::Tamsic
