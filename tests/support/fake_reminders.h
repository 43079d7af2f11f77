#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/loop/main_loop.h"
#include "engine/text/format.h"
#include "frontend/reminders/i_local_notifications_service.h"

namespace OrvikGames::Tamsic {

// Notes what the player is to be reminded of, by the numbers of the notifications.
struct FakeReminders : ILocalNotificationsService {
  void Initialise() override {}
  bool Initialised() const override { return true; }
  bool AllowScheduling() const override { return allows_scheduling; }
  std::vector<PendingNotification> PendingNotifications() const override { return {}; }

  void SendNotification(LocalNotificationId id, const std::string&, const std::string&, Instant moment,
                        std::optional<Duration> after_close) override {
    const Duration wait = moment - MainLoop::Current().Clock().Now() + after_close.value_or(0s);
    notifications.push_back(Format("{0} in {1} s", id, wait / 1s));
  }
  void CancelNotification(LocalNotificationId id) override { notifications.push_back(Format("no {0}", id)); }
  void CancelAllNotifications() override { notifications.emplace_back("none"); }

  Routine RequestPermissions(std::function<void(bool)>) override { return {}; }
  bool HasPermissionBeenRequested() const override { return was_asked; }
  std::string NotificationAppOpenedFrom() override { return std::exchange(opener, ""); }

  std::vector<std::string> TakeNotifications() { return std::exchange(notifications, {}); }

  std::vector<std::string> notifications;
  bool allows_scheduling = true, was_asked = false;
  std::string opener;
};

}  // namespace OrvikGames::Tamsic
