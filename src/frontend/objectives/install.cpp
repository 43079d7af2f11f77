/*
 * Registers the objectives with the game: the service and the button's logic as single instances,
 * the button's model under an id and made per request, the view components, and a pool that starts
 * with three slot rows.
 */
#include "frontend/objectives/install.h"

#include "engine/scene/installation.h"

#include "game_objectives_service.h"
#include "objective_slot_view_model.h"
#include "objectives_button.h"
#include "objectives_button_view_model.h"
#include "objectives_screen_view_model.h"

namespace OrvikGames::Tamsic {

void InstallObjectives(Installation& game) {
  game.Single<GameObjectivesService>();
  game.Single<ObjectivesButton>();
  game.PerRequest(&ObjectivesButton::CreateObjectivesButtonModel).WithId("ObjectivesButton");
  game.Components<ObjectivesButtonViewModel, ObjectivesScreenViewModel, ObjectiveSlotViewModel>();
  BindPool<ObjectiveSlotViewModel::Pool>(game, "objectives/slot", {.initial_size = 3});
}

}  // namespace OrvikGames::Tamsic
