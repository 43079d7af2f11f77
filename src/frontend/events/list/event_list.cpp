/*
 * Turns the live events into the model of the event page, sorted into campaigns, missions and
 * explorations. The screen is rebuilt whole when the list, a rank, the explorations switch or the
 * loading state changes. What happens within one event travels through the stream in its own
 * summary instead, so the page needn't be rebuilt for it. For campaigns, stages and missions that
 * stream is deferred: its model is built only once something subscribes.
 */
#include "event_list.h"

#include "api/records/card_data.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/events/campaigns/event_campaign.h"
#include "frontend/events/state/live_event_state.h"
#include "game/state/game_state_repository.h"

#include "campaign_summaries.h"
#include "missions.h"

namespace OrvikGames::Tamsic {

Observable<Shared<LiveEventScreenModel>> EventList::CreateLiveEventScreenModel() {
  // Only the rank is taken from the card data, and Distinct lets it through only when it differs,
  // so other changes there don't rebuild the page.
  const auto unlock_rank = [](const Shared<const CardData>& cards) { return cards->consts.campaigns_unlock_rank; };
  const auto make = [this](const LiveEventList& events, int unlock_rank, int rank,
                           const FeatureConfiguration& explorations, bool is_loading) {
    const auto screen = std::make_shared<LiveEventScreenModel>();
    screen->loading = is_loading;
    screen->live_events_unlocked = rank >= unlock_rank;
    screen->campaigns_unlock_rank = unlock_rank;
    screen->explorations_visible = explorations.is_enabled;
    for (const Shared<const LiveEvent>& event : events) Add(event, *screen);
    return screen;
  };
  // The order must match the parameters of make. No screen comes out before all five streams have
  // given a value.
  return CombineLatest(state_->GetLiveEventResponse(), repository_->CardData() | Map(unlock_rank) | Distinct(),
                       state_->GetRank(), config_->GetConfig<FeatureConfiguration>("/liveEvents/explorations"),
                       state_->GetIsLoadingObservable(), make);
}

void EventList::Add(const Shared<const LiveEvent>& event, LiveEventScreenModel& screen) {
  switch (event->GetEventType()) {
    case LiveEventType::Campaign:
      screen.campaign_summaries.push_back(CampaignIn(event, std::nullopt));
      break;
    case LiveEventType::Mission:
      // The lambda copies the shared event, so it stays alive until the tile subscribes.
      screen.mission_summaries.push_back(
          {event, std::nullopt, Defer([=, this] { return missions_->CreateMissionSummaryModel(event); })});
      break;
    case LiveEventType::Exploration:
      screen.exploration_summaries.push_back({event, std::nullopt, CreateExplorationSummaryModel(event)});
      break;
    // Named here so that they are passed over quietly; any other type is logged as an error and
    // gets no tile.
    case LiveEventType::Season:
    case LiveEventType::Battlepass:
      break;
    default:
      logger_->ErrorFormat("Unhandled live event type: {0} in {1}", NameOf(event->GetEventType()), event->id);
  }
}

// Call it only for an event of type Exploration, as its stages are read at once.
Observable<Shared<ExplorationSummaryModel>> EventList::CreateExplorationSummaryModel(
    const Shared<const LiveEvent>& event) {
  ExplorationSummaryModel exploration = {.title = event->exploration->title, .term = EventTerm(*event)};
  for (int stage = 0; stage < std::ssize(event->exploration->stages); ++stage) {
    // Leaves out stages without a campaign, for which CreateCampaignSummaryModel would throw. The
    // others keep their own index: if stage 1 of three is left out, the summaries carry 0 and 2.
    if (EventCampaign::In(event, stage)) exploration.stage_summaries.push_back(CampaignIn(event, stage));
  }
  // Each state gets a fresh copy, so a model already handed out isn't changed. The copies share
  // the same stage summaries, whose tiles therefore needn't be replaced.
  const auto make = [exploration](LiveEvent::State state) {
    const auto model = std::make_shared<ExplorationSummaryModel>(exploration);
    model->state = state;
    return model;
  };
  return exploration.term.FollowState(*clock_) | Map(make);
}

EventSummary<CampaignSummaryModel> EventList::CampaignIn(const Shared<const LiveEvent>& event,
                                                         std::optional<int> stage_index) {
  // Captures by value, since this runs long after the call, when a tile subscribes.
  const auto follow = [=, this] { return campaigns_->CreateCampaignSummaryModel(event, stage_index); };
  return {event, stage_index, Defer(follow)};
}

}  // namespace OrvikGames::Tamsic
