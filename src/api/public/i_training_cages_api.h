/*
 * Declares the calls that list the training cages, start one of their battles and claim its prize.
 */
#pragma once

#include <string>

#include "api/records/matchmaking.h"
#include "api/records/training_cages.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// Fixed battles that teach the factions.
class ITrainingCagesApi {
 public:
  virtual ~ITrainingCagesApi() = default;

  virtual Observable<Shared<const TrainingCagesResponse>> GetTrainingCages() = 0;
  // A battle is named by its cage and its index together, here as in ClaimPrize.
  virtual Observable<FindMatchResponse> StartMatch(const std::string& cage_id, int battle_index) = 0;
  virtual Observable<Unit> ClaimPrize(const std::string& cage_id, int battle_index) = 0;
};

}  // namespace OrvikGames::Tamsic
