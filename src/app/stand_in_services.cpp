/*
 * Signs a first launch in as a local player, and runs rewarded videos with the placements that
 * offer them. For the videos, events of the network drive the flags and the reward stream. The
 * placements form a loop: RefreshNow fetches the configuration, the repository publishes it, and
 * AwaitNextPlacement sets a timer for the next refresh.
 */
#include "stand_in_services.h"

#include "api/i_api_provider.h"
#include "api/i_tamsic_api.h"
#include "api/records/backend_settings.h"
#include "api/records/player_profile.h"
#include "app/game.h"
#include "engine/loop/clock.h"
#include "foundation/requests/request_operators.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"

#include "local_cluster.h"

namespace OrvikGames::Tamsic::StandIn {

void AccountService::OnInitialise() {
  // Without the option, the player is the one past the tutorial; AttemptAutoLogin still uses it on
  // the local server.
  player_ = options_->player.value_or(LocalPlayers::past_tutorial);
  if (!options_->player) return;
  // Waits for the configuration to load, since IsFirstLaunch reads the profiles from it.
  warning_ = game_config_->Loaded().Subscribe([this] {
    if (!IsFirstLaunch()) Log::Warning("--player does nothing in a data folder that was played in; see --data.");
  });
}

void AccountService::AttemptAutoLogin() {
  // Goes on only at a first launch, and then only if the backend is the local server or a player
  // was named.
  if (!IsFirstLaunch() || !(local_->IsAt(api_->APIRoot()) || options_->player)) return;
  // Any other backend would be told of accounts that it does not have.
  if (!LocalServer::CanBeAt(api_->APIRoot())) return Log::Warning("--player works only with local servers.");
  game_config_->Change().profiles = {{.authentication_token = LocalPlayers::TokenOf(player_)}};
}

// A stored profile or a restoration token is enough to make it a later launch.
bool AccountService::IsFirstLaunch() const {
  return game_config_->Current().profiles.empty() && game_config_->Current().restoration_token.empty();
}

void RewardedAdService::OnInitialise() {
  network_->Events().Subscribe([this](const RewardedVideoEvent& event) { OnVideoEvent(event); }).AddTo(subscriptions_);
  repository_->AdConfig().Subscribe([this](const auto& config) { AwaitNextPlacement(*config); }).AddTo(subscriptions_);
  // The first placements come with the shop.
  (repository_->PlayerProfile() | Map(&PlayerProfile::rank) | Distinct() | Skip(1))
      .Subscribe([this] { RefreshNow(); })
      .AddTo(subscriptions_);
}

void RewardedAdService::Init(const std::string& app_id, const std::string& user_id, const std::string& platform_user_id,
                             bool debug) {
  network_->Start(app_id, user_id, platform_user_id);
  if (debug) network_->ValidateIntegration();
}

bool RewardedAdService::IsRewardedVideoAvailableForPlacement(const std::string& placement_id) const {
  // Needs both a loaded video and a placement that has not reached its cap.
  return network_->HasVideo() && !network_->IsCapped(placement_id);
}

// The reward may come before the network has told that the video was watched.
void RewardedAdService::PlayRewardedVideo(const std::string& placement_id) {
  // A request during a video is dropped; is_playing_ turns true with the Opened event, not with
  // this call.
  if (is_playing_.Value()) return;
  is_fetched_.OnNext(false);
  network_->ShowVideo(placement_id);
}

void RewardedAdService::OnVideoEvent(const RewardedVideoEvent& event) {
  switch (event.kind) {
    case RewardedVideoEvent::Available:
      return has_had_video_.OnNext(true);
    case RewardedVideoEvent::Opened:
      // Forgets the reward of the video before, so that Closed judges this one alone.
      was_rewarded_ = false;
      return is_playing_.OnNext(true);
    case RewardedVideoEvent::Rewarded:
      was_rewarded_ = true;
      return rewarded_.OnNext(event.placement);
    case RewardedVideoEvent::LoadFailed:
      return HandleRewardFetched();
    case RewardedVideoEvent::Closed:
      is_playing_.OnNext(false);
      // There is nothing to wait for, and the placement may not be what it seemed.
      if (!was_rewarded_) HandleRewardFetched();
  }
}

// Marks the reward as fetched first and then asks for placements, whose availability may have
// changed.
void RewardedAdService::HandleRewardFetched() {
  is_fetched_.OnNext(true);
  RefreshNow();
}

// Storing happens inside Map, so it takes a subscriber to the result for the repository to be
// updated.
Observable<Unit> RewardedAdService::RefreshAdConfig() {
  return api_->GetAdConfig() | Map([this](const auto& config) {
           repository_->SetAdConfig(config);
           return Unit();
         });
}

// A placement that has been waited for is open again, which the next answer tells.
void RewardedAdService::AwaitNextPlacement(const AdConfigResponse& config) {
  const Instant now = clock_->Now();
  std::optional<Duration> wait;
  for (const AdPlacement& placement : config.placements) {
    const Duration left = placement.next_available_time - now;
    // Keeps the shortest wait that is still ahead. With 40 s, -10 s and 25 s left, the wait is 40
    // s, stays so, and ends as 25 s. If nothing is ahead, it stays empty.
    if (left > 0s) wait = std::min(wait.value_or(left), left);
  }
  // Cleared even when no new timer follows, or one from an older configuration would still fire.
  next_refresh_.Clear();
  if (wait) next_refresh_.Set(Timer(*wait).Subscribe([this] { RefreshNow(); }));
}

void RewardedAdService::RefreshNow() {
  refresh_.Set((RefreshAdConfig() | RetryQuietly()).Subscribe());
}

}  // namespace OrvikGames::Tamsic::StandIn
