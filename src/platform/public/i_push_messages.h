#pragma once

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

// The phone's service for messages that the backend sends while the game does not run. Desktops have none.
class IPushMessages {
 public:
  virtual ~IPushMessages() = default;

  // Asks for a token, which comes with the stream.
  virtual void GetPushNotificationToken() = 0;
  // The present one, if it has come, then each new one.
  virtual Observable<PushNotificationServiceToken> PushNotificationToken() const = 0;
  // The one whose touch has opened the game last.
  virtual std::optional<PushNotificationData> PushNotificationAppOpenedFrom() const = 0;
};

}  // namespace OrvikGames::Tamsic
