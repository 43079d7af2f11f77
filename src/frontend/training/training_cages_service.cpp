/*
 * Serves the rest of the game as the way into the training cages. A refresh puts the backend's
 * answer into the repository and does not hand it to the caller; the summary is built from the
 * standings that TrainingSelection tells.
 */
#include "training_cages_service.h"

#include "api/i_tamsic_api.h"
#include "api/i_training_cages_api.h"
#include "api/records/training_cages.h"
#include "engine/reactive/reactive.h"
#include "frontend/navigation/war_button.h"
#include "game/state/game_state_repository.h"

#include "battle_selection.h"
#include "faction_selection.h"
#include "training_selection.h"

namespace OrvikGames::Tamsic {
namespace {

// Adds up all cages. Three cages, two of them completed, with 1, 0 and 2 prizes waiting, give 2 of
// 3 completed and a count of 3 on the button.
Shared<TrainingSummaryModel> SummaryOf(const Shared<const CageStandings>& cages) {
  TrainingSummaryModel summary = {.total_factions = static_cast<int>(cages->All().size())};
  WarButtonModel button = {WarButtonType::Yellow, "ENTER_TITLE"};
  for (const Shared<const CageStanding>& cage : cages->All()) {
    summary.completed_factions += cage->IsCompleted();
    button.num_cta += cage->NumPendingPrizes();
  }
  summary.war_button = std::make_shared<WarButtonModel>(button);
  return std::make_shared<TrainingSummaryModel>(summary);
}

}  // namespace

Observable<Unit> TrainingCagesService::RefreshTrainingCages() {
  // Stored before the Unit is passed on, so whoever waits for it finds the new cages in the
  // repository.
  const auto keep = [this](const auto& cages) { repository_->SetTrainingCages(cages); };
  return api_->TrainingCages().GetTrainingCages() | Do(keep) | ToUnit();
}

Observable<Shared<TrainingSummaryModel>> TrainingCagesService::CreateTrainingSummaryModel() {
  return selection_->GetCages() | Map(&SummaryOf);
}

void TrainingCagesService::ShowFactionSelectionScreen() {
  factions_->ShowScreen();
}

void TrainingCagesService::ReturnToBattleSelection() {
  // The factions come first, so that the battles open on top of them and the player can go back to
  // the cages.
  factions_->ShowScreen();
  battles_->ShowScreen();
}

}  // namespace OrvikGames::Tamsic
