#pragma once

#include "engine/container/need.h"
#include "engine/reactive/reactive.h"
#include "foundation/audio/i_rewarded_ad_service.h"
#include "frontend/accounts/i_account_service.h"
#include "game/settings/persistent_game_config.h"
#include "platform/i_bundle_loader_service.h"
#include "platform/i_consent_service.h"
#include "platform/i_device_config_service.h"
#include "platform/i_metrics_service.h"
#include "platform/i_platform_login_service.h"
#include "platform/i_rewarded_video_network.h"
#include "platform/i_zentar_sdk_service.h"

namespace OrvikGames::Tamsic {

class Clock;
class IApiProvider;
class IGameConfig;
class GameStateRepository;
class ITamsicApi;
class LocalCluster;
struct AdConfigResponse;
struct GameOptions;

// In place of the services that others call already, so that those are wired as they will stay. Each goes when the real
// one comes. A request yields one value and ends.
namespace StandIn {

// A standing stream holds a harmless value and stays open, since one that ended would hold up whoever combines it.
template <class T>
Observable<T> Standing(T value = {}) {
  return Never<T>() | StartWith(std::move(value));
}

// Asks nothing. A first launch finds one of the local server's players: on that within the client always, on one that
// runs on its own if the command line names who. Any other begins anew.
class AccountService final : public IAccountService, public HasNeeds {
 public:
  Ref<Scene> ShowAccountRetrieval() override { return {}; }
  void AttemptAutoLogin() override;
  Observable<Unit> AccountRetrievalDone() const override { return Return(Unit()); }
  bool AutomaticallyLink() const override { return false; }
  void LinkAccount() override {}
  void ShowAccountLogin() override {}
  Observable<Unit> DeleteSavedAccount() override { return Return(Unit()); }

 private:
  void OnInitialise() override;
  bool IsFirstLaunch() const;

  Need<IGameConfig> game_config_{this};
  Need<IApiProvider> api_{this};
  Need<LocalCluster> local_{this};
  Need<const GameOptions> options_{this};
  std::string player_;
  Subscription warning_;
};

class PlatformLoginService final : public IPlatformLoginService {
 public:
  void Initialise() override {}
  Observable<bool> LoggedIn() const override { return Standing(false); }
  bool AutoLogin() const override { return false; }
  void Login(bool) override {}
};

class ZentarSdkService final : public IZentarSdkService {
 public:
  Json::Object GetDefaultUserAttributes() override { return {}; }
  void UpdateDefaultUserAttributes() override {}
  void LoginWithPlatformUser(const std::string&) override {}
  void TrackTutorialCompleted() override {}
};

// Without what the real one will report to the backend and to the publisher.
class RewardedAdService final : public IRewardedAdService, public HasNeeds {
 public:
  void Init(const std::string& app_id, const std::string& user_id, const std::string& platform_user_id,
            bool debug) override;
  Observable<bool> AdAvailability() const override { return has_had_video_; }
  bool IsRewardedVideoAvailableForPlacement(const std::string& placement_id) const override;
  void PlayRewardedVideo(const std::string& placement_id) override;
  Observable<bool> AdPlaying() const override { return is_playing_; }
  Observable<RewardedPlacement> AdRewarded() const override { return rewarded_; }
  Observable<bool> AdRewardFetched() const override { return is_fetched_; }
  bool HasRewardFetched() const override { return is_fetched_.Value(); }
  void HandleRewardFetched() override;
  Observable<Unit> RefreshAdConfig() override;

 private:
  void OnInitialise() override;
  void OnVideoEvent(const RewardedVideoEvent& event);
  void AwaitNextPlacement(const AdConfigResponse& config);
  void RefreshNow();

  Need<IRewardedVideoNetwork> network_{this};
  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<const Clock> clock_{this};

  BehaviourSubject<bool> has_had_video_{false}, is_playing_{false}, is_fetched_{true};
  Subject<RewardedPlacement> rewarded_;
  bool was_rewarded_ = false;  // for the last video
  SubscriptionSlot next_refresh_, refresh_;
  Subscriptions subscriptions_;  // last member: ends first
};

class DeviceConfigService final : public IDeviceConfigService {
 public:
  Observable<std::optional<float>> DeviceScore() const override { return Standing<std::optional<float>>(); }
};

class ConsentService final : public IConsentService {
 public:
  Observable<Unit> Initialise() override { return Return(Unit()); }
  bool IsEnabled() const override { return false; }
  void ShowFirstLayer() override {}
};

class MetricsService final : public IMetricsService {
 public:
  void StartTimer(Metric) override {}
  void StopTimer(Metric) override {}
  void CancelTimer(Metric) override {}
};

class BundleLoaderService final : public IBundleLoaderService {
 public:
  Routine InitialiseBundles(std::vector<std::string>) override { return {}; }
};

}  // namespace StandIn
}  // namespace OrvikGames::Tamsic
