/*
 * Registers the classes behind the training cages with the game's container. Other code reaches
 * the service through ITrainingCagesService, while the selection, the screens and the popups are
 * single instances, so that all who need them share one state.
 */
#include "frontend/training/install.h"

#include "engine/scene/installation.h"

#include "battle_selection.h"
#include "faction_selection.h"
#include "faction_selection_button.h"
#include "popup_view_models.h"
#include "selection_view_models.h"
#include "training_cages_service.h"
#include "training_popups.h"
#include "training_selection.h"

namespace OrvikGames::Tamsic {

void InstallTraining(Installation& game) {
  game.Single<BattleSelection>();
  game.Single<FactionSelection>();
  game.Single<TrainingCagesService>().As<ITrainingCagesService>();
  game.Single<TrainingPopups>();
  game.Single<TrainingSelection>();
  game.Components<AboutThisFactionViewModel, BattleBriefingViewModel, BattleBriefingWidgetViewModel, BattlePipViewModel,
                  BattleSelectionViewModel, FactionSelectionButton, FactionSelectionViewModel,
                  TrainingSummaryViewModel>();
  // The sizes are what each pool starts with: 8 pips and 3 pieces of advice.
  BindPool<BattlePipViewModel::Pool>(game, "training/pip", {.initial_size = 8});
  BindPool<BattleBriefingWidgetViewModel::Pool>(game, "training/advice", {.initial_size = 3});
}

}  // namespace OrvikGames::Tamsic
