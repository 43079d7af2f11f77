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
  void Initialise(IGameLogger& logger, IGameStateService& game_state, ISceneLoader& scene_loader, IAudioService& audio,
                  IErrorService& errors, IMetricsService& metrics);

  // Yields and completes when the first state has been requested.
  Observable<Unit> InitReady() const { return init_ready_; }

 private:
  void OnStart() override;
  Routine EnterInitialState();

  Routine EnterInit();
  Routine EnterFrontend();
  Routine EnterBattle();
  void ExitBattle();
  Routine EnterBattleReconnect();

  IGameLogger* logger_ = nullptr;
  IGameStateService* game_state_ = nullptr;
  ISceneLoader* scene_loader_ = nullptr;
  IAudioService* audio_ = nullptr;
  IErrorService* errors_ = nullptr;
  IMetricsService* metrics_ = nullptr;

  // Of the latest request.
  Shared<BattleStartOptions> battle_start_options_;
  Subject<Unit> init_ready_;
  std::optional<StateMachine<HighLevelGameState>> fsm_;
};

}  // namespace OrvikGames::Tamsic
