#include "training_cages_service.h"

#include "api/i_tamsic_api.h"
#include "api/i_training_cages_api.h"
#include "api/records/training_cages.h"
#include "engine/reactive/reactive.h"
#include "frontend/menu/war_button.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {

Observable<Unit> TrainingCagesService::RefreshTrainingCages() {
  const auto keep = [this](const auto& cages) { repository_->SetTrainingCages(cages); };
  return api_->TrainingCages().GetTrainingCages() | Do(keep) | ToUnit();
}

Observable<Shared<TrainingSummaryModel>> TrainingCagesService::CreateTrainingSummaryModel() {
  const auto button = std::make_shared<WarButtonModel>(WarButtonModel{WarButtonType::Yellow, "ENTER_TITLE"});
  return Return(std::make_shared<TrainingSummaryModel>(TrainingSummaryModel{button}));
}

}  // namespace OrvikGames::Tamsic
