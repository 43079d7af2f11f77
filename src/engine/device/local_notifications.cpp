/*
 * Gives each notification a timer on the main loop, which logs it and tells the listeners when it
 * is due.
 */
#include "engine/device/local_notifications.h"

#include <utility>

#include "engine/log/log.h"
#include "engine/loop/main_loop.h"

namespace OrvikGames::Tamsic {

int LoggedNotifications::Schedule(LocalNotification notification) {
  int free_id = 1;
  while (scheduled_.contains(free_id)) ++free_id;
  const int id = notification.id.value_or(free_id);
  notification.id = id;
  // Read first, since the capture below moves the notification, and arguments have no fixed order
  // of evaluation.
  const Instant time = notification.time;
  scheduled_[id] = loop_.At(time, [this, notification = std::move(notification)] { Show(notification); });
  return id;
}

void LoggedNotifications::Show(const LocalNotification& notification) {
  // Removed before the listeners run, so that one may schedule the same id again.
  const auto done = scheduled_.extract(*notification.id);  // its timer holds what it shows
  Log::InfoFormat("Notification {0}: {1}: {2}", *notification.id, notification.title, notification.text);
  listeners_.Each([&](const auto& listener) { Log::Guard([&] { listener(notification); }); });
}

}  // namespace OrvikGames::Tamsic
