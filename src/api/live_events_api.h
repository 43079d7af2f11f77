/*
 * Maps the operations on timed events to HTTP calls below /live-events/v3. Reads are GET calls and
 * changes are POST calls. A call about one event has its id in the path, while MarkLiveEventSeen
 * carries its ids in the body. Answers pass through without WithTimes, so their times are still
 * raw when the caller gets them.
 */
#pragma once

#include "api/i_live_events_api.h"

#include "endpoint_group.h"

namespace OrvikGames::Tamsic {

class LiveEventsApi final : public ILiveEventsApi, public EndpointGroup {
 public:
  Observable<LiveEventsResponse> GetEvents() override { return Get<LiveEventsResponse>("/live-events/v3/"); }
  Observable<LiveEventsResponse> GetFutureEvents() override {
    return Get<LiveEventsResponse>("/live-events/v3/future");
  }
  // Posts to the event itself, with no action after the id: the event e1 gives /live-events/v3/e1,
  // while Enter gives /live-events/v3/e1/enter. Held is for calls whose answer the backend may
  // keep back, which is why this one is built from Call and Send instead of Post.
  Observable<FindMatchResponse> StartMatch(const std::string& event_id,
                                           const std::optional<ExplorationRequest>& body) override {
    return Send<FindMatchResponse>(Held(Call("POST", ApiPath("/live-events/v3/{0}", event_id), body)));
  }
  Observable<LiveEventsRewardClaimResponse> ClaimPrizes(
      const std::string& event_id, const std::optional<ClaimSeasonArenaStageRequest>& body) override {
    return Post<LiveEventsRewardClaimResponse>(ApiPath("/live-events/v3/{0}/claim", event_id), body);
  }
  Observable<Unit> Dismiss(const std::string& event_id) override {
    return Post(ApiPath("/live-events/v3/{0}/dismiss", event_id));
  }
  Observable<Unit> Enter(const std::string& event_id, const std::optional<ExplorationRequest>& body) override {
    return Post(ApiPath("/live-events/v3/{0}/enter", event_id), body);
  }
  Observable<Shared<const LiveEventsLeaderboardResponse>> GetLeaderboards() override {
    return Get<Shared<const LiveEventsLeaderboardResponse>>("/live-events/v3/leaderboards");
  }
  Observable<Unit> ResetStrikes(const std::string& event_id, const std::optional<ExplorationRequest>& body) override {
    return Post(ApiPath("/live-events/v3/{0}/reset-strikes", event_id), body);
  }
  Observable<Unit> ClaimMilestonePrizes(const std::string& event_id,
                                        const std::optional<ExplorationRequest>& body) override {
    return Post(ApiPath("/live-events/v3/{0}/claim-milestone", event_id), body);
  }
  Observable<Unit> ClaimBattlepassPrizes(const std::string& event_id, const ClaimBattlepassRequest& body) override {
    return Post(ApiPath("/live-events/v3/{0}/claim-battlepass-rewards", event_id), body);
  }
  // Wraps the ids in a record, so that one request covers several events. An empty list is not
  // filtered out and is posted like any other.
  Observable<Unit> MarkLiveEventSeen(const std::vector<std::string>& event_ids) override {
    return Post("/live-events/v3/seen", LiveEventMarkAsSeenRequest{event_ids});
  }
};

}  // namespace OrvikGames::Tamsic
