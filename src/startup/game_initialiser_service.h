#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/container/container.h"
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
class GameInitialiserService final : public IGameInitialiser, public IDisposable, public HasNeeds {
 public:
  Observable<GameInitialisationState> InitialisationContext() const override { return initialisation_context_; }
  Observable<Unit> InitialiseGame(bool block_all) override;

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override { container_->Inject(login_); }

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
  Step InitialiseRestorationToken();
  Step InitialiseServerInfo();
  Step InitialiseDeviceConfigs();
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
  Step InitialiseSettings();
  Step InitialiseBattleReconnect();

  // --- What they are made of

  // Logs, and hands the answer to the repository. A developer can hold that back by the stage.
  template <class Answer, class Setter>
  Step Fetch(std::string_view before, const Observable<Answer>& call, std::string_view after, Setter set,
             std::optional<InitFlags> stage = {});
  Step LogAfter(const Step& step, std::string_view line);
  Step DebugDelay(InitFlags stage) const;
  void ProgressStep(std::string step_string_id);

  Need<Container> container_{this};
  Need<IApiProvider> provider_{this};
  Need<ITamsicApi> api_{this};
  Need<IErrorService> errors_{this};
  Need<IRemoteConfigService> remote_config_{this};
  Need<GameStateRepository> repository_{this};
  Need<IGameLogger> logger_{this};
  Need<IGameConfig> game_config_{this};
  Need<IConfigService> config_{this};
  Need<IConsentService> consent_{this};
  Need<IRoutineRunner> routine_runner_{this};
  Need<IBundleLoaderService> bundle_loader_{this};
  Need<ILocalisationHelper> localisation_{this};
  Need<IAssetDownloadService> asset_download_{this};
  Need<IPlayerProfileCache> profile_cache_{this};
  OptionalNeed<IPlatformLoginService> platform_login_{this};
  Need<IAccountService> accounts_{this};
  Need<ILocalNotificationsService> local_notifications_{this};
  Need<IPlayerChangesService> player_changes_{this};
  Need<IBattleReconnectService> battle_reconnect_{this};
  Need<Scenes> scenes_{this};
  Need<const IDevice> device_{this};

  PlayerLogin login_;
  Subject<GameInitialisationState> initialisation_context_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
