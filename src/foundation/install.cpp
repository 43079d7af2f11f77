/*
 * Binds the foundation's services, components and tables in the container, and adds the steps that
 * run at the start. The base configuration is read eagerly into layers, and the config service is
 * built from their documents. That service then steers the logger through FollowDebugFlag, and is
 * handed to the scene loader together with its options.
 */
#include "foundation/install.h"

#include "engine/controls/entry_line.h"
#include "engine/scene/installation.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "foundation/config/config_overrides.h"
#include "foundation/config/global_configuration.h"
#include "foundation/config/i_config_provider.h"
#include "foundation/config/i_config_service.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/scenes/scene_init_manager.h"
#include "foundation/scenes/scene_loading_options.h"
#include "foundation/texts/localisation_options.h"
#include "foundation/texts/localised_text.h"
#include "foundation/texts/localize_params.h"
#include "foundation/views/state_animation.h"

#include "audio/audio_trigger.h"
#include "audio/mixer_audio_service.h"
#include "config/config_layers.h"
#include "config/config_service.h"
#include "files/json_service.h"
#include "files/local_file_file_io_handler.h"
#include "files/traffic_serialisers.h"
#include "helpers/service_routine_runner.h"
#include "logging/loggers.h"
#include "requests/http_request.h"
#include "requests/loading_counter.h"
#include "scenes/asset_loader.h"
#include "scenes/loading_screen_view_model.h"
#include "scenes/scene_loader.h"
#include "texts/localisation_helper.h"
#include "views/view_model_binding.h"

namespace OrvikGames::Tamsic {
namespace {

// It writes from the first line on, until the configuration says otherwise.
Shared<SwitchableLogger> CreateLogger(EngineLogger& engine_logger) {
  const auto logger = std::make_shared<SwitchableLogger>();
  // The target is kept as a bare pointer, so the engine logger has to outlive this one.
  logger->SetLogger(&engine_logger);
  return logger;
}

// Every provider of a layer can read it, with what a developer has laid over it.
Shared<ConfigLayers> LoadBaseConfig(IGameLogger& logger, const Folders& folders, const ConfigOverrides* overrides) {
  const std::filesystem::path file = folders.packaged / "config.json";
  logger.InfoFormat("Streaming assets path {0}", folders.packaged.string());
  logger.InfoFormat("Loading config from '{0}'", file.string());
  try {
    const std::optional<std::string> text = ReadFile(file);
    // A missing file becomes an exception, as a parse error does, so both leave this function as
    // one error that names the file. Here its text ends in "there is no such file".
    if (!text) throw std::runtime_error("there is no such file");
    const auto layers = std::make_shared<ConfigLayers>(logger, Json::Parse(*text));
    // Laid on before the layers are returned, so no caller sees the file without the overrides.
    // With a null pointer the file counts as it is.
    if (overrides) layers->SetOverrides(overrides->documents);
    return layers;
  } catch (const std::exception& error) {
    throw std::runtime_error(Format("Error loading config '{0}': {1}", file.string(), error.what()));
  }
}

// It is the backend that writes most of it, and whoever does must hear of a mistake, also where the game says little.
Shared<ConfigService> CreateConfigService(EngineLogger& logger, const ConfigLayers& layers) {
  // Taking EngineLogger and not IGameLogger leads these lines past the switch that FollowDebugFlag
  // controls.
  return std::make_shared<ConfigService>(logger, layers.Documents());
}

void FollowDebugFlag(IConfigService& config, SwitchableLogger& logger, EngineLogger& engine_logger,
                     Subscriptions& owner) {
  const auto enable_logging = [&logger, &engine_logger](const GlobalConfiguration& global) {
    // Null silences only those who write through the switchable logger; holders of the
    // EngineLogger itself go on writing.
    logger.SetLogger(global.is_debug_enabled ? &engine_logger : nullptr);
  };
  // The callback holds references to both loggers, so the subscription goes to an owner that can
  // end it before they do.
  config.GetConfig<GlobalConfiguration>("/").Subscribe(enable_logging).AddTo(owner);
}

std::filesystem::path NetworkTrafficFile(const Folders& folders) {
  return folders.logs / "delta-updates-log.txt";
}

}  // namespace

void InstallFoundation(Installation& game) {
  game.Components<AudioTrigger, LoadingScreenViewModel, LocalisedText, LocalizeParams, MixerAudioService>();
  game.Components<SceneInitManager, StateAnimation, ViewModelBinding>();

  // One bundle for the whole game, in which FollowDebugFlag leaves its subscription.
  game.Single<Subscriptions>();
  game.Single<EngineLogger>();
  // One object under two types: writers ask for IGameLogger, while FollowDebugFlag needs
  // SwitchableLogger to change the target.
  game.Single(&CreateLogger).As<IGameLogger, SwitchableLogger>();
  // Before anything else is made, so that every provider is whole by the time it is asked for its layer.
  game.Single(&LoadBaseConfig, &ConfigLayers::Follow).Eager();
  game.Single(&CreateConfigService).As<IConfigService>();
  game.AtStart(&FollowDebugFlag);

  game.Single<JSONService>().As<IJSONService>();
  game.PerRequest<LocalFileFileIoHandler>().As<IFileIo>();
  // The id has to match the name in the Need of DebugTrafficSerialiser, since the type alone is a
  // plain path and says nothing of its purpose.
  game.Single(&NetworkTrafficFile).WithId("networkTrafficFile");
  // This binds the receiver that drops each message, so it opens no traffic file.
  game.Single<DummyTrafficSerialiser>().As<IDebugTrafficSerialiser>();

  game.PerRequest<HttpRequest>().As<IHttpRequest>();
  game.Single<HttpRequestFactory>();
  game.Single<LoadingCounter>().As<ILoadingCounter>();

  game.Single<ServiceRoutineRunner>().As<IRoutineRunner>();
  game.Single<LocalisationHelper>().As<ILocalisationHelper>();
  game.Single(FromFile<LocalisationOptions>("tables/languages"));
  game.Single(FromTemplate<MixerAudioService>("services/MixerAudioService")).As<IAudioService>();
  game.Single(FromTemplate<EntryLine>("widgets/entryLine")).As<ITextEntry>();

  game.Single<AssetLoader>().As<IAssetLoader>();
  game.Single<SceneLoader>().As<ISceneLoader>();
  game.Single(FromFile<SceneLoadingOptions>("tables/sceneLoading"));
  // A member function serves as the factory here, so each request for this id gets its model from
  // the scene loader.
  game.PerRequest(&ISceneLoader::CreateLoadingScreenModel).WithId("LoadingScreen");
  // Goes through the interface, so another loader bound to ISceneLoader would be configured in the
  // same way.
  game.AtStart([](ISceneLoader& loader, const SceneLoadingOptions& options, IConfigService& config) {
    loader.Configure(options, config);
  });
}

}  // namespace OrvikGames::Tamsic
