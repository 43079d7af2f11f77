#pragma once

#include "engine/reactive/subject.h"
#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"

// In place of screens of the main menu.
namespace OrvikGames::Tamsic {

class ButtonToggle;
class GameStateRepository;
class IGameConfig;
class IGameStateService;
class IMatchMakingApi;
class IRoutineRunner;
class ISceneLoader;

// Has the two switches for sound, and the way into a battle.
class BareBattleScreen final : public Component {
 public:
  static void Describe(Fields<BareBattleScreen>& fields);
  static void Declare(ComponentRules& rules);

 private:
  void OnStart() override;

  Routine HandProfilesOn();
  void Bind(ButtonToggle& toggle, bool is_on, Subject<bool>& setting);
  void Deploy();

  Need<IGameConfig> game_config_{this};
  Need<GameStateRepository> repository_{this};
  Need<IGameStateService> game_state_{this};
  Need<ISceneLoader> scene_loader_{this};
  Need<IRoutineRunner> routine_runner_{this};
  Need<IMatchMakingApi> match_making_{this};

  Ref<ButtonToggle> music_toggle_, sfx_toggle_;
  SubscriptionSlot search_;
};

}  // namespace OrvikGames::Tamsic
