/*
 * Passes requests to start the frontend, a battle or a reconnect on to whoever subscribes, and
 * holds the options of the current battle scene. The three request methods only emit; no scene
 * changes here in answer to them. StartBattleScene and FinishBattleScene set and clear the held
 * options, and LoadScene hands over to the scene loader.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "game/state/i_game_state_service.h"

namespace OrvikGames::Tamsic {

class IGameLogger;
class ISceneLoader;

class GameStateService final : public IGameStateService, public HasNeeds {
 public:
  void StartFrontend() override { start_frontend_requests_.OnNext({}); }
  void StartBattle(Shared<BattleStartOptions> options) override { start_battle_requests_.OnNext(std::move(options)); }
  void StartBattleReconnect() override { start_battle_reconnect_requests_.OnNext({}); }
  Observable<Shared<BattleStartOptions>> BattleSceneStartOptions() const override { return battle_scene_options_; }

  Observable<Unit> StartFrontendRequests() const override { return start_frontend_requests_; }
  Observable<Shared<BattleStartOptions>> StartBattleRequests() const override { return start_battle_requests_; }
  Observable<Unit> StartBattleReconnectRequests() const override { return start_battle_reconnect_requests_; }
  Routine LoadScene(std::string scene_name, bool loading_screen) override;
  void StartBattleScene(Shared<BattleStartOptions> options) override { battle_scene_options_.OnNext(options); }
  void FinishBattleScene() override { battle_scene_options_.OnNext(nullptr); }

 private:
  Need<IGameLogger> logger_{this};
  Need<ISceneLoader> scene_loader_{this};
  // Plain subjects keep nothing: a request reaches only those who have subscribed before it is
  // made.
  Subject<Unit> start_frontend_requests_, start_battle_reconnect_requests_;
  Subject<Shared<BattleStartOptions>> start_battle_requests_;
  // Null means that no battle scene is running. A late subscriber gets the current value at once.
  BehaviourSubject<Shared<BattleStartOptions>> battle_scene_options_{nullptr};
};

}  // namespace OrvikGames::Tamsic
