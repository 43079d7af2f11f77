#pragma once

#include <optional>

#include "engine/container/need.h"
#include "frontend/events/campaigns/event_campaign.h"

#include "campaign_summary_model.h"

namespace OrvikGames::Tamsic {

class CampaignScreens;
class Clock;
class EventRewards;
class IConfigService;
class ITamsicApi;
class LiveEventRequests;
class LiveEventState;

// The way into each campaign, and into each stage of an exploration: its one button joins it, goes on, claims what it
// has brought, and at last dismisses it.
class CampaignSummaries final : public IDisposable, public HasNeeds {
 public:
  // How it stands now, then at each change. The event must have such a campaign.
  Observable<Shared<CampaignSummaryModel>> CreateCampaignSummaryModel(const Shared<const LiveEvent>& live_event,
                                                                      std::optional<int> stage_index);

  void Dispose() override;

 private:
  std::vector<Observable<Shared<RewardModel>>> MilestonePrizesOf(const Campaign& campaign) const;
  void OnClicked(const EventCampaign& campaign, const CampaignSummaryModel& summary);
  void ReportView(const EventCampaign& campaign, const CampaignSummaryModel& summary);
  void Join(const EventCampaign& campaign);
  void ShowScreen(const EventCampaign& campaign);

  Need<CampaignScreens> screens_{this};
  Need<const Clock> clock_{this};
  Need<EventRewards> rewards_{this};
  Need<IConfigService> config_{this};
  Need<ITamsicApi> api_{this};
  Need<LiveEventRequests> requests_{this};
  Need<LiveEventState> state_{this};

  SubscriptionSlot joining_;
  Subscriptions reports_;
};

}  // namespace OrvikGames::Tamsic
