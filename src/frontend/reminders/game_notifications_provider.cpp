#include "game_notifications_provider.h"

#include <utility>

#include "engine/device/local_notifications.h"
#include "engine/loop/clock.h"
#include "foundation/logging/i_game_logger.h"

#include "channel_ids.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char small_icon[] = "notification_icon_small";

}  // namespace

void GameNotificationsProvider::OnApplicationFocus(bool has_focus) {
  logger_->InfoFormat("GameNotificationsProvider::OnApplicationFocus {0}", has_focus);
  left_at_ = has_focus ? std::nullopt : std::optional(clock_->Now());
  DropPast();
  TellDevice();
  if (has_focus) device_->DismissAll();
}

void GameNotificationsProvider::SetAllowScheduling(bool allow) {
  allow_scheduling_ = allow;
  if (left_at_) TellDevice();
}

// Answers of the backend still arrive when the player has just left.
void GameNotificationsProvider::SendNotification(PendingNotification notification) {
  CancelNotification(notification.id);
  pending_.push_back(std::move(notification));
  if (left_at_ && allow_scheduling_) Schedule(pending_.back());
}

void GameNotificationsProvider::CancelNotification(LocalNotificationId id) {
  device_->Cancel(static_cast<int>(id));
  std::erase_if(pending_, [id](const PendingNotification& pending) { return pending.id == id; });
}

void GameNotificationsProvider::CancelAllNotifications() {
  device_->CancelAll();
  pending_.clear();
}

// What counts from when the player leaves is never over.
void GameNotificationsProvider::DropPast() {
  const auto is_past = [now = clock_->Now()](const PendingNotification& pending) {
    return !pending.time_after_close_override && pending.delivery_time < now;
  };
  std::erase_if(pending_, is_past);
}

void GameNotificationsProvider::TellDevice() {
  device_->CancelAll();
  if (!left_at_ || !allow_scheduling_) return;
  for (const PendingNotification& pending : pending_) Schedule(pending);
}

void GameNotificationsProvider::Schedule(const PendingNotification& notification) {
  const std::optional<Duration> after_close = notification.time_after_close_override;
  const Instant moment = after_close ? *left_at_ + *after_close : notification.delivery_time;
  if (moment < clock_->Now()) return;
  device_->Schedule({.id = static_cast<int>(notification.id),
                     .channel = ChannelIds::Of(notification.id),
                     .title = notification.title,
                     .text = notification.body,
                     .small_icon = small_icon,
                     .large_icon = {},
                     .time = moment,
                     .badge = {}});
}

}  // namespace OrvikGames::Tamsic
