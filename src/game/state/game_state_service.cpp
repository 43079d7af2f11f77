/*
 * Gives the high-level game states their names as text, and loads scenes through the scene loader.
 */
#include "game_state_service.h"

#include "foundation/logging/i_game_logger.h"
#include "foundation/scenes/i_scene_loader.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<HighLevelGameState>& names) {
  using enum HighLevelGameState;
  names(Init, "Init")(Frontend, "Frontend")(Battle, "Battle")(BattleReconnect, "BattleReconnect");
  names(Shutdown, "Shutdown")(AccountDeletion, "AccountDeletion");
}

// The name is taken by value, so the coroutine has its own copy while it waits for the scene.
Routine GameStateService::LoadScene(std::string scene_name, bool loading_screen) {
  logger_->InfoFormat("GameRunner::LoadScene: Loading {0}", scene_name);
  co_await scene_loader_->ActivateScene(scene_name, loading_screen);
}

}  // namespace OrvikGames::Tamsic
