#pragma once

#include <string>

namespace OrvikGames::Tamsic {

class ILocalNotificationsService {
 public:
  virtual ~ILocalNotificationsService() = default;

  // Only the first call counts.
  virtual void Initialise() = 0;
  // The id of the notification whose tap has opened the game, once; otherwise empty.
  virtual std::string NotificationAppOpenedFrom() = 0;
};

}  // namespace OrvikGames::Tamsic
