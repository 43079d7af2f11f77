#include "frontend/social/polling_manager.h"

#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/constants.h"
#include "frontend/clans/chat/i_clan_chat_service.h"
#include "frontend/social/inbox/i_notifications_service.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_player_changes_service.h"
#include "platform/i_rewarded_ad_service.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration least_pause = 30s;

}  // namespace

// The player leaves the game for a video, and returns to a reward. That may take just some seconds.
void PollingManager::OnInitialise() {
  (rewarded_ads_->AdRewardFetched() | Filter(std::logical_not()))
      .Subscribe([this] { SetRefreshRequired(); })
      .AddTo(Lifetime());
  player_changes_->ChangesMissed().Subscribe([this] { RefreshSoon(); }).AddTo(Lifetime());
}

// A backend that cannot keep up its feed must not be asked for everything each time.
void PollingManager::RefreshSoon() {
  const Duration wait = next_refresh_due_ - clock_->Source().Elapsed();
  SetRefreshRequired();
  next_refresh_.SubscribeTo(Timer(std::max(wait, Duration::zero())), [this] { RefreshIfRequired(); });
}

void PollingManager::RefreshIfRequired() {
  if (polling_refresh_required_ && can_refresh_polling_) RefreshPolling();
}

void PollingManager::StartPolling() {
  can_refresh_polling_ = true;
  polling_refresh_required_ ? RefreshPolling() : player_changes_->StartPolling();
}

void PollingManager::StopPolling() {
  can_refresh_polling_ = false;
  CancelRefresh();
  SetRefreshRequired();
  player_changes_->StopPolling();
}

void PollingManager::RefreshPolling() {
  if (std::exchange(refreshing_, true)) return;
  polling_refresh_required_ = false;
  next_refresh_due_ = clock_->Source().Elapsed() + least_pause;
  player_changes_->StopPolling();

  // The profile is tried for until it comes. Then the others have a chance, too, who ask only once.
  const auto fetch_others = [this](Unit) {
    return WhenAll({clan_inbox_->CheckPermissionsAndRefreshNotifications(),
                    player_inbox_->CheckPermissionsAndRefreshNotifications(),
                    clan_chat_->FetchMessages(/*skip_queue=*/true, /*refresh_existing=*/true)});
  };
  const auto fetch_all = [=, this](Unit) { return repository_->RefreshPlayerProfile() | FlatMap(fetch_others); };
  // If a part of it has failed, the feed goes on all the same, and all is fetched again at the next return.
  const auto resume = [this](bool has_failed) {
    refreshing_ = false;
    polling_refresh_required_ = has_failed;
    player_changes_->StartPolling();
  };
  refresh_.SubscribeTo(
      player_changes_->PrecacheLatestOffset() | FlatMap(fetch_all), [=] { resume(false); },
      [=](const std::exception_ptr&) { resume(true); });
}

void PollingManager::OnPause(bool paused) {
  const Instant now = clock_->Now();
  if (paused) {
    last_application_pause_time_ = now;
    return CancelRefresh();
  }
  const Instant left_at = std::exchange(last_application_pause_time_, std::nullopt).value_or(now);
  if (now - left_at > ClanConstants::polling_restart_time_limit) SetRefreshRequired();
  RefreshIfRequired();
}

void PollingManager::CancelRefresh() {
  refresh_.Clear();
  if (std::exchange(refreshing_, false)) SetRefreshRequired();
}

}  // namespace OrvikGames::Tamsic
