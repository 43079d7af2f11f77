/*
 * Wires the application together: InstallBindings tells the container which class, function or
 * ready object answers for a type. Single shares one instance, PerRequest makes a new one for each
 * request, and Instance hands over an object that exists already. As names the types under which a
 * binding is found, and WithId tells apart bindings that would otherwise look the same. The
 * functions before it build what takes more than a constructor: the logger, the configuration, and
 * components that have to live on an object of the scene.
 */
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
#include "assets/asset_download_service.h"
#include "assets/asset_loader_service.h"
#include "battle/connection/battle_service.h"
#include "engine/scene/template.h"
#include "engine/storage/files.h"
#include "foundation/audio/mixer_audio_service.h"
#include "foundation/config/config_layers.h"
#include "foundation/config/config_service.h"
#include "foundation/config/i_config_provider.h"
#include "foundation/files/json_service.h"
#include "foundation/files/local_file_file_io_handler.h"
#include "foundation/files/traffic_serialisers.h"
#include "foundation/lifecycle/lifecycle_tracking.h"
#include "foundation/lifecycle/platform_store_services.h"
#include "foundation/logging/loggers.h"
#include "foundation/requests/http_request.h"
#include "foundation/requests/loading_counter.h"
#include "foundation/scenes/asset_loader.h"
#include "foundation/scenes/scene_loader.h"
#include "frontend/clans/clan_power_to_loc_key_mapping.h"
#include "frontend/social/polling_manager.h"
#include "platform/accounts/account_deletion_service.h"
#include "platform/reconnect/battle_reconnect_service.h"
#include "platform/service_routine_runner.h"
#include "startup/flow/game_initialiser_service.h"
#include "startup/settings/game_config.h"
#include "startup/settings/persistent_store.h"
#include "startup/state/game_state_repository.h"
#include "startup/state/game_state_service.h"
#include "startup/state/network_time_service.h"
#include "startup/state/player_changes_service.h"
#include "startup/state/player_profile_cache.h"
#include "startup/state/remote_config_service.h"
#include "startup/tutorial/ftue_service_v2.h"
#include "ui/errors/error_code_mapping.h"
#include "ui/errors/error_handlers.h"
#include "ui/errors/error_service.h"
#include "ui/texts/localisation_helper.h"

#include "entry_installer.h"
#include "local_cluster.h"
#include "stand_in_features.h"
#include "stand_in_services.h"

