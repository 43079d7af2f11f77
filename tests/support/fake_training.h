/*
 * Replaces the training service in tests. Navigation calls end up as words in a list, while the
 * summary comes from a subject through which the test can push another model.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/reactive/reactive.h"
#include "frontend/navigation/war_button.h"
#include "frontend/training/i_training_cages_service.h"

namespace OrvikGames::Tamsic {

// Notes which of its screens it is asked for.
struct FakeTraining final : ITrainingCagesService {
  Observable<Unit> RefreshTrainingCages() override { return Return(Unit()); }
  Observable<Shared<TrainingSummaryModel>> CreateTrainingSummaryModel() override { return summary; }
  void ShowFactionSelectionScreen() override { opened.push_back("factions"); }
  void ReturnToBattleSelection() override { opened.push_back("battles"); }

  // Starts with a yellow button, so a subscriber has a model at once without any setup.
  BehaviourSubject<Shared<TrainingSummaryModel>> summary{std::make_shared<TrainingSummaryModel>(
      TrainingSummaryModel{std::make_shared<WarButtonModel>(WarButtonModel{WarButtonType::Yellow, "ENTER_TITLE"})})};
  std::vector<std::string> opened;
};

}  // namespace OrvikGames::Tamsic
