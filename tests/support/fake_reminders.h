/*
 * Plays the notification side of a device. Whether scheduling is allowed, whether permission was
 * asked and which notification opened the app are set by the test, while sending and cancelling
 * leave no trace.
 */
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "frontend/reminders/i_local_notifications_service.h"

namespace OrvikGames::Tamsic {

// A device that is in the state that the test says, and reminds of nothing.
struct FakeReminders : ILocalNotificationsService {
  void Initialise() override {}
  // True from the start, so code need not call Initialise first.
  bool Initialised() const override { return true; }
  bool AllowScheduling() const override { return allows_scheduling; }
  std::vector<PendingNotification> PendingNotifications() const override { return {}; }

  void SendNotification(LocalNotificationId, const std::string&, const std::string&, Instant,
                        std::optional<Duration>) override {}
  void CancelNotification(LocalNotificationId) override {}
  void CancelAllNotifications() override {}

  Routine RequestPermissions(std::function<void(bool)>) override { return {}; }
  bool HasPermissionBeenRequested() const override { return was_asked; }
  // Handed out once: with opener "gift" the first call gives "gift" and the next an empty string,
  // so one opening is not handled twice.
  std::string NotificationAppOpenedFrom() override { return std::exchange(opener, ""); }

  bool allows_scheduling = true, was_asked = false;
  std::string opener;
};

}  // namespace OrvikGames::Tamsic
