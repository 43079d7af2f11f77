/*
 * Implements ITrainingCagesService by passing each call on: to the API and the repository for a
 * refresh, to the selection for the summary, and to the two screens for showing them. It keeps no
 * state of its own.
 */
#pragma once

#include "engine/container/need.h"
#include "frontend/training/i_training_cages_service.h"

namespace OrvikGames::Tamsic {

class BattleSelection;
class FactionSelection;
class GameStateRepository;
class ITamsicApi;
class TrainingSelection;

class TrainingCagesService final : public ITrainingCagesService, public HasNeeds {
 public:
  Observable<Unit> RefreshTrainingCages() override;
  Observable<Shared<TrainingSummaryModel>> CreateTrainingSummaryModel() override;
  void ShowFactionSelectionScreen() override;
  void ReturnToBattleSelection() override;

 private:
  Need<BattleSelection> battles_{this};
  Need<FactionSelection> factions_{this};
  Need<GameStateRepository> repository_{this};
  Need<ITamsicApi> api_{this};
  Need<TrainingSelection> selection_{this};
};

}  // namespace OrvikGames::Tamsic
