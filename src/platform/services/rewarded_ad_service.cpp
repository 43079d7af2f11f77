/*
 * Leads a rewarded video from the request to the fetched reward, and keeps the backend's
 * placements up to date. PlayRewardedVideo opens a wait, and the network's events arrive in
 * OnVideoEvent. HandleRewardFetched ends the wait with a reward, StopWaiting without one, and both
 * then fetch the placements anew. Their answer goes to the repository, from where
 * AwaitNextPlacement sets a timer for the next refresh.
 */
#include "rewarded_ad_service.h"

#include <algorithm>

#include "api/i_tamsic_api.h"
#include "api/records/backend_settings.h"
#include "api/records/player_profile.h"
#include "api/send_report.h"
#include "engine/device/lifecycle.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/request_operators.h"
#include "game/state/game_state_repository.h"
#include "platform/i_attribution_event_handler.h"
#include "platform/i_consent_service.h"
#include "platform/i_metrics_service.h"
#include "platform/i_rewarded_video_network.h"

namespace OrvikGames::Tamsic {

// Skip(1) drops the rank with which the profile first arrives, so only a change of rank asks the
// backend again.
void RewardedAdService::OnInitialise() {
  network_->Events().Subscribe([this](const RewardedVideoEvent& event) { OnVideoEvent(event); }).AddTo(subscriptions_);
  repository_->AdConfig().Subscribe([this](const auto& config) { AwaitNextPlacement(*config); }).AddTo(subscriptions_);
  // A new one may open the shop, and with it the first placements.
  (repository_->PlayerProfile() | Map(&PlayerProfile::rank) | Distinct() | Skip(1))
      .Subscribe([this] { RefreshNow(); })
      .AddTo(subscriptions_);
  TellNetwork();
}

void RewardedAdService::TellNetwork() {
  const auto pass_on_consent = [this](bool is_given) {
    logger_->InfoFormat("RewardedAdService: The player's consent is {0}.", is_given);
    network_->SetConsent(is_given);
  };
  (consent_->GdprConsent() | Distinct()).Subscribe(pass_on_consent).AddTo(subscriptions_);
  const auto pass_on_pause = [this](bool is_paused) {
    logger_->InfoFormat("RewardedAdService: The game's pause is {0}.", is_paused);
    // Consent is passed on even before Init, but a pause only once the network has been started.
    if (initialised_) network_->SetPaused(is_paused);
  };
  lifecycle_->OnPaused(pass_on_pause).AddTo(subscriptions_);
}

// Also for the next account.
void RewardedAdService::Init(const std::string& app_id, const std::string& user_id, const std::string& platform_user_id,
                             bool debug) {
  network_->Start(app_id, user_id, platform_user_id);
  if (debug) network_->ValidateIntegration();
  initialised_ = true;
  logger_->Info("RewardedAdService::Init Rewarded ads are ready.");
  // The network tells only of new ones, and may have had this one since the last player.
  if (network_->HasVideo()) ad_availability_.OnNext(true);
}

bool RewardedAdService::IsRewardedVideoAvailableForPlacement(const std::string& placement_id) const {
  // The order matters: before Init the network is not asked at all.
  const bool is_available = initialised_ && network_->HasVideo() && !network_->IsCapped(placement_id);
  logger_->InfoFormat("RewardedAdService: A video for {0} is available: {1}", placement_id, is_available);
  return is_available;
}

// The reward may come before the network has told that the video was watched, so the wait for it begins here.
void RewardedAdService::PlayRewardedVideo(const std::string& placement_id) {
  if (ad_playing_.Value()) return;
  logger_->InfoFormat("RewardedAdService::PlayRewardedVideo {0}", placement_id);
  // All of this is set before ShowVideo, because an event may come while that call still runs.
  // ReportView reads the placement, and LoadFailed asks whether a reward is awaited.
  last_requested_placement_id_ = placement_id;
  metrics_->StartTimer(Metric::AdReward);
  ad_reward_fetched_.OnNext(false);
  network_->ShowVideo(placement_id);
}

void RewardedAdService::OnVideoEvent(const RewardedVideoEvent& event) {
  switch (event.kind) {
    case RewardedVideoEvent::Available:
      return ad_availability_.OnNext(true);
    case RewardedVideoEvent::Opened:
      // Else the reward of an earlier video would count for this one when it closes.
      was_rewarded_ = false;
      ad_playing_.OnNext(true);
      return ReportView("played");
    case RewardedVideoEvent::Rewarded:
      return OnRewarded(event);
    case RewardedVideoEvent::LoadFailed:
      if (!HasRewardFetched()) StopWaiting();  // Else it was to be the next one.
      return;
    case RewardedVideoEvent::Closed:
      ad_playing_.OnNext(false);
      ReportView("finished");
      // After a reward the wait goes on until HandleRewardFetched. A video left early brings none,
      // and would keep AdRewardFetched at false.
      if (!was_rewarded_) StopWaiting();
  }
}

void RewardedAdService::OnRewarded(const RewardedVideoEvent& event) {
  was_rewarded_ = true;
  // A failed report of revenue must not keep the reward from those who listen to ad_rewarded_.
  try {
    if (event.revenue) attribution_->TrackAdRevenue(*event.revenue, "USD");
  } catch (const std::exception& error) {
    logger_->WarningFormat("RewardedAdService: The revenue was not reported: {0}", error.what());
  }
  ad_rewarded_.OnNext(event.placement);
}

void RewardedAdService::ReportView(const char* action) {
  SendReport(*api_, "ad_view", {{"ad_placement", last_requested_placement_id_}, {"action", action}})
      .AddTo(subscriptions_);
}

// The placement may not be what it seemed.
void RewardedAdService::StopWaiting() {
  // Cancelled, not stopped, so that no duration is sent for a reward that never came.
  metrics_->CancelTimer(Metric::AdReward);
  ad_reward_fetched_.OnNext(true);
  RefreshNow();
}

// To be called once the reward has arrived. If the wait has ended before, the timer is gone and no
// duration is reported.
void RewardedAdService::HandleRewardFetched() {
  metrics_->StopTimer(Metric::AdReward);
  ad_reward_fetched_.OnNext(true);
  RefreshNow();
}

// Callers only learn that it is done; the placements themselves are read from the repository.
// Errors reach the caller, whereas RefreshNow retries.
Observable<Unit> RewardedAdService::RefreshAdConfig() {
  return api_->GetAdConfig() | Map([this](const auto& config) {
           repository_->SetAdConfig(config);
           return Unit();
         });
}

// A placement that has been waited for is open again, which the next answer tells.
void RewardedAdService::AwaitNextPlacement(const AdConfigResponse& config) {
  // Finds the shortest wait that still lies ahead. With placements due in -5, 30 and 90 seconds,
  // the first is skipped and the timer is set to 30. If none lies ahead, there is no timer.
  const Instant now = clock_->Now();
  std::optional<Duration> wait;
  for (const AdPlacement& placement : config.placements) {
    const Duration left = placement.next_available_time - now;
    if (left > 0s) wait = std::min(wait.value_or(left), left);
  }
  // Cleared in either case, as the old timer belongs to the former placements.
  next_refresh_.Clear();
  if (wait) next_refresh_.SubscribeTo(Timer(*wait), [this] { RefreshNow(); });
}

void RewardedAdService::RefreshNow() {
  refresh_.SubscribeTo(RefreshAdConfig() | RetryQuietly());
}

}  // namespace OrvikGames::Tamsic
