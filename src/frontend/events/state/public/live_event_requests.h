#pragma once

#include <optional>
#include <string>

#include "api/records/live_events.h"
#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "game/state/player_requests.h"

namespace OrvikGames::Tamsic {

class ILoadingCounter;
class IMetricsService;
class ITamsicApi;
class LiveEventState;

// What the player does in the live events, with the busy indicator; see PlayerRequests::Send(). In any case the events
// are fetched anew.
class LiveEventRequests final : public HasNeeds {
 public:
  Observable<Unit> ClaimPrize(const std::string& event_id,
                              const std::optional<ClaimSeasonArenaStageRequest>& body = std::nullopt);
  Observable<Unit> ClaimMilestonePrizes(const std::string& event_id, std::optional<int> stage_index);
  Observable<Unit> ClaimBattlepassPrizes(const std::string& event_id, const ClaimBattlepassRequest& body);
  Observable<Unit> DismissLiveEvent(const std::string& event_id);
  Observable<Unit> EnterLiveEvent(const std::string& event_id, std::optional<int> stage_index);
  // The same for campaigns, whose players are timed.
  Observable<Unit> JoinCampaign(const std::string& event_id, std::optional<int> stage_index);
  Observable<Unit> ResetStrikes(const std::string& event_id, std::optional<int> stage_index);

 private:
  Observable<Unit> Send(const Observable<Unit>& request);
  Observable<Unit> Settled(const Observable<Unit>& request);

  Need<ITamsicApi> api_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IMetricsService> metrics_{this};
  Need<LiveEventState> state_{this};
  Need<PlayerRequests, DrawnProfile::OfMenu> requests_{this};
};

}  // namespace OrvikGames::Tamsic
