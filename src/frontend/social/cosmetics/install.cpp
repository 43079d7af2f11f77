/*
 * Registers the cosmetics service, its views and the pools for tiles and tabs with the game.
 */
#include "frontend/social/cosmetics/install.h"

#include "engine/scene/installation.h"
#include "frontend/social/cosmetics/customisation_item_view_model.h"

#include "customisation_service.h"
#include "edit_customisation_screen_view_model.h"

namespace OrvikGames::Tamsic {

void InstallCosmetics(Installation& game) {
  // Other code asks for the interface and gets this single service.
  game.Single<CustomisationService>().As<ICustomisationService>();
  game.Components<CustomisationItemViewModel, CustomisationTabViewModel, EditCustomisationScreenViewModel>();
  BindPool<CustomisationItemViewModel::Pool>(game, "rewards/cosmetic", {.initial_size = 10});
  // Six is as many as the service's table has types.
  BindPool<CustomisationTabViewModel::Pool>(game, "social/cosmeticTab", {.initial_size = 6});
}

}  // namespace OrvikGames::Tamsic
