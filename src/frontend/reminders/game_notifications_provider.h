#pragma once

#include <optional>
#include <vector>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/subject.h"
#include "engine/time/time.h"
#include "frontend/reminders/i_local_notifications_service.h"

namespace OrvikGames::Tamsic {

class Clock;
class IGameLogger;
class ILocalNotifications;

// Keeps what the player is to be reminded of. The device knows all of it while he is away, and nothing while he plays.
class GameNotificationsProvider final : public HasNeeds {
 public:
  void OnApplicationFocus(bool has_focus);

  bool AllowScheduling() const { return allow_scheduling_; }
  void SetAllowScheduling(bool allow);
  const std::vector<PendingNotification>& PendingNotifications() const { return pending_; }

  // In place of the one with the same id.
  void SendNotification(PendingNotification notification);
  void CancelNotification(LocalNotificationId id);
  void CancelAllNotifications();

  // Those that the device still shows when the player has just returned. They are pending no more.
  Observable<PendingNotification> LocalNotificationDelivered() const { return delivered_; }

 private:
  void OnInitialise() override;
  void OnNotificationReceived(std::optional<int> id);
  void DropPast();
  void TellDevice();
  Instant MomentOf(const PendingNotification& notification) const;
  void Schedule(const PendingNotification& notification, std::optional<int> badge);

  Need<ILocalNotifications> device_{this};
  Need<IGameLogger> logger_{this};
  Need<const Clock> clock_{this};

  bool allow_scheduling_ = false;
  std::optional<Instant> left_at_;  // while the player is away
  std::vector<PendingNotification> pending_;
  Subject<PendingNotification> delivered_;
  Subscription received_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
