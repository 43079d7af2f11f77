#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/routines/routine.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

// What the device can remind the player of. It knows them by these numbers.
enum class LocalNotificationId { KillPack = 1, FreePack = 2, GachaSlotReady = 3, GachaSlotReminder = 4 };

class ILocalNotificationsService {
 public:
  virtual ~ILocalNotificationsService() = default;

  // Only the first call counts.
  virtual void Initialise() = 0;
  // The id of the notification whose tap has opened the game, once; otherwise empty.
  virtual std::string NotificationAppOpenedFrom() = 0;
  // Has the device tell this at a moment, or so long after the game was left. It takes the place of the one with the
  // same id.
  virtual void SendNotification(LocalNotificationId id, const std::string& title, const std::string& body,
                                Instant delivery_time, std::optional<Duration> time_after_close_override = {}) = 0;
  virtual void CancelNotification(LocalNotificationId id) = 0;

  // Has the device ask the player, if need be, and ends when it has answered.
  virtual Routine RequestPermissions(std::function<void(bool is_granted)> result) = 0;
};

}  // namespace OrvikGames::Tamsic
