/*
 * Declares the calls for timed events, from listing and entering them to starting matches and
 * claiming prizes. Events are named by their id.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/leaderboards.h"
#include "api/records/live_events.h"
#include "api/records/matchmaking.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// The timed events, whose times the caller calculates. A body names a stage, where the event has any.
class ILiveEventsApi {
 public:
  virtual ~ILiveEventsApi() = default;

  virtual Observable<LiveEventsResponse> GetEvents() = 0;
  virtual Observable<LiveEventsResponse> GetFutureEvents() = 0;
  // Yields the server to join, whereas Enter only acknowledges; entering an event does not by
  // itself lead into a battle.
  virtual Observable<FindMatchResponse> StartMatch(const std::string& event_id,
                                                   const std::optional<ExplorationRequest>& body) = 0;
  // The only one of the three claims whose answer carries data. The other two yield a Unit, so
  // what they gave has to reach the caller another way.
  virtual Observable<LiveEventsRewardClaimResponse> ClaimPrizes(
      const std::string& event_id, const std::optional<ClaimSeasonArenaStageRequest>& body) = 0;
  virtual Observable<Unit> Dismiss(const std::string& event_id) = 0;
  virtual Observable<Unit> Enter(const std::string& event_id, const std::optional<ExplorationRequest>& body) = 0;
  virtual Observable<Shared<const LiveEventsLeaderboardResponse>> GetLeaderboards() = 0;
  virtual Observable<Unit> ResetStrikes(const std::string& event_id, const std::optional<ExplorationRequest>& body) = 0;
  virtual Observable<Unit> ClaimMilestonePrizes(const std::string& event_id,
                                                const std::optional<ExplorationRequest>& body) = 0;
  // The body is required here, while the other two claims accept an empty optional.
  virtual Observable<Unit> ClaimBattlepassPrizes(const std::string& event_id, const ClaimBattlepassRequest& body) = 0;
  virtual Observable<Unit> MarkLiveEventSeen(const std::vector<std::string>& event_ids) = 0;
};

}  // namespace OrvikGames::Tamsic
