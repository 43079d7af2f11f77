/*
 * Posts the requests for battles and hands back the FindMatchResponse that tells where to join.
 * FindMatch and CreateFriendlyMatch may have to wait for their answer, so they wrap their Call in
 * Held before Send. The others are plain Post calls.
 */
#pragma once

#include "api/i_match_making_api.h"

#include "endpoint_group.h"

namespace OrvikGames::Tamsic {

class MatchMakingApi final : public IMatchMakingApi, public EndpointGroup {
 public:
  Observable<FindMatchResponse> FindMatch(const FindMatchRequest& request) override {
    return Send<FindMatchResponse>(Held(Call("POST", "/matchmaking/v1/find-match", request)));
  }
  Observable<FindMatchResponse> FindTrainingMatch(const FindTrainingMatchRequest& request) override {
    return Post<FindMatchResponse>("/matchmaking/v1/find-training-match", request);
  }
  Observable<FindMatchResponse> FindMockBattle(const FindMockBattleRequest& request) override {
    return Post<FindMatchResponse>("/matchmaking/v1/find-mock-battle", request);
  }
  // The answer comes only once somebody has joined, hence Held. JoinFriendlyMatch is the other
  // side of this call and needs no such wait.
  Observable<FindMatchResponse> CreateFriendlyMatch(const FindMatchRequest& request) override {
    return Send<FindMatchResponse>(Held(Call("POST", "/matchmaking/v1/pvp/create-match", request)));
  }
  Observable<FindMatchResponse> JoinFriendlyMatch(const FindMatchRequest& request) override {
    return Post<FindMatchResponse>("/matchmaking/v1/pvp/join-match", request);
  }
  // Takes no match id, so the backend has to tell from the session which match is meant.
  Observable<Unit> CancelFriendlyMatch() override { return Post("/matchmaking/v1/pvp/cancel-match"); }
  Observable<Unit> TrackCancelledMatch(const TrackCancelledMatchRequest& request) override {
    return Post("/matchmaking/v1/me/cancelled-battle", request);
  }
};

}  // namespace OrvikGames::Tamsic
