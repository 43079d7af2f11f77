/*
 * Declares the calls that seek or call off a battle. Five of them yield a FindMatchResponse, which
 * says where to connect, and the last two only acknowledge.
 */
#pragma once

#include "api/records/matchmaking.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// Asks for battles.
class IMatchMakingApi {
 public:
  virtual ~IMatchMakingApi() = default;

  virtual Observable<FindMatchResponse> FindMatch(const FindMatchRequest& request) = 0;
  virtual Observable<FindMatchResponse> FindTrainingMatch(const FindTrainingMatchRequest& request) = 0;
  virtual Observable<FindMatchResponse> FindMockBattle(const FindMockBattleRequest& request) = 0;
  // Invites the clan, and is answered when somebody has joined.
  virtual Observable<FindMatchResponse> CreateFriendlyMatch(const FindMatchRequest& request) = 0;
  virtual Observable<FindMatchResponse> JoinFriendlyMatch(const FindMatchRequest& request) = 0;
  // A request of its own: leaving the Observable of CreateFriendlyMatch aborts that exchange, but
  // does not send this one.
  virtual Observable<Unit> CancelFriendlyMatch() = 0;
  virtual Observable<Unit> TrackCancelledMatch(const TrackCancelledMatchRequest& request) = 0;
};

}  // namespace OrvikGames::Tamsic
