/*
 * Offers rewarded videos to the game and tells through observables whether one is there, is
 * playing, has paid, and has had its reward fetched. Init comes first, and again for each account.
 * After that PlayRewardedVideo starts a video, and whoever receives the reward calls
 * HandleRewardFetched to end the wait.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/subject.h"
#include "platform/i_rewarded_ad_service.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class IAttributionEventHandler;
class IConsentService;
class IGameLogger;
class IMetricsService;
class IRewardedVideoNetwork;
class ITamsicApi;
class Lifecycle;
struct AdConfigResponse;
struct RewardedVideoEvent;

// Serves one video at a time: there is a single placement id, a single was_rewarded_ and a single
// AdReward timer.
class RewardedAdService final : public IRewardedAdService, public IDisposable, public HasNeeds {
 public:
  void Init(const std::string& app_id, const std::string& user_id, const std::string& platform_user_id,
            bool debug) override;
  Observable<bool> AdAvailability() const override { return ad_availability_; }
  bool IsRewardedVideoAvailableForPlacement(const std::string& placement_id) const override;
  void PlayRewardedVideo(const std::string& placement_id) override;
  Observable<bool> AdPlaying() const override { return ad_playing_; }
  Observable<RewardedPlacement> AdRewarded() const override { return ad_rewarded_; }
  Observable<bool> AdRewardFetched() const override { return ad_reward_fetched_; }
  bool HasRewardFetched() const override { return ad_reward_fetched_.Value(); }
  void HandleRewardFetched() override;
  Observable<Unit> RefreshAdConfig() override;

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;
  void TellNetwork();
  void OnVideoEvent(const RewardedVideoEvent& event);
  void OnRewarded(const RewardedVideoEvent& event);
  void ReportView(const char* action);
  // The last video does not seem to pay.
  void StopWaiting();
  void AwaitNextPlacement(const AdConfigResponse& config);
  void RefreshNow();

  Need<IRewardedVideoNetwork> network_{this};
  Need<IAttributionEventHandler> attribution_{this};
  Need<IConsentService> consent_{this};
  Need<IMetricsService> metrics_{this};
  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IGameLogger> logger_{this};
  Need<const Clock> clock_{this};
  Need<Lifecycle> lifecycle_{this};

  // Fetched starts as true, which means that no reward is awaited. Availability is only ever set
  // to true here, so IsRewardedVideoAvailableForPlacement is what tells the present state.
  BehaviourSubject<bool> ad_availability_{false}, ad_playing_{false}, ad_reward_fetched_{true};
  Subject<RewardedPlacement> ad_rewarded_;
  // Set by Init and never taken back, as the network stays started between accounts.
  bool initialised_ = false;
  bool was_rewarded_ = false;  // for the last video
  std::string last_requested_placement_id_;
  // The timer and the request have a slot each, so that clearing the timer leaves a running
  // request alone.
  SubscriptionSlot next_refresh_, refresh_;
  Subscriptions subscriptions_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
