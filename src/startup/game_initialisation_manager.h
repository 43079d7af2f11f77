#pragma once

#include "foundation/scenes/scene_init_manager.h"
#include "game/state/i_game_state_service.h"

namespace OrvikGames::Tamsic {

class IBattleReconnectService;
class IConfigService;
class IGameInitialiser;
class IMatchMakingApi;
class IMetricsService;
class IRoutineRunner;
class ISceneLoader;
class Scenes;

// Runs the start from the scene "GameInit", and then sends the player where the configuration says.
class GameInitialisationManager final : public Component, public IActivationBehaviour {
 public:
  void Activation() override;

 private:
  void GoTo(HighLevelGameState state);
  // Where there is no such scene, the game goes on as usual.
  Routine GoToScene(std::string name, HighLevelGameState otherwise);
  // The first one of a new player.
  void StartBattle();

  Need<IGameInitialiser> initialiser_{this};
  Need<IGameStateService> game_state_{this};
  Need<IConfigService> config_{this};
  Need<IMatchMakingApi> match_making_{this};
  Need<IBattleReconnectService> battle_reconnect_{this};
  Need<ISceneLoader> scene_loader_{this};
  Need<IRoutineRunner> routine_runner_{this};
  Need<IMetricsService> metrics_{this};
  Need<Scenes> scenes_{this};
};

}  // namespace OrvikGames::Tamsic
