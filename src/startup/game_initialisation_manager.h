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
  void Initialise(IGameInitialiser& initialiser, IGameStateService& game_state, IConfigService& config,
                  IMatchMakingApi& match_making, IBattleReconnectService& battle_reconnect, ISceneLoader& scene_loader,
                  IRoutineRunner& routine_runner, IMetricsService& metrics, Scenes& scenes);

  void Activation() override;

 private:
  void GoTo(HighLevelGameState state);
  // The first one of a new player.
  void StartBattle();

  IGameInitialiser* initialiser_ = nullptr;
  IGameStateService* game_state_ = nullptr;
  IConfigService* config_ = nullptr;
  IMatchMakingApi* match_making_ = nullptr;
  IBattleReconnectService* battle_reconnect_ = nullptr;
  ISceneLoader* scene_loader_ = nullptr;
  IRoutineRunner* routine_runner_ = nullptr;
  IMetricsService* metrics_ = nullptr;
  Scenes* scenes_ = nullptr;
};

}  // namespace OrvikGames::Tamsic
