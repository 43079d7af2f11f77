#pragma once

#include "engine/container/need.h"
#include "frontend/training/i_training_cages_service.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class ITamsicApi;

class TrainingCagesService final : public ITrainingCagesService, public HasNeeds {
 public:
  Observable<Unit> RefreshTrainingCages() override;
  Observable<Shared<TrainingSummaryModel>> CreateTrainingSummaryModel() override;
  void ShowFactionSelectionScreen() override {}
  void ReturnToBattleSelection() override {}

 private:
  Need<GameStateRepository> repository_{this};
  Need<ITamsicApi> api_{this};
};

}  // namespace OrvikGames::Tamsic
