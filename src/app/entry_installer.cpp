#include "entry_installer.h"

#include "app/game.h"
#include "assets/asset_caches.h"
#include "assets/asset_loader_options.h"
#include "assets/i_asset_download_service.h"
#include "engine/scene/links.h"
#include "engine/scene/template.h"
#include "engine/storage/folders.h"
#include "foundation/config/config_layers.h"
#include "foundation/config/global_configuration.h"
#include "foundation/config/i_config_service.h"
#include "foundation/lifecycle/lifecycle_tracking.h"
#include "foundation/logging/loggers.h"
#include "foundation/scenes/i_scene_loader.h"
#include "frontend/social/polling_manager.h"
#include "startup/state/i_network_time_service.h"
#include "startup/state/i_player_changes_service.h"

#include "stand_in_services.h"

namespace OrvikGames::Tamsic {

void EntryInstaller::Describe(Fields<EntryInstaller>& fields) {
  fields("frontendOptions", &EntryInstaller::frontend_options_);
  fields("storeScreenOptions", &EntryInstaller::store_screen_options_);
  fields("deckScreenOptions", &EntryInstaller::deck_screen_options_);
  fields("collectionScreenOptions", &EntryInstaller::collection_screen_options_);
  fields("deckEditorOptions", &EntryInstaller::deck_editor_options_);
  fields("audioOptions", &EntryInstaller::audio_options_);
  fields("cardViewerOptions", &EntryInstaller::card_viewer_options_);
  fields("campaignOptions", &EntryInstaller::campaign_options_);
  fields("trainingCageOptions", &EntryInstaller::training_cage_options_);
  fields("liveEventOptions", &EntryInstaller::live_event_options_);
  fields("missionOptions", &EntryInstaller::mission_options_);
  fields("battlepassOptions", &EntryInstaller::battlepass_options_);
  fields("resourceAssetLoaderOptions", &EntryInstaller::resource_asset_loader_options_);
  fields("assetLoaderOptions", &EntryInstaller::asset_loader_options_);
  fields("cardAttackVisualisationOptions", &EntryInstaller::card_attack_visualisation_options_);
  fields("configOverrides", &EntryInstaller::config_overrides_);
  fields("sceneLoadingOptions", &EntryInstaller::scene_loading_options_);
  fields("platformOptions", &EntryInstaller::platform_options_);
  fields("clanOptions", &EntryInstaller::clan_options_);
  fields("notificationOptions", &EntryInstaller::notification_options_);
}

void EntryInstaller::OnStart() {
  Container& container = Object().GetContainer();
  ApplyConfigOverrides();
  const auto player_changes = container.Resolve<IPlayerChangesService>();
  StartLiveAssets();
  Get<ISceneLoader>().Configure(scene_loading_options_, Get<IConfigService>());
  ConfigureInboxes();
  Lifetime().Add(container.Create<StandIn::CheatMenuTapListener>());
  Lifetime().Add(container.Create<StandIn::AttributionReporterService>());
  Lifetime().Add(player_changes);
  container.Resolve<LifecycleTracking>();
  container.Resolve<PollingManager>();
  FollowDebugFlag();
}

void EntryInstaller::OnPause(bool paused) {
  if (!paused) Get<INetworkTimeService>().Refresh();
}

void EntryInstaller::ApplyConfigOverrides() {
  std::vector<std::string> overrides = config_overrides_;
  const std::vector<std::string>& of_this_run = Get<const GameOptions>().config_overrides;
  overrides.insert(overrides.end(), of_this_run.begin(), of_this_run.end());
  Get<ConfigLayers>().SetOverrides(overrides);
}

void EntryInstaller::StartLiveAssets() {
  Container& container = Object().GetContainer();
  const Folders& folders = Get<const Folders>();
  const std::vector<Shared<IAssetCache>> caches = {
      container.Create<FileAssetCache>(folders.data / "Update"),
      container.Create<WebRequestAssetCache>(folders.packaged / "LiveAssets")};
  for (const Shared<IAssetCache>& cache : caches) cache->Initialise();
  Get<IAssetDownloadService>().Initialise(caches, Get<IConfigService>());
}

void EntryInstaller::ConfigureInboxes() {
  for (const auto inbox : {NotificationInboxType::Clan, NotificationInboxType::Player}) {
    Get<INotificationsService>(inbox).Configure(Get<IClansService>(), Get<IClanChatService>());
  }
}

void EntryInstaller::FollowDebugFlag() {
  const auto enable_logging = [this](const GlobalConfiguration& config) {
    Get<SwitchableLogger>().SetLogger(config.is_debug_enabled ? &Get<EngineLogger>() : nullptr);
  };
  Get<IConfigService>().GetConfig<GlobalConfiguration>("/").Subscribe(enable_logging).AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
