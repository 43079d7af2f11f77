#include "api/api_provider.h"
#include "api/clans_api.h"
#include "api/customisation_api.h"
#include "api/gacha_api.h"
#include "api/items_api.h"
#include "api/live_events_api.h"
#include "api/match_making_api.h"
#include "api/message_api.h"
#include "api/notifications_api.h"
#include "api/player_api.h"
#include "api/profiles_api.h"
#include "api/store_api.h"
#include "api/tamsic_api.h"
#include "api/training_cages_api.h"
#include "api/wildcard_api.h"
#include "engine/scene/template.h"
#include "engine/storage/files.h"
#include "foundation/audio/mixer_audio_service.h"
#include "foundation/config/config_layers.h"
#include "foundation/config/config_service.h"
#include "foundation/config/i_config_provider.h"
#include "foundation/files/json_service.h"
#include "foundation/files/local_file_file_io_handler.h"
#include "foundation/files/traffic_serialisers.h"
#include "foundation/lifecycle/platform_store_services.h"
#include "foundation/logging/loggers.h"
#include "foundation/requests/http_request.h"
#include "foundation/requests/loading_counter.h"
#include "foundation/scenes/asset_loader.h"
#include "foundation/scenes/scene_loader.h"
#include "platform/service_routine_runner.h"
#include "startup/settings/game_config.h"
#include "startup/settings/persistent_store.h"
#include "startup/state/game_state_repository.h"
#include "startup/state/game_state_service.h"
#include "ui/texts/localisation_helper.h"

#include "entry_installer.h"
#include "local_cluster.h"
#include "stand_in_services.h"

namespace OrvikGames::Tamsic {
namespace {

// It writes from the first line on, until the configuration says otherwise.
Shared<SwitchableLogger> CreateLogger(EngineLogger& engine_logger) {
  const auto logger = std::make_shared<SwitchableLogger>();
  logger->SetLogger(&engine_logger);
  return logger;
}

Shared<ConfigLayers> LoadBaseConfig(IGameLogger& logger, const PersistentStore& store) {
  const std::filesystem::path file = store.internal_streaming_assets / "config.json";
  logger.InfoFormat("Streaming assets path {0}", store.internal_streaming_assets.string());
  logger.InfoFormat("Loading config from '{0}'", file.string());
  try {
    const std::optional<std::string> text = ReadFile(file);
    if (!text) throw std::runtime_error("there is no such file");
    return std::make_shared<ConfigLayers>(logger, Json::Parse(*text));
  } catch (const std::exception& error) {
    throw std::runtime_error(Format("Error loading config '{0}': {1}", file.string(), error.what()));
  }
}

Shared<ConfigService> CreateConfigService(IGameLogger& logger, const ConfigLayers& layers) {
  return std::make_shared<ConfigService>(logger, layers.Documents());
}

std::filesystem::path NetworkTrafficFile(const Folders& folders) {
  return folders.logs / "delta-updates-log.txt";
}

// The component on a new copy of the template.
template <class T>
auto FromTemplate(Shared<const Template> original) {
  return [original](Scene& scene) { return original ? scene.Top().AddCopy(*original).GetComponent<T>() : nullptr; };
}

}  // namespace

void EntryInstaller::InstallBindings(Bindings& bindings) {
  // Foundation
  bindings.Single<EngineLogger>();
  bindings.Single(&CreateLogger).As<IGameLogger, SwitchableLogger>();
  // Before anything else is made, so that every provider is whole by the time it is asked for its layer.
  bindings.Single(&LoadBaseConfig, &ConfigLayers::Follow).Eager();
  bindings.Single(&CreateConfigService).As<IConfigService>();
  bindings.Single<JSONService>().As<IJSONService>();
  bindings.PerRequest<LocalFileFileIoHandler>().As<IFileIo>();
  bindings.PerRequest<HttpRequest>().As<IHttpRequest>();
  bindings.Single<HttpRequestFactory>();
  bindings.Single<LoadingCounter>().As<ILoadingCounter>();
  bindings.Single<SceneLoader>().As<ISceneLoader>();
  bindings.Single(FromTemplate<MixerAudioService>(audio_options_.mixer_audio_service_template)).As<IAudioService>();
  bindings.Single(&NetworkTrafficFile).WithId("networkTrafficFile");
  bindings.Single<DummyTrafficSerialiser>().As<IDebugTrafficSerialiser>();
  bindings.Single<AssetLoader>().As<IAssetLoader>();
  bindings.Single<PlatformStoreServiceGoogle>().As<IPlatformStoreService>();

  // Backend
  bindings.Single<ApiProvider>().As<IApiProvider>();
  bindings.Single<TamsicApi>().As<ITamsicApi>();
  bindings.Single<ClansApi>().As<IClansApi>();
  bindings.Single<CustomisationApi>().As<ICustomisationApi>();
  bindings.Single<GachaApi>().As<IGachaApi>();
  bindings.Single<ItemsApi>().As<IItemsApi>();
  bindings.Single<LiveEventsApi>().As<ILiveEventsApi>();
  bindings.Single<MatchMakingApi>().As<IMatchMakingApi>();
  bindings.Single<MessageApi>().As<IMessageApi>();
  bindings.Single<NotificationsApi>().As<INotificationsApi>();
  bindings.Single<PlayerApi>().As<IPlayerApi>();
  bindings.Single<ProfilesApi>().As<IProfilesApi>();
  bindings.Single<StoreApi>().As<IStoreApi>();
  bindings.Single<TrainingCagesApi>().As<ITrainingCagesApi>();
  bindings.Single<WildcardApi>().As<IWildcardApi>();
  bindings.Single<LocalCluster>().As<LocalCluster, IConfigProvider>();

  // Start-up and game state
  bindings.Single(&PersistentStore::In);
  bindings.Single<GameConfig>().As<IGameConfig>();
  bindings.Single<GameStateService>().As<IGameStateService>();
  bindings.Single<GameStateRepository>().As<GameStateRepository, IAudioSettingsService>();
  bindings.Single<StandIn::PlayerChangesService>().As<IPlayerChangesService>();

  // Live assets
  bindings.Single<StandIn::AssetDownloadService>().As<IAssetDownloadService>();

  // Interface
  bindings.Single<StandIn::ErrorService>().As<IErrorService>();
  bindings.Single<LocalisationHelper>().As<ILocalisationHelper>();

  // Main menu
  bindings.Single<StandIn::LocalNotificationsService>().As<ILocalNotificationsService>();

  // Clans
  bindings.Single<StandIn::ClansService>().As<IClansService>();
  bindings.Single<StandIn::ClanChatService>().As<IClanChatService>();

  // Profile and inboxes
  bindings.Single<StandIn::NotificationsService>().As<INotificationsService>().WithId(NotificationInboxType::Clan);
  bindings.Single<StandIn::NotificationsService>().As<INotificationsService>().WithId(NotificationInboxType::Player);

  // Platform
  bindings.Single<ServiceRoutineRunner>().As<IRoutineRunner>();
  bindings.Single<StandIn::RewardedAdService>().As<IRewardedAdService>();
  bindings.Single<StandIn::MetricsService>().As<IMetricsService>();

  // The models of screens, under the names that their ViewModelBinding asks for
  bindings.PerRequest(&ISceneLoader::CreateLoadingScreenModel).WithId("LoadingScreen");
}

}  // namespace OrvikGames::Tamsic
