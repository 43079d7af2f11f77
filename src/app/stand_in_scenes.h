#pragma once

#include <string>

#include "engine/reactive/reactive.h"
#include "engine/scene/component_type.h"
#include "engine/scene/scene.h"
#include "foundation/scenes/scene_init_manager.h"
#include "frontend/menu/i_tab_provider.h"

// In place of the main menu: just enough to be led to a battle as the real one will lead.
namespace OrvikGames::Tamsic {

class ButtonToggle;
class GameStateRepository;
class IConfigService;
class IDialogService;
class IGameConfig;
class IGameStateService;
class IMatchMakingApi;
class IRemoteConfigService;
class IRoutineRunner;
class ISceneLoader;
class LocalisedText;
class PollingManager;

// Who is playing, and what they own.
class BareTopBar final : public Component {
 public:
  static void Describe(Fields<BareTopBar>& fields);

 private:
  void OnStart() override;

  Need<GameStateRepository> repository_{this};
  Ref<LocalisedText> name_text_, rank_text_, coins_text_, gems_text_;
};

// The tabs that the configuration allows. Each tab, and its page, bears the id of its screen as its name.
class BareTabBar final : public Component, public IInstaller, public ITabProvider {
 public:
  static void Describe(Fields<BareTabBar>& fields);

  void InstallBindings(Bindings& bindings) override { bindings.Instance(this).As<ITabProvider>(); }
  Observable<std::vector<TabDefinition>> TabDefinitions() const override { return Never<std::vector<TabDefinition>>(); }
  Observable<int> ActiveTab() const override { return Never<int>(); }
  void ActivateTab(const MainScreenDefinition*, int, bool) override {}
  void ActivateTabAndSetContentScrollPosition(const MainScreenDefinition* definition, const ScrollTargetDefinition*,
                                              int, std::optional<float>, bool) override;

 private:
  struct Configuration;

  void OnStart() override;
  void Configure(const Configuration& config);
  void Open(const std::string& screen);

  Need<IConfigService> config_{this};
  Ref<SceneObject> pages_;
  std::string default_screen_;
};

// Keeps the player's profile fresh; has the two switches for sound, and the way into a battle.
class BareMenu final : public Component, public IActivationBehaviour, public ICleanupBehaviour {
 public:
  static void Describe(Fields<BareMenu>& fields);
  static void Declare(ComponentRules& rules);

  void Activation() override;
  Routine Cleanup() override;

 private:
  void OnStart() override;

  Routine HandProfilesOn();
  void Bind(ButtonToggle& toggle, bool is_on, Subject<bool>& setting);
  void Deploy();

  Need<IDialogService> dialogs_{this};
  Need<IGameConfig> game_config_{this};
  Need<GameStateRepository> repository_{this};
  Need<IGameStateService> game_state_{this};
  Need<ISceneLoader> scene_loader_{this};
  Need<IRoutineRunner> routine_runner_{this};
  Need<IRemoteConfigService> remote_config_{this};
  Need<PollingManager> polling_{this};
  Need<IMatchMakingApi> match_making_{this};

  Ref<ButtonToggle> music_toggle_, sfx_toggle_;
  SubscriptionSlot search_;
};

}  // namespace OrvikGames::Tamsic
