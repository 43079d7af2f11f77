#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// Under which the backend reaches this device.
struct PushNotificationServiceToken {
  std::string service_name, device_token;

  bool operator==(const PushNotificationServiceToken&) const = default;
};

struct PushNotificationData {
  std::string push_notification_id, push_notification_text;
};

// What a phone has for notifications besides ILocalNotifications. Desktops have none of it.
class IGameNotificationsPlatform {
 public:
  virtual ~IGameNotificationsPlatform() = default;

  // Asks the player, if need be.
  virtual void RequestPermission(std::function<void(bool is_granted)> answer) = 0;
  // Whether the player has answered already, or never has to.
  virtual bool HasPermissionBeenRequested() const = 0;

  // The id of the notification whose touch has opened the game. It is told once.
  virtual std::optional<int> NotificationAppOpenedFrom() = 0;
  // The same for a message of the backend, which is told as long as the game has not been opened from elsewhere.
  virtual std::optional<PushNotificationData> PushNotificationAppOpenedFrom() = 0;

  // The present one, if it has come, then each new one.
  virtual Observable<PushNotificationServiceToken> PushNotificationToken() const = 0;
};

}  // namespace OrvikGames::Tamsic
