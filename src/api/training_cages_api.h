/*
 * Fetches the training cages, starts one of their battles and claims its prize. A battle is named
 * by its cage and its index, both in the path, so the two posts need no body.
 */
#pragma once

#include "api/i_training_cages_api.h"

#include "endpoint_group.h"

namespace OrvikGames::Tamsic {

class TrainingCagesApi final : public ITrainingCagesApi, public EndpointGroup {
 public:
  Observable<Shared<const TrainingCagesResponse>> GetTrainingCages() override {
    return Get<Shared<const TrainingCagesResponse>>("/training-cages/v1/");
  }
  Observable<FindMatchResponse> StartMatch(const std::string& cage_id, int battle_index) override {
    // Cage "a" with index 2 gives "/training-cages/v1/a/2".
    return Post<FindMatchResponse>(ApiPath("/training-cages/v1/{0}/{1}", cage_id, battle_index));
  }
  Observable<Unit> ClaimPrize(const std::string& cage_id, int battle_index) override {
    return Post(ApiPath("/training-cages/v1/claim/{0}/{1}", cage_id, battle_index));
  }
};

}  // namespace OrvikGames::Tamsic
