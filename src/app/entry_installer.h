#pragma once

#include <string>
#include <vector>

#include "battle/presentation/card_attack_visualisation_options.h"
#include "engine/scene/scene.h"
#include "foundation/scenes/scene_loading_options.h"
#include "frontend/social/notification_options.h"
#include "platform/platform_options.h"

#include "option_holders.h"

namespace OrvikGames::Tamsic {

struct AssetLoaderOptions;

// The composition root, in the scene "Entry". Every service lives in the container of that scene, and the containers of
// all later scenes lie within it.
class EntryInstaller final : public Component, public IInstaller {
 public:
  static void Describe(Fields<EntryInstaller>& fields);

  // The one list of all services, in bindings.cpp.
  void InstallBindings(Bindings& bindings) override;

 private:
  // Introduces the services that need each other before the game runs.
  void OnStart() override;
  void OnPause(bool paused) override;

  void ApplyConfigOverrides();
  void StartLiveAssets();
  void ConfigureInboxes();
  void FollowDebugFlag();

  template <class Service>
  Service& Get(const BindingId& id = {}) const {
    return *Object().GetContainer().Resolve<Service>(id);
  }

  FrontendRegistrationOptions frontend_options_;
  StoreScreenOptions store_screen_options_;
  DeckScreenOptions deck_screen_options_;
  CollectionScreenOptions collection_screen_options_;
  DeckEditorOptions deck_editor_options_;
  AudioOptions audio_options_;
  CardViewerOptions card_viewer_options_;
  CampaignScreenOptions campaign_options_;
  TrainingCageOptions training_cage_options_;
  LiveEventScreenOptions live_event_options_;
  MissionScreenOptions mission_options_;
  BattlepassScreenOptions battlepass_options_;
  ResourceAssetLoaderOptions resource_asset_loader_options_;
  Shared<const AssetLoaderOptions> asset_loader_options_;
  CardAttackVisualisationOptions card_attack_visualisation_options_;
  // JSON documents that a developer lays over the configuration.
  std::vector<std::string> config_overrides_;
  SceneLoadingOptions scene_loading_options_;
  PlatformOptions platform_options_;
  ClanOptions clan_options_;
  NotificationOptions notification_options_;
};

}  // namespace OrvikGames::Tamsic
