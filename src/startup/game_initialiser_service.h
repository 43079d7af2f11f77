#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/reactive/subject.h"
#include "engine/routines/routine.h"
#include "foundation/types/init_flags.h"
#include "startup/i_game_initialiser.h"

#include "player_login.h"

namespace OrvikGames::Tamsic {

class IAccountService;
class IAssetDownloadService;
class IBattleReconnectService;
class IBundleLoaderService;
class IConsentService;
class IDevice;
class ILocalisationHelper;
class ILocalNotificationsService;
class IPlatformLoginService;
class IPlayerChangesService;
class IPlayerProfileCache;
class IRemoteConfigService;
class IRoutineRunner;
class Scenes;

// The start is a graph of steps, each a stream that yields once. All that do not wait for each other run side by side.
class GameInitialiserService final : public IGameInitialiser, public IDisposable {
 public:
  void Initialise(Container& container, IApiProvider& provider, ITamsicApi& api, IErrorService& errors,
                  IRemoteConfigService& remote_config, GameStateRepository& repository, IGameLogger& logger,
                  IGameConfig& game_config, IConfigService& config, IConsentService& consent,
                  IRoutineRunner& routine_runner, IBundleLoaderService& bundle_loader,
                  ILocalisationHelper& localisation, IAssetDownloadService& asset_download,
                  IPlayerProfileCache& profile_cache, IPlatformLoginService* platform_login, IAccountService& accounts,
                  ILocalNotificationsService& local_notifications, IPlayerChangesService& player_changes,
                  IBattleReconnectService& battle_reconnect, Scenes& scenes, const IDevice& device);

  Observable<GameInitialisationState> InitialisationContext() const override { return initialisation_context_; }
  Observable<Unit> InitialiseGame(bool block_all) override;

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  using Step = Observable<Unit>;
  // Does the work of a step, or begins it.
  using Work = Step (GameInitialiserService::*)();

  // --- The edges of the graph

  // Does the work for each subscriber, once the other step has yielded.
  Step After(const Step& awaited, Work work);
  // Runs a step once for all who wait for it. Only after a failure does the next one who asks run it anew.
  Step Once(const Step& step);

  // --- Its steps

  Step InitialiseCluster();
  Step LoadPlayerProfile();
  Step InitialiseAccountRetrieval();
  Step InitialisePlayerLogin();
  Step InitialiseOffset();
  Step InitialiseGameConfig();
  Step InitialiseATTFlow();
  Step InitialiseConsentFlow();

  Step InitialiseCardData();
  Step InitialiseStoreData();
  Step InitialiseCardShopData();
  Step InitialiseLiveEventsData();
  Step InitialiseLeaderboardData();
  Step InitialiseCustomisations();
  Step InitialiseNotificationService();
  Step InitialiseAdConfig();
  Step InitialiseFriendlyPvpConfig();
  Step InitialiseTrainingCagesData();

  Step InitialiseAssetDownload();
  Step AnnounceLogin();
  Step InitialisePlayerProfile();
  Step InitialiseServerInfo();
  Step InitialiseSettings();
  Step InitialiseBattleReconnect();
  Step InitialiseDeviceConfigs();

  // --- What they are made of

  // Logs, and hands the answer to the repository. A developer can hold that back by the stage.
  template <class Answer, class Setter>
  Step Fetch(std::string_view before, const Observable<Answer>& call, std::string_view after, Setter set,
             std::optional<InitFlags> stage = {});
  Step LogAfter(const Step& step, std::string_view line);
  Step DebugDelay(InitFlags stage) const;
  void ProgressStep(std::string step_string_id);

  IApiProvider* provider_ = nullptr;
  ITamsicApi* api_ = nullptr;
  IErrorService* errors_ = nullptr;
  IRemoteConfigService* remote_config_ = nullptr;
  GameStateRepository* repository_ = nullptr;
  IGameLogger* logger_ = nullptr;
  IGameConfig* game_config_ = nullptr;
  IConfigService* config_ = nullptr;
  IConsentService* consent_ = nullptr;
  IRoutineRunner* routine_runner_ = nullptr;
  IBundleLoaderService* bundle_loader_ = nullptr;
  ILocalisationHelper* localisation_ = nullptr;
  IAssetDownloadService* asset_download_ = nullptr;
  IPlayerProfileCache* profile_cache_ = nullptr;
  IPlatformLoginService* platform_login_ = nullptr;
  IAccountService* accounts_ = nullptr;
  ILocalNotificationsService* local_notifications_ = nullptr;
  IPlayerChangesService* player_changes_ = nullptr;
  IBattleReconnectService* battle_reconnect_ = nullptr;
  Scenes* scenes_ = nullptr;
  const IDevice* device_ = nullptr;

  PlayerLogin login_;
  Subject<GameInitialisationState> initialisation_context_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
