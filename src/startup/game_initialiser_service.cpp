/*
 * Builds the start of the game as a graph of one-shot streams and returns one stream that yields
 * when the part the player must wait for is through. Settings load first, then the cluster is
 * chosen, then come account, login and whatever needs a logged-in player, while steps with no edge
 * between them overlap. Fetched answers go into the repository, and progress goes out through a
 * subject that the splash can follow. Steps with several waiters are shared through Once, and the
 * service holds their subscriptions until Dispose.
 */
#include "game_initialiser_service.h"

#include "api/clusters_config.h"
#include "api/i_customisation_api.h"
#include "api/i_live_events_api.h"
#include "api/i_store_api.h"
#include "api/i_tamsic_api.h"
#include "api/i_training_cages_api.h"
#include "api/records/player_profile.h"
#include "assets/i_asset_download_service.h"
#include "battle/reconnect/i_battle_reconnect_service.h"
#include "engine/container/container.h"
#include "engine/device/device.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scenes.h"
#include "engine/text/errors.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_exception.h"
#include "foundation/requests/request_operators.h"
#include "foundation/texts/i_localisation_helper.h"
#include "foundation/types/constants.h"
#include "frontend/accounts/i_account_service.h"
#include "frontend/reminders/i_local_notifications_service.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_player_changes_service.h"
#include "game/state/i_player_profile_cache.h"
#include "game/state/i_remote_config_service.h"
#include "game/state/init_operators.h"
#include "platform/i_bundle_loader_service.h"
#include "platform/i_consent_service.h"
#include "platform/i_platform_login_service.h"

