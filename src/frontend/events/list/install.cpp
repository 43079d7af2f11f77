#include "frontend/events/list/install.h"

#include "engine/scene/installation.h"

#include "campaign_summaries.h"
#include "campaign_summary_view_model.h"
#include "event_list.h"
#include "event_timer.h"
#include "exploration_summary_view_model.h"
#include "live_event_screen_view_model.h"
#include "mission_screen_view_model.h"
#include "mission_summary_view_model.h"
#include "missions.h"
#include "share_of_room.h"

namespace OrvikGames::Tamsic {

void InstallEventList(Installation& game) {
  game.Single<CampaignSummaries>();
  game.Single<EventList>();
  game.Single<Missions>();
  game.PerRequest(&EventList::CreateLiveEventScreenModel).WithId("LiveEventScreen");
  game.Components<CampaignSummaryViewModel, EventTimer, ExplorationSummaryViewModel, LiveEventScreenViewModel,
                  MissionRewardViewModel, MissionScreenViewModel, MissionSummaryViewModel, ShareOfRoom>();
  BindPool<MissionSummaryViewModel::Pool>(game, "events/list/mission", {.initial_size = 3});
  BindPool<MissionRewardViewModel::Pool>(game, "events/list/missionTier");
  BindPool<CampaignSummaryViewModel::Pool>(game, "events/list/campaign", {.initial_size = 5}).WithId("CampaignSummary");
  BindPool<CampaignSummaryViewModel::Pool>(game, "events/list/stage", {.initial_size = 5})
      .WithId("ExplorationStageSummary");
  BindPool<ExplorationSummaryViewModel::Pool>(game, "events/list/exploration", {.initial_size = 2});
}

}  // namespace OrvikGames::Tamsic
