#pragma once

#include <functional>
#include <string>

#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

class ILocalNotificationsService {
 public:
  virtual ~ILocalNotificationsService() = default;

  // Only the first call counts.
  virtual void Initialise() = 0;
  // The id of the notification whose tap has opened the game, once; otherwise empty.
  virtual std::string NotificationAppOpenedFrom() = 0;
  // Has the device ask the player, if need be, and ends when it has answered.
  virtual Routine RequestPermissions(std::function<void(bool is_granted)> result) = 0;
};

}  // namespace OrvikGames::Tamsic
