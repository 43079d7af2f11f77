#pragma once

#include "engine/records/enum_names.h"
#include "engine/routines/routines.h"
#include "engine/scene/component.h"
#include "foundation/scenes/scene_init_manager.h"

namespace OrvikGames::Tamsic {

class BattleRoundsViewModel;
class Camera;
class IBattleService;
class ICameraProvider;
class IErrorService;
class IGameStateService;
class ISceneLoader;
class ReconnectionViewModel;
struct BattleStartOptions;

enum class BattleViewState { Init, Battle, BackToFrontend };

// The root of the scene "Battle": joins the battle, has it played, and hands the player back to the menu.
class BattleViewModel final : public Component, public IActivationBehaviour {
 public:
  static void Describe(Fields<BattleViewModel>& fields);
  static void Declare(ComponentRules& rules);

  void Activation() override;
  // Leaves the battle for the menu.
  void Disconnect();

 private:
  void OnStart() override;
  void OnDestroy() override;

  void DefineStates();
  void Join(const BattleStartOptions& options);
  void BeginBattle();
  void SetWaiting(bool is_waiting);

  Need<IBattleService> battles_{this};
  Need<ICameraProvider> camera_provider_{this};
  Need<IErrorService> errors_{this};
  Need<IGameStateService> game_state_{this};
  Need<ISceneLoader> scene_loader_{this};

  Ref<BattleRoundsViewModel> battle_rounds_view_model_;
  Ref<Camera> main_camera_;
  Ref<SceneObject> battle_root_node_;
  Ref<ReconnectionViewModel> reconnect_screen_;

  std::optional<StateMachine<BattleViewState>> fsm_;
  SubscriptionSlot waiting_;
};

}  // namespace OrvikGames::Tamsic
