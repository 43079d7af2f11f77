/*
 * Keeps the list of pending notifications and hands it to the device only while the player is
 * away. left_at_ is the switch: set on losing focus, empty during play. Any change made while it
 * is set leads to TellDevice(), which clears the device's schedule and builds it anew from the
 * list. A notification shown during play is taken off the list and passed to the subscribers
 * instead.
 */
#include "game_notifications_provider.h"

#include <algorithm>
#include <utility>

#include "engine/device/local_notifications.h"
#include "engine/loop/clock.h"
#include "foundation/logging/i_game_logger.h"

#include "channel_ids.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char small_icon[] = "notification_icon_small";

}  // namespace

void GameNotificationsProvider::OnInitialise() {
  received_ = device_->OnShown([this](const LocalNotification& shown) { OnNotificationReceived(shown.id); });
}

void GameNotificationsProvider::OnApplicationFocus(bool has_focus) {
  logger_->InfoFormat("GameNotificationsProvider::OnApplicationFocus {0}", has_focus);
  // Must come first, since TellDevice() reads left_at_ to choose between scheduling and merely
  // cancelling.
  left_at_ = has_focus ? std::nullopt : std::optional(clock_->Now());
  DropPast();
  TellDevice();
  if (has_focus) device_->DismissAll();
}

void GameNotificationsProvider::SetAllowScheduling(bool allow) {
  allow_scheduling_ = allow;
  // Needed for a withdrawal too: TellDevice() cancels what is scheduled before it looks at the
  // flag.
  if (left_at_) TellDevice();
}

// Answers of the backend still arrive when the player has just left.
void GameNotificationsProvider::SendNotification(PendingNotification notification) {
  // Keeps at most one entry for each id, which is also the id on the device.
  std::erase_if(pending_, [&](const PendingNotification& pending) { return pending.id == notification.id; });
  pending_.push_back(std::move(notification));
  if (left_at_) TellDevice();
}

void GameNotificationsProvider::CancelNotification(LocalNotificationId id) {
  const auto cancelled = std::erase_if(pending_, [id](const PendingNotification& pending) { return pending.id == id; });
  if (cancelled > 0 && left_at_) TellDevice();
}

void GameNotificationsProvider::CancelAllNotifications() {
  device_->CancelAll();
  pending_.clear();
}

void GameNotificationsProvider::OnNotificationReceived(std::optional<int> id) {
  const auto found = std::ranges::find(
      pending_, id, [](const PendingNotification& pending) { return std::optional(static_cast<int>(pending.id)); });
  if (left_at_ || found == pending_.end()) return;
  // Moved out and erased before it is announced, so that subscribers find the list already without
  // it.
  const PendingNotification delivered = std::move(*found);
  pending_.erase(found);
  delivered_.OnNext(delivered);
}

// What counts from when the player leaves is never over.
void GameNotificationsProvider::DropPast() {
  const auto is_past = [now = clock_->Now()](const PendingNotification& pending) {
    return !pending.time_after_close_override && pending.delivery_time < now;
  };
  std::erase_if(pending_, is_past);
}

// The program's icon counts them as they come, unless one of them says by itself what it is to show.
void GameNotificationsProvider::TellDevice() {
  device_->CancelAll();
  if (!left_at_ || !allow_scheduling_) return;
  const bool are_counted = std::ranges::none_of(
      pending_, [](const PendingNotification& pending) { return pending.badge_number.has_value(); });
  // Badges must rise in order of delivery: entries for 18:00 and 09:00 are sorted to 09:00 with
  // badge 1 and 18:00 with badge 2. If any entry has its own number, the order stays and each
  // passes on what it has.
  if (are_counted) std::ranges::stable_sort(pending_, {}, [this](const auto& pending) { return MomentOf(pending); });
  int count = 0;
  for (const PendingNotification& pending : pending_) {
    Schedule(pending, are_counted ? std::optional(++count) : pending.badge_number);
  }
}

Instant GameNotificationsProvider::MomentOf(const PendingNotification& notification) const {
  const std::optional<Duration> after_close = notification.time_after_close_override;
  // Leaving at 20:00 with an override of two hours gives 22:00, whatever delivery_time says. It
  // needs left_at_, which TellDevice() has checked.
  return after_close ? *left_at_ + *after_close : notification.delivery_time;
}

void GameNotificationsProvider::Schedule(const PendingNotification& notification, std::optional<int> badge) {
  const Instant moment = MomentOf(notification);
  // An override can run out while the player is away: left at 20:00 with one hour, it is skipped
  // when the schedule is rebuilt at 21:30.
  if (moment < clock_->Now()) return;
  logger_->InfoFormat("GameNotificationsProvider::OnApplicationFocus Scheduling notification {0} for {1}",
                      notification.body, moment.ToLocalText());
  device_->Schedule({.id = static_cast<int>(notification.id),
                     .channel = ChannelIds::Of(notification.id),
                     .title = notification.title,
                     .text = notification.body,
                     .small_icon = small_icon,
                     .large_icon = {},
                     .time = moment,
                     .badge = badge});
}

}  // namespace OrvikGames::Tamsic
