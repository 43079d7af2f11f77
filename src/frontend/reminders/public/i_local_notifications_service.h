#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/records/enum_names.h"
#include "engine/routines/routine.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

// What the device can remind the player of. It knows them by these numbers.
enum class LocalNotificationId {
  KillPack = 1,
  FreePack,
  GachaSlotReady,
  GachaSlotReminder,
  ObjectivesReady,
  CampaignEnergyRecharge = 1000,
  CampaignStarted,
  CampaignEndingSoon,
  Test00 = 10000,
  Test01
};

void Describe(EnumNames<LocalNotificationId>& names);

struct PendingNotification {
  LocalNotificationId id{};
  std::string title, body;
  Instant delivery_time;
  std::optional<Duration> time_after_close_override;  // counts from when the player leaves, in place of the moment
  std::optional<int> badge_number = {};               // in place of being counted on the program's icon
};

// Reminds the player of what happens while he is away. As long as he plays, the device knows of none of it.
class ILocalNotificationsService {
 public:
  virtual ~ILocalNotificationsService() = default;

  // Only the first call counts. Before it, nothing can be sent, and nobody is asked for permission.
  virtual void Initialise() = 0;
  virtual bool Initialised() const = 0;
  // Whether the device is told at all.
  virtual bool AllowScheduling() const = 0;
  virtual std::vector<PendingNotification> PendingNotifications() const = 0;

  // Has the device tell this at a moment, or so long after the game was left. It takes the place of the one with the
  // same id.
  virtual void SendNotification(LocalNotificationId id, const std::string& title, const std::string& body,
                                Instant delivery_time, std::optional<Duration> time_after_close_override = {}) = 0;
  virtual void CancelNotification(LocalNotificationId id) = 0;
  virtual void CancelAllNotifications() = 0;

  // Has the device ask the player, if need be, and ends when it has answered.
  virtual Routine RequestPermissions(std::function<void(bool is_granted)> result) = 0;
  // Whether there is nothing left to ask, also because this device never does.
  virtual bool HasPermissionBeenRequested() const = 0;
  // The id of the notification whose tap has opened the game, once; otherwise empty.
  virtual std::string NotificationAppOpenedFrom() = 0;
};

}  // namespace OrvikGames::Tamsic