namespace OrvikGames::Tamsic {
namespace {

using Self = GameInitialiserService;
using Repository = GameStateRepository;

constexpr int context_log_size = 10;

// For steps whose work is over when they return, so that others can still be chained behind them.
Observable<Unit> Done() {
  return Return(Unit());
}

}  // namespace

// Wiring the graph runs no step, since work starts only when somebody subscribes. With block_all
// the returned stream covers everything and any failure reaches the caller; without it, background
// steps are subscribed here and retried out of the player's sight.
Observable<Unit> GameInitialiserService::InitialiseGame(bool block_all) {
  // Deferred, so that a run after a failure calls Load again instead of hearing the old answer.
  const Step settings = Once(Defer([this] { return game_config_->Load(); }));
  const Step cluster = Once(After(settings, &Self::InitialiseCluster));
  const Step cached_profile = Once(After(cluster, &Self::LoadPlayerProfile));
  const Step account = Once(After(cluster, &Self::InitialiseAccountRetrieval));
  // The retry sits inside Once, so all who wait for the login share one round of reporting and
  // retrying. A retry asks for the account step again, which does not run a second time if it had
  // already succeeded.
  const Step login = Once(After(account, &Self::InitialisePlayerLogin) | UseErrorService(*errors_, AfterError::Retry));
  const Step offset = Once(After(login, &Self::InitialiseOffset));
  const Step remote_config = Once(After(login, &Self::InitialiseGameConfig));
  const Step tracking = Once(After(remote_config, &Self::InitialiseATTFlow));
  // Login, remote configuration, tracking and consent form one chain, so whoever waits for consent
  // has waited for the login too.
  const Step consent = Once(After(tracking, &Self::InitialiseConsentFlow));
  // The player waits for these too, so they must not be dropped each time that something else fails.
  const Step language = Once(After(settings, &Self::InitialiseSettings));
  // Needs both edges: the cluster decides where the call goes, and the language must be set before
  // the cards are asked for.
  const Step cards = Once(After(WhenAll({cluster, language}), &Self::InitialiseCardData));
  // Not shared through Once, so each subscriber announces the login again. The blocking set is its
  // one subscriber.
  const Step announced = After(cached_profile, &Self::AnnounceLogin);

  // Whatever stays away, the player can use the rest of the game.
  const auto in_background = [=, this](const Step& awaited, Work work) {
    // Each retry subscribes to the awaited step as well. If that one had failed, Once runs it
    // anew; if it had succeeded, only the work itself is repeated.
    const Step step = After(awaited, work);
    return block_all ? step : step | RetryQuietly();
  };
  const Step background = WhenAll({
      in_background(account, &Self::InitialiseRestorationToken),
      in_background(cluster, &Self::InitialiseServerInfo),
      in_background(cluster, &Self::InitialiseDeviceConfigs),
      in_background(login, &Self::InitialiseStoreData),
      in_background(login, &Self::InitialiseCardShopData),
      in_background(login, &Self::InitialiseLiveEventsData),
      in_background(login, &Self::InitialiseLeaderboardData),
      in_background(login, &Self::InitialiseCustomisations),
      in_background(login, &Self::InitialiseNotificationService),
      in_background(consent, &Self::InitialiseAdConfig),
      in_background(login, &Self::InitialiseFriendlyPvpConfig),
      in_background(login, &Self::InitialiseTrainingCagesData),
  });
  // The profile fetch names only the announcement and consent, but consent comes after login, so
  // the player is known by then. Shortening the chain to consent would need a direct edge from
  // login here.
  const Step blocking_set = WhenAll({
      consent,
      After(cluster, &Self::InitialiseAssetDownload),
      After(WhenAll({announced, consent}), &Self::InitialisePlayerProfile),
      language,
      After(settings, &Self::InitialiseBattleReconnect),
  });
  const auto note_end = [this](const Step& set) { return LogAfter(set, "Init::Non blocking completed."); };
  // The last progress step follows the blocking set alone, so the cards may still be on their way
  // when it is sent.
  const Step blocking =
      LogAfter(blocking_set, "Init::Blocking completed.") | Do([this] { ProgressStep("SPLASH_DONE"); });

  ProgressStep("SPLASH_INITIAL");
  // Runs beside the graph: neither set waits for these bundles.
  routine_runner_->StartRoutine(bundle_loader_->InitialiseBundles({"additional", "additionalscenes"}));
  // Their failures are heard by the sets.
  for (const Step& step : {cached_profile, login, offset, consent}) {
    // Gets these steps going before the caller subscribes, and Once lets the sets join the same
    // runs. The offset has no other subscriber, so taking it off this list would keep it from
    // running.
    step.Subscribe([] {}, [](const std::exception_ptr&) {}).AddTo(subscriptions_);
  }
  if (platform_login_) platform_login_->Initialise();
  errors_->Initialise(context_log_size);

  // Here the cards go without the error service, so their failure ends the returned stream like
  // that of any other step.
  if (block_all) return WhenAll({note_end(WhenAll({cards, background})), blocking});
  const Step awaited = cards | UseErrorService(*errors_, AfterError::Retry);
  // Subscribed here because the returned stream does not contain this set; without it the
  // background steps would never start.
  note_end(WhenAll({awaited, background})).Subscribe().AddTo(subscriptions_);
  // Without the cards the tutorial has no say in the configuration, and a new player would be taken for an old one.
  return LogAfter(WhenAll({blocking, repository_->WhenInitComplete(InitFlags::CardDatabase)}), "Init::Blocking done.");
}

// The work is called only when the awaited step yields. If that fails, the work is skipped and the
// error goes on to the subscriber.
Observable<Unit> GameInitialiserService::After(const Step& awaited, Work work) {
  return awaited | FlatMap([this, work](Unit) { return (this->*work)(); });
}

// Shares one run through two values that all copies of the step hold: the current run, and whether
// the next subscriber must begin a new one. Say A, B and C ask in turn: A starts the run, B joins
// it, and C, coming after its end, still gets the kept result. If the run fails, the next to ask
// starts another. PublishLast hands on its value only at completion, so a shared step must
// complete; endless sources therefore need First.
Observable<Unit> GameInitialiserService::Once(const Step& step) {
  const auto run = std::make_shared<Step>();
  const auto is_due = std::make_shared<bool>(true);
  const auto forget = [is_due](const std::exception_ptr& error) {
    *is_due = true;
    // The flag is raised before the error travels on to the waiters, so one that retries at once
    // gets a new run and not the same failure again.
    return Fail<Unit>(error);
  };
  return Defer([=, this] {
    // Reads and lowers the flag in one go, so that a subscriber arriving during the run joins it.
    if (!std::exchange(*is_due, false)) return *run;
    const Connectable<Unit> next = step | Catch(forget) | PublishLast();
    *run = next;
    // The run is already stored at this point, so whoever subscribes while the step is working
    // finds it. The connection belongs to the service and not to the first subscriber.
    return next | Connect(subscriptions_);
  });
}

// --- What others wait for

Observable<Unit> GameInitialiserService::InitialiseCluster() {
  const auto choose = [this](const ClustersConfig& clusters) {
    logger_->Info("Init::Setting cluster.");
    clusters.Choose(game_config_->Current().target_cluster, *provider_);
  };
  // First takes the configuration as it stands now and completes the step; later changes do not
  // move a running game to another cluster.
  return LogAfter(ClustersConfig::FromConfigService(*config_) | First() | Do(choose) | ToUnit(), "Init::Cluster set.");
}

// No profile is kept on the device.
Observable<Unit> GameInitialiserService::LoadPlayerProfile() {
  // Only a developer's delay can make this step take time. It stays in the graph to give the login
  // announcement its place.
  logger_->Info("Init::Loading player profile.");
  ProgressStep("SPLASH_LOADING_PROFILE");
  return DebugDelay(InitFlags::CachedProfile);
}

// With a stored profile there is nothing to retrieve and the step yields at once. Otherwise it
// holds back the login until the retrieval is done and its scene, if one was shown, has been
// unloaded.
Observable<Unit> GameInitialiserService::InitialiseAccountRetrieval() {
  logger_->Info("Init::Account retrieval");
  if (!game_config_->Current().profiles.empty()) return LogAfter(Done(), "Init::Already have an account");

  const Ref<Scene> scene = accounts_->ShowAccountRetrieval();
  accounts_->AttemptAutoLogin();
  const auto unload = [this, scene](Unit) { return scene ? scenes_->Unload(scene->Name()) : Done(); };
  return LogAfter(accounts_->AccountRetrievalDone() | First() | FlatMap(unload), "Init::Account retrieval finished.");
}

Observable<Unit> GameInitialiserService::InitialisePlayerLogin() {
  logger_->Info("Init::Performing login.");
  // The delay comes before the login, so a developer can hold back the call itself.
  return DebugDelay(InitFlags::Login) | FlatMap([this](Unit) { return login_.PerformLogin(); });
}

Observable<Unit> GameInitialiserService::InitialiseOffset() {
  logger_->Info("Init::Precaching player changes latest offset.");
  const auto precache = [this](Unit) { return player_changes_->PrecacheLatestOffset(); };
  // The flag is set only after the offset is cached, so whoever waits for the flag finds it there.
  return LogAfter(DebugDelay(InitFlags::Offset) | FlatMap(precache), "Init::Player changes latest offset cached.") |
         Do([this] { repository_->SetInitFlags(InitFlags::Offset); });
}

Observable<Unit> GameInitialiserService::InitialiseGameConfig() {
  logger_->Info("Init::Fetching remote config.");
  return remote_config_->UpdateRemoteConfig() | WithDebugInitDelay(*game_config_, InitFlags::GameConfig);
}

// This platform asks for no leave to track.
Observable<Unit> GameInitialiserService::InitialiseATTFlow() {
  logger_->Info("Init::ATT Flow");
  return LogAfter(Done(), "Init:: ATT Flow completed/disabled");
}

Observable<Unit> GameInitialiserService::InitialiseConsentFlow() {
  logger_->Info("Init::Consent flow");
  // First completes the step at the first answer, which the sharing through Once relies on.
  return LogAfter(consent_->Initialise() | First(), "Init::Consent flow done.");
}

// --- What arrives in the background

Observable<Unit> GameInitialiserService::InitialiseRestorationToken() {
  return login_.EnsureRestorationToken();
}

Observable<Unit> GameInitialiserService::InitialiseServerInfo() {
  return Fetch("Init::Updating server info.", api_->GetServerInfoStream(), "Init::Server info updated.",
               &Repository::SetServerInfo);
}

Observable<Unit> GameInitialiserService::InitialiseDeviceConfigs() {
  return Fetch("Init::Fetching Device Configs.", api_->GetDeviceConfigs(), "Init::Setting device configs",
               &Repository::SetDeviceConfigs);
}

Observable<Unit> GameInitialiserService::InitialiseCardData() {
  return Fetch("Init::Fetching card data.", api_->GetCardDatabase(false), "Init::Setting card data.",
               &Repository::SetCardData, InitFlags::CardDatabase);
}

Observable<Unit> GameInitialiserService::InitialiseStoreData() {
  return Fetch("Init::Fetching store data.", api_->Store().GetItems(StoreName::current), "Init::Setting store data.",
               &Repository::SetStoreItems, InitFlags::Store);
}

// Uses the same stage as the store items, so one debug delay setting covers both.
Observable<Unit> GameInitialiserService::InitialiseCardShopData() {
  return Fetch("Init::Fetching card shop data.", api_->Store().GetCardShopItems(), "Init::Setting card shop data.",
               &Repository::SetCardShopItems, InitFlags::Store);
}

Observable<Unit> GameInitialiserService::InitialiseLiveEventsData() {
  // Fetch passes a setter just the repository and the answer, so the extra argument is bound here.
  const auto set = [](Repository& repository, const LiveEventsResponse& events) {
    repository.SetLiveEvents(events, /*future=*/false);
  };
  return Fetch("Init::Fetching live events data.", api_->LiveEvents().GetEvents(), "Init::Setting live events data.",
               set, InitFlags::LiveEvents);
}

Observable<Unit> GameInitialiserService::InitialiseLeaderboardData() {
  return Fetch("Init::Fetching leaderboards data.", api_->LiveEvents().GetLeaderboards(),
               "Init::Setting leaderboards data.", &Repository::SetLiveEventLeaderboards, InitFlags::Leaderboards);
}

Observable<Unit> GameInitialiserService::InitialiseCustomisations() {
  return Fetch("Init::Fetching customisation data.", api_->Customisation().GetCustomisation(),
               "Init::Setting customisation data.", &Repository::SetCustomisations, InitFlags::Customisations);
}

// Initialises synchronously and yields at once; being in the graph only makes it wait for the
// login.
Observable<Unit> GameInitialiserService::InitialiseNotificationService() {
  local_notifications_->Initialise();
  return Done();
}

Observable<Unit> GameInitialiserService::InitialiseAdConfig() {
  return Fetch("Init::Fetching ad config.", api_->GetAdConfig(), "Init::Setting ad config", &Repository::SetAdConfig);
}

Observable<Unit> GameInitialiserService::InitialiseFriendlyPvpConfig() {
  return Fetch("Init::Fetching Friendly PvP Config.", api_->GetFriendlyPvpConfig(), "Init::Setting friendly PvP config",
               &Repository::SetFriendlyPvpConfig);
}

Observable<Unit> GameInitialiserService::InitialiseTrainingCagesData() {
  return Fetch("Init::Fetching training cages data.", api_->TrainingCages().GetTrainingCages(),
               "Init::Setting training cages data.", &Repository::SetTrainingCages, InitFlags::LiveEvents);
}

// --- What the player waits for

Observable<Unit> GameInitialiserService::InitialiseAssetDownload() {
  logger_->Info("Init::Initialising asset download.");
  // Without a network every step fails at once, and the player is to read the same whichever is first.
  const auto tell_like_any_call = [](const std::exception_ptr& error) {
    const auto failure = ErrorAs<AssetRequestError>(error);
    if (!failure) std::rethrow_exception(error);
    // Being offline becomes "network_error", any other failed asset request "server_not_reached",
    // and the first error goes along as the cause. Errors of other types were rethrown unchanged
    // above.
    throw RequestException(failure->what(), failure->is_offline ? "network_error" : "server_not_reached", error);
  };
  return LogAfter(asset_download_->CheckForRequiredUpdates() | Catch(tell_like_any_call), "Init::Asset download done.");
}

Observable<Unit> GameInitialiserService::AnnounceLogin() {
  logger_->Info("Init::Local player profile not found so waiting for login...");
  // Follows the cached profile and precedes the profile update, which keeps the splash texts in
  // order: loading, login, updating.
  ProgressStep("SPLASH_PLAYER_LOGIN");
  return Done();
}

Observable<Unit> GameInitialiserService::InitialisePlayerProfile() {
  logger_->Info("Init::Now waiting for player profile fetch...");
  ProgressStep("SPLASH_UPDATING_DATA");
  const auto publish = [this](const Shared<PlayerProfile>& profile) {
    // Marked before it is handed out, as the repository receives this same shared object.
    profile->profile_type = ProfileType::InitialServer;
    repository_->SetPlayerProfile(profile);
    repository_->QueuePlayerProfile(profile);
    profile_cache_->InitialiseServices(*profile, /*refresh=*/false);
  };
  return profile_cache_->FetchPlayerProfile() | Do(publish) | ToUnit();
}

// A chosen language wins over that of the device: with none chosen and a device set to "de", "de"
// is asked for. The log also names the language the localisation ends up with, which may differ.
Observable<Unit> GameInitialiserService::InitialiseSettings() {
  logger_->Info("Init::Processing settings.");
  const PersistentGameConfig& settings = game_config_->Current();
  const bool is_chosen = !settings.selected_language.empty();
  const std::string language = is_chosen ? settings.selected_language : device_->Facts().language;
  localisation_->SetCurrentLanguage(language);
  logger_->InfoFormat("Initialising localisation. {0} is {1} => localisation system will be using {2}",
                      is_chosen ? "Language from config" : "System language", language,
                      localisation_->CurrentLanguage());

  // Pushes the stored choices into the repository's streams, through which the rest of the game
  // hears of them.
  repository_->MusicEnabled().OnNext(settings.music_enabled);
  repository_->SfxEnabled().OnNext(settings.sfx_enabled);
  repository_->DeviceConfigUserOverride().OnNext(settings.device_config_player_override);
  return LogAfter(Done(), "Init::Settings done.");
}

Observable<Unit> GameInitialiserService::InitialiseBattleReconnect() {
  logger_->Info("Init::Processing battle reconnect.");
  return LogAfter(battle_reconnect_->RefreshBattlesInProgress(), "Init::Battle reconnect done.");
}

// --- What steps are made of

template <class Answer, class Setter>
Observable<Unit> GameInitialiserService::Fetch(std::string_view before, const Observable<Answer>& call,
                                               std::string_view after, Setter set, std::optional<InitFlags> stage) {
  logger_->Info(before);
  // Runs when the answer arrives, long after Fetch may have returned. The log lines are held as
  // views, so pass literals or other text that outlives the stream. Invoke accepts both a member
  // function of the repository and a lambda that takes it as first argument.
  const auto keep = [=, this](const Answer& answer) {
    logger_->Info(after);
    std::invoke(set, *repository_, answer);
    return Unit();
  };
  // Without a stage the call is used as it is, and no debug setting can delay it.
  return (stage ? call | WithDebugInitDelay(*game_config_, *stage) : call) | Map(keep);
}

// Logs on success only, and once per subscriber. The line is held as a view and must outlive the
// stream.
Observable<Unit> GameInitialiserService::LogAfter(const Step& step, std::string_view line) {
  return step | Do([this, line] { logger_->Info(line); });
}

Observable<Unit> GameInitialiserService::DebugDelay(InitFlags stage) const {
  return Done() | WithDebugInitDelay(*game_config_, stage);
}

void GameInitialiserService::ProgressStep(std::string step_string_id) {
  // A subject does not replay, so subscribe to InitialisationContext before calling
  // InitialiseGame, which sends its first step before it returns.
  initialisation_context_.OnNext(GameInitialisationState::Progress(std::move(step_string_id)));
}

}  // namespace OrvikGames::Tamsic
