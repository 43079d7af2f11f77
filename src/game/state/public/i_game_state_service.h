#pragma once

#include <string>

#include "engine/reactive/observable.h"
#include "engine/records/enum_names.h"
#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

struct BattleStartOptions;

enum class HighLevelGameState { Init, Frontend, Battle, BattleReconnect, Shutdown, AccountDeletion };

void Describe(EnumNames<HighLevelGameState>& names);

// The only way to ask for another main scene.
class IGameStateService {
 public:
  virtual ~IGameStateService() = default;

  virtual void StartFrontend() = 0;
  virtual void StartBattle(Shared<BattleStartOptions> options) = 0;
  virtual void StartBattleReconnect() = 0;
  // Those of the battle that is on the screen, otherwise none: now, then at each change.
  virtual Observable<Shared<BattleStartOptions>> BattleSceneStartOptions() const = 0;

  // The rest is for whoever carries the requests out.
  virtual Observable<Unit> StartFrontendRequests() const = 0;
  virtual Observable<Shared<BattleStartOptions>> StartBattleRequests() const = 0;
  virtual Observable<Unit> StartBattleReconnectRequests() const = 0;
  // See ISceneLoader::ActivateScene().
  virtual Routine LoadScene(std::string scene_name, bool loading_screen = true) = 0;
  virtual void StartBattleScene(Shared<BattleStartOptions> options) = 0;
  virtual void FinishBattleScene() = 0;
};

}  // namespace OrvikGames::Tamsic
