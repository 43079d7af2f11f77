/*
 * Registers the components and services of the start, binding the initialiser and the profile
 * cache to their interfaces as single instances. Lifecycle tracking is requested once at start,
 * because it works unasked and would otherwise never be created.
 */
#include "startup/install.h"

#include "engine/scene/installation.h"

#include "game_init_state_ui_handler.h"
#include "game_initialisation_manager.h"
#include "game_initialiser_service.h"
#include "game_runner.h"
#include "lifecycle_tracking.h"
#include "player_profile_cache.h"
#include "splash_runner.h"

namespace OrvikGames::Tamsic {

void InstallStartup(Installation& game) {
  game.Components<GameInitialisationManager, GameInitStateUiHandler, GameRunner, SplashRunner>();
  game.Single<GameInitialiserService>().As<IGameInitialiser>();
  game.Single<PlayerProfileCache>().As<IPlayerProfileCache>();
  game.Single(&OnNewObject<LifecycleTracking>);
  game.AtStart([](LifecycleTracking&) {});  // nobody else asks for it
}

}  // namespace OrvikGames::Tamsic