namespace OrvikGames::Tamsic {
namespace {

// It writes from the first line on, until the configuration says otherwise.
Shared<SwitchableLogger> CreateLogger(EngineLogger& engine_logger) {
  const auto logger = std::make_shared<SwitchableLogger>();
  // The switchable logger receives a bare address, so the engine logger has to live for as long as
  // lines are written through it.
  logger->SetLogger(&engine_logger);
  return logger;
}

Shared<ConfigLayers> LoadBaseConfig(IGameLogger& logger, const PersistentStore& store) {
  const std::filesystem::path file = store.internal_streaming_assets / "config.json";
  logger.InfoFormat("Streaming assets path {0}", store.internal_streaming_assets.string());
  logger.InfoFormat("Loading config from '{0}'", file.string());
  // Reading and parsing share one try block, so a missing file and broken JSON both end in an
  // error that names the path. It is thrown on to whoever asks for the configuration, so there is
  // no fallback to an empty one.
  try {
    const std::optional<std::string> text = ReadFile(file);
    if (!text) throw std::runtime_error("there is no such file");
    return std::make_shared<ConfigLayers>(logger, Json::Parse(*text));
  } catch (const std::exception& error) {
    throw std::runtime_error(Format("Error loading config '{0}': {1}", file.string(), error.what()));
  }
}

Shared<ConfigService> CreateConfigService(IGameLogger& logger, const ConfigLayers& layers) {
  // The service gets the documents from the layers, so the container has to make the ConfigLayers
  // before it.
  return std::make_shared<ConfigService>(logger, layers.Documents());
}

std::filesystem::path NetworkTrafficFile(const Folders& folders) {
  return folders.logs / "delta-updates-log.txt";
}

// The component on a new copy of the template.
template <class T>
auto FromTemplate(Shared<const Template> original) {
  // The lambda runs later than the call that makes it, so it keeps its own share of the template.
  // Without a template it gives null instead of a component, and nothing is added to the scene.
  return [original](Scene& scene) { return original ? scene.Top().AddCopy(*original).GetComponent<T>() : nullptr; };
}

// A new component, on an object of its own.
template <class T>
T* OnNewObject(Scene& scene) {
  // The new object hangs below the top of the scene and bears the name of the component's type.
  // The word template before AddComponent is needed because the type of the expression depends on
  // T.
  return &scene.Top().AddChild(ComponentTypeOf<T>().Name()).template AddComponent<T>();
}

}  // namespace

void EntryInstaller::InstallBindings(Bindings& bindings) {
  // Foundation
  bindings.Single<EngineLogger>();
  // One instance answers for both types, so whoever asks for the SwitchableLogger changes where
  // the lines of every IGameLogger user go.
  bindings.Single(&CreateLogger).As<IGameLogger, SwitchableLogger>();
  // Before anything else is made, so that every provider is whole by the time it is asked for its layer.
  bindings.Single(&LoadBaseConfig, &ConfigLayers::Follow).Eager();
  // The parameters of CreateConfigService come from the container, which ties this binding to the
  // logger and to the ConfigLayers above.
  bindings.Single(&CreateConfigService).As<IConfigService>();
  bindings.Single<JSONService>().As<IJSONService>();
  bindings.PerRequest<LocalFileFileIoHandler>().As<IFileIo>();
  // A request object is filled in step by step with its method, path and headers, so two calls
  // must not share one.
  bindings.PerRequest<HttpRequest>().As<IHttpRequest>();
  bindings.Single<HttpRequestFactory>();
  bindings.Single<LoadingCounter>().As<ILoadingCounter>();
  bindings.Single<SceneLoader>().As<ISceneLoader>();
  // FromTemplate takes the template now, while the component is made later, on the scene that the
  // container passes in.
  bindings.Single(FromTemplate<MixerAudioService>(audio_options_.mixer_audio_service_template)).As<IAudioService>();
  // A path says nothing about its purpose by its type, so users have to ask for this one by its
  // id.
  bindings.Single(&NetworkTrafficFile).WithId("networkTrafficFile");
  bindings.Single<DummyTrafficSerialiser>().As<IDebugTrafficSerialiser>();
  bindings.Single<AssetLoader>().As<IAssetLoader>();
  bindings.Single<PlatformStoreServiceGoogle>().As<IPlatformStoreService>();
  bindings.Single(&OnNewObject<LifecycleTracking>);

  // Backend
  bindings.Single<ApiProvider>().As<IApiProvider>();
  // TamsicApi gets its twelve groups through Need, and the twelve bindings that follow supply
  // them. Taking one out leaves the accessor of that group without an object.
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
  // ITamsicApi has no accessor for this one, so its users ask for IWildcardApi itself.
  bindings.Single<WildcardApi>().As<IWildcardApi>();
  // One of six bindings that also answer as IConfigProvider, along with the remote configuration,
  // FTUE, battle, account deletion and battle reconnect services. As a single, each is the same
  // object in both roles, so a provider's layer can draw on the state of its service.
  bindings.Single<LocalCluster>().As<LocalCluster, IConfigProvider>();

  // Start-up and game state
  bindings.Single(&PersistentStore::In);
  bindings.Single<GameConfig>().As<IGameConfig>();
  bindings.Single<GameStateService>().As<IGameStateService>();
  // Audio settings are answered by the repository of the game state, so both roles share one
  // object.
  bindings.Single<GameStateRepository>().As<GameStateRepository, IAudioSettingsService>();
  bindings.Single<GameInitialiserService>().As<IGameInitialiser>();
  bindings.Single<PlayerChangesService>().As<IPlayerChangesService>();
  bindings.Single<PlayerProfileCache>().As<IPlayerProfileCache>();
  bindings.Single<RemoteConfigService>().As<IRemoteConfigService, IConfigProvider>();
  bindings.Single<NetworkTimeService>().As<INetworkTimeService>();
  bindings.Single<FtueServiceV2>().As<IFtueService, IConfigProvider>();

  // Live assets
  bindings.Single<AssetDownloadService>().As<IAssetDownloadService>();
  bindings.Instance(asset_loader_options_);
  bindings.Single<AssetLoaderService>().As<IBaseAssetLoaderService>();
  // The two default sprites are told apart by their ids, so the strings must match those that
  // their users ask for.
  bindings.Instance(resource_asset_loader_options_.default_campaign_background_sprite)
      .WithId("DefaultCampaignBackground");
  bindings.Instance(resource_asset_loader_options_.default_campaign_pack_sprite).WithId("DefaultCampaignPack");

  // Interface
  bindings.Single<ErrorService>().As<IErrorService>();
  bindings.Instance(frontend_options_.error_code_mapping);
  // Three handlers are offered for errors, and a user picks one by its ErrorHandlerType. The
  // middle one comes from a factory function, so its type is set there and not by an As here.
  bindings.Single<GenericErrorHandler>().As<IErrorHandler>().WithId(ErrorHandlerType::Generic);
  bindings.Single(&StandIn::DialogErrorHandler).WithId(ErrorHandlerType::Dialog);
  bindings.Single<DummyErrorHandler>().As<IErrorHandler>().WithId(ErrorHandlerType::None);
  bindings.Single<LocalisationHelper>().As<ILocalisationHelper>();
  bindings.Single<StandIn::DialogService>().As<IDialogService>();
  bindings.Single<StandIn::FrontendService>();
  bindings.PerRequest<StandIn::BlurScreenshot>();
  bindings.Single<StandIn::UILocationService>();

  // Battles
  bindings.Single<BattleService>().As<IBattleService, IConfigProvider>();
  bindings.Single<StandIn::AttackTypeFilterService>();
  // Bound by address, so users work on the installer's own object, which has to outlive them. The
  // same goes for the notification and platform options further down.
  bindings.Instance(&card_attack_visualisation_options_);

  // Main menu
  bindings.Single<StandIn::BattleScreenService>();
  bindings.Single<StandIn::TopBarService>();
  bindings.PerRequest<StandIn::GameOptionsUiService>();
  bindings.Single<StandIn::TooltipService>();
  bindings.Single<StandIn::LocalNotificationsService>().As<ILocalNotificationsService>();

  // Cards and decks
  bindings.Single<StandIn::DeckService>().As<IDeckService>();
  bindings.Single<StandIn::DeckEditService>();
  bindings.Single<StandIn::CollectionService>();
  bindings.Single<StandIn::CollectionItemContextMenuService>();
  bindings.Single<StandIn::CardViewerService>();
  bindings.Single<StandIn::WildcardService>();

  // Store and packs
  bindings.Single<StandIn::StoreService>();
  bindings.Single<StandIn::GachaService>();

  // Live events
  bindings.Single<StandIn::LiveEventService>();
  bindings.PerRequest<StandIn::GameObjectivesService>();

  // Clans
  bindings.Single<StandIn::ClansService>().As<IClansService, StandIn::ClansService>();
  bindings.Single<StandIn::ClanChatService>().As<IClanChatService>();
  bindings.Instance(clan_options_.power_mappings);

  // Profile and inboxes
  bindings.Single<StandIn::ProfileService>();
  bindings.Single<StandIn::MessageService>();
  bindings.Single<StandIn::CustomisationService>();
  // The same class is bound twice under one interface, once for each inbox, and the id is what
  // tells the two apart. A request therefore has to name its NotificationInboxType, and a further
  // inbox needs a line of its own.
  bindings.Single<StandIn::NotificationsService>().As<INotificationsService>().WithId(NotificationInboxType::Clan);
  bindings.Single<StandIn::NotificationsService>().As<INotificationsService>().WithId(NotificationInboxType::Player);
  bindings.Instance(&notification_options_);
  // Made as a component on an object of its own, like LifecycleTracking above, so it lives in the
  // scene and not just in the container.
  bindings.Single(&OnNewObject<PollingManager>);

  // Platform and accounts
  bindings.Single<ServiceRoutineRunner>().As<IRoutineRunner>();
  bindings.Single<AccountDeletionService>().As<IAccountDeletionService, IConfigProvider>();
  bindings.Single<BattleReconnectService>().As<IBattleReconnectService, IConfigProvider>();
  // Bound under its own type as well, because screen models further down are created by member
  // functions of the class that the interface need not have. ClansService is bound in both ways
  // for the same use.
  bindings.Single<StandIn::AccountService>().As<IAccountService, StandIn::AccountService>();
  bindings.Single<StandIn::AccountLinkingViewService>();
  bindings.Single<StandIn::PlatformLoginService>().As<IPlatformLoginService>();
  bindings.Instance(&platform_options_);
  bindings.Single<StandIn::ZentarSdkService>().As<IZentarSdkService>();
  bindings.Single<StandIn::AttributionEventHandler>();
  bindings.Single<StandIn::RewardedAdService>().As<IRewardedAdService>();
  bindings.Single<StandIn::ConsentService>().As<IConsentService>();
  bindings.Single<StandIn::MetricsService>().As<IMetricsService>();
  bindings.Single<StandIn::BundleLoaderService>().As<IBundleLoaderService>();
  bindings.Single<StandIn::ResourceLoaderService>();
  bindings.Single<StandIn::BackButtonService>();
  bindings.Single<StandIn::DeviceConfigService>();
  bindings.Single<StandIn::LocalisationService>();

  // Developers' tools
  bindings.Single<StandIn::CheatMenu>();

  // The models of screens, under the names that their ViewModelBinding asks for
  const auto models = [&](const BindingId& name, auto create) { bindings.PerRequest(create).WithId(name); };
  // The helper above makes a PerRequest binding, so each request for a screen gets a new model.
  // The creators are member functions, and the container supplies the service to call them on. The
  // names are plain strings, so the compiler does not notice one that no longer matches its
  // ViewModelBinding.
  models("LoadingScreen", &ISceneLoader::CreateLoadingScreenModel);
  models("BattleScreen", &StandIn::BattleScreenService::CreateBattleScreenModel);
  models("FrontendNamePlate", &StandIn::BattleScreenService::CreateFrontendNamePlateModel);
  models("ObjectivesButton", &StandIn::BattleScreenService::CreateObjectivesButtonModel);
  models("TopBar", &StandIn::TopBarService::CreateTopBarModel);
  models("CollectionScreen", &StandIn::CollectionService::CreateCollectionScreenModel);
  models("CardsOwned", &StandIn::CollectionService::CreateCardsOwnedModel);
  models("ShopScreen", &StandIn::StoreService::CreateShopScreenModel);
  // Binds the names "GachaSlotItem0" to "GachaSlotItem3". A further slot needs a higher limit
  // here.
  for (int slot = 0; slot < 4; ++slot) {
    // slot is captured by value because the lambda is called after the loop has ended, when a
    // reference to it would dangle. GachaService comes in as a parameter, so the container
    // supplies it at that time.
    models(Format("GachaSlotItem{0}", slot),
           [slot](StandIn::GachaService& packs) { return packs.CreateGachaSlotModel(slot); });
  }
  models("KillPack", &StandIn::GachaService::CreateKillPackModel);
  models("FreePack", &StandIn::GachaService::CreateFreePackModel);
  models("AdFreePack", &StandIn::GachaService::CreateAdFreePackModel);
  models("LiveEventScreen", &StandIn::LiveEventService::CreateLiveEventScreenModel);
  models("ArenaSplashArt", &StandIn::LiveEventService::CreateArenaSplashArtModel);
  // The id is shorter than the name of the method. Lookups go by the id, so it has to stay as it
  // is even if the method is renamed.
  models("ArenaSplashArtTams", &StandIn::LiveEventService::CreateArenaSplashArtModelTamsic);
  models("SeasonsUnlocked", &StandIn::LiveEventService::CreateSeasonsUnlockedModel);
  models("PVPCampaignMatchRetry", &StandIn::LiveEventService::CreatePVPCampaignMatchRetryModel);
  models("ClansScreen", &StandIn::ClansService::CreateClansScreenModel);
  models("AccountRetrievalScreen", &StandIn::AccountService::CreateAccountRetrievalModel);
  models("UserAccountRestorationScreen", &StandIn::AccountService::CreateUserAccountRestorationModel);
  models("AccountChoiceScreen", &StandIn::AccountLinkingViewService::CreateAccountChoiceModel);
  // Like the loading screen, this names the interface and not a class, so the model comes from
  // whichever implementation is bound to it.
  models("CancelDeleteAccount", &IAccountDeletionService::CreateCancelDeleteAccountModel);
}

}  // namespace OrvikGames::Tamsic
