#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class CheatMenu;
class DevGui;
class IErrorService;
class IGameStateService;
class IRoutineRunner;
class ISceneLoader;
struct FindMatchResponse;

// Begins the battles that cheats ask for, one at a time: a new request takes the place of one without an answer.
class CheatBattles final : public IDisposable, public HasNeeds {
 public:
  void Start(const Observable<FindMatchResponse>& search, GameMode game_mode);
  // While there is no answer, offers to wait no longer.
  void RenderSearch(DevGui& gui);

  void Dispose() override { search_.Dispose(); }

 private:
  void Enter(const FindMatchResponse& match, GameMode game_mode);

  Need<CheatMenu> cheat_menu_{this};
  Need<IErrorService> errors_{this};
  Need<IGameStateService> game_state_{this};
  Need<IRoutineRunner> routine_runner_{this};
  Need<ISceneLoader> scene_loader_{this};

  SubscriptionSlot search_;
  int searches_ = 0;
};

}  // namespace OrvikGames::Tamsic
