#pragma once

#include <string>

#include "engine/scene/component_type.h"
#include "engine/ui/localise.h"
#include "foundation/scenes/scene_init_manager.h"

// In place of the main menu: just enough to be led to a battle as the real one will lead.
namespace OrvikGames::Tamsic {

class GameStateRepository;
class IConfigService;
class IGameConfig;
class IGameStateService;
class IMatchMakingApi;
class IRemoteConfigService;
class IRoutineRunner;
class ISceneLoader;
class LocalisedText;
class PollingManager;
class Text;

// Who is playing, and what they own.
class BareTopBar final : public Component {
 public:
  static void Describe(Fields<BareTopBar>& fields);
  void Initialise(GameStateRepository& repository) { repository_ = &repository; }

 private:
  void OnStart() override;

  GameStateRepository* repository_ = nullptr;
  Ref<LocalisedText> name_text_;
  Ref<Text> rank_text_, coins_text_, gems_text_;
};

// The tabs that the configuration allows. Each tab, and its page, bears the id of its screen as its name.
class BareTabBar final : public Component {
 public:
  static void Describe(Fields<BareTabBar>& fields);
  void Initialise(IConfigService& config) { config_ = &config; }

 private:
  struct Configuration;

  void OnStart() override;
  void Configure(const Configuration& config);
  void Open(const std::string& screen);

  IConfigService* config_ = nullptr;
  Ref<SceneObject> pages_;
  std::string default_screen_;
};

// Keeps the player's profile fresh; has the two switches for sound, and the way into a battle.
class BareMenu final : public Component, public IActivationBehaviour, public ICleanupBehaviour {
 public:
  static void Describe(Fields<BareMenu>& fields);
  static void Declare(ComponentRules& rules);
  void Initialise(IGameConfig& game_config, GameStateRepository& repository, IGameStateService& game_state,
                  ISceneLoader& scene_loader, IRoutineRunner& routine_runner, IRemoteConfigService& remote_config,
                  PollingManager& polling, IMatchMakingApi& match_making);

  void Activation() override;
  Routine Cleanup() override;

 private:
  void OnStart() override { ShowSwitches(); }

  Routine HandProfilesOn();
  void ShowSwitches();
  void ToggleMusic();
  void ToggleSfx();
  void Deploy();

  IGameConfig* game_config_ = nullptr;
  GameStateRepository* repository_ = nullptr;
  IGameStateService* game_state_ = nullptr;
  ISceneLoader* scene_loader_ = nullptr;
  IRoutineRunner* routine_runner_ = nullptr;
  IRemoteConfigService* remote_config_ = nullptr;
  PollingManager* polling_ = nullptr;
  IMatchMakingApi* match_making_ = nullptr;

  Ref<Localise> music_text_, sfx_text_;
  SubscriptionSlot search_;
};

}  // namespace OrvikGames::Tamsic
