#pragma once

#include <optional>

#include "engine/reactive/subject.h"
#include "engine/routines/state_machine.h"
#include "engine/scene/component.h"
#include "game/state/i_game_state_service.h"

namespace OrvikGames::Tamsic {

class IAudioService;
class IErrorService;
class IGameLogger;
class IMetricsService;
class ISceneLoader;

// Carries out the requests of the game state service: one state, and its main scene, at a time.
class GameRunner final : public Component {
 public:
  // Yields and completes when the first state has been requested.
  Observable<Unit> InitReady() const { return init_ready_; }

 private:
  void OnInitialise() override;
  void OnStart() override;
  Routine EnterInitialState();

  Routine EnterInit();
  Routine EnterFrontend();
  Routine EnterBattle();
  void ExitBattle();
  Routine EnterBattleReconnect();

  Need<IGameLogger> logger_{this};
  Need<IGameStateService> game_state_{this};
  Need<ISceneLoader> scene_loader_{this};
  Need<IAudioService> audio_{this};
  Need<IErrorService> errors_{this};
  Need<IMetricsService> metrics_{this};

  // Of the latest request.
  Shared<BattleStartOptions> battle_start_options_;
  Subject<Unit> init_ready_;
  std::optional<StateMachine<HighLevelGameState>> fsm_;
};

}  // namespace OrvikGames::Tamsic
