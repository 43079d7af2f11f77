#pragma once

#include "api/clusters_config.h"
#include "api/records/accounts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/localise.h"
#include "foundation/scenes/scene_init_manager.h"

// In place of the start-up, the main menu and the battle: just enough to be led from one to the next as the real ones
// will lead.

namespace OrvikGames::Tamsic {

class IApiProvider;
class IAudioService;
class IAudioSettingsService;
class IConfigService;
class IGameConfig;
class IGameStateService;
class IRoutineRunner;
class ISceneLoader;
class ITamsicApi;
class LocalCluster;

// Loads the settings, logs in, and goes on to the main menu whatever comes of that.
class BareStartUp final : public Component, public IActivationBehaviour {
 public:
  void Initialise(IGameConfig& game_config, IAudioSettingsService& audio_settings, IGameStateService& game_state,
                  IConfigService& config, IApiProvider& api, LocalCluster& local);
  void Activation() override;

 private:
  Observable<PlayerLoginResponse> LogIn(const ClustersConfig& clusters);
  void Finish();

  IConfigService* config_ = nullptr;
  IApiProvider* api_ = nullptr;
  LocalCluster* local_ = nullptr;
  IGameConfig* game_config_ = nullptr;
  IAudioSettingsService* audio_settings_ = nullptr;
  IGameStateService* game_state_ = nullptr;
};

// Who is playing, as the backend tells it.
class BarePlayerLine final : public Component, public IParameterProvider {
 public:
  void Initialise(ITamsicApi& api) { api_ = &api; }
  std::optional<std::string> GetParameterValue(std::string_view name) override { return values_.ValueOr(name, ""); }

 private:
  void OnStart() override;

  ITamsicApi* api_ = nullptr;
  OrderedMap<std::string, std::string> values_;
};

// The two switches for sound, and the way into a battle.
class BareMenu final : public Component {
 public:
  static void Describe(Fields<BareMenu>& fields);
  static void Declare(ComponentRules& rules);
  void Initialise(IGameConfig& game_config, IAudioSettingsService& audio_settings, IGameStateService& game_state,
                  ISceneLoader& scene_loader, IRoutineRunner& routine_runner);

 private:
  void OnStart() override { ShowSwitches(); }
  void ShowSwitches();
  void ToggleMusic();
  void ToggleSfx();
  void Deploy();

  IGameConfig* game_config_ = nullptr;
  IAudioSettingsService* audio_settings_ = nullptr;
  IGameStateService* game_state_ = nullptr;
  ISceneLoader* scene_loader_ = nullptr;
  IRoutineRunner* routine_runner_ = nullptr;
  Ref<Localise> music_text_, sfx_text_;
  // How long the search for an opponent is said to take.
  float search_seconds_ = 0;
  SubscriptionSlot search_;
};

// A field without cards, and the way back.
class BareBattle final : public Component, public IActivationBehaviour {
 public:
  static void Declare(ComponentRules& rules);
  void Initialise(IGameStateService& game_state, ISceneLoader& scene_loader, IAudioService& audio);
  void Activation() override;

 private:
  void Leave();

  IGameStateService* game_state_ = nullptr;
  ISceneLoader* scene_loader_ = nullptr;
  IAudioService* audio_ = nullptr;
};

}  // namespace OrvikGames::Tamsic
