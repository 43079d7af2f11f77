#pragma once

namespace OrvikGames::Tamsic {

class Clock;
class DevGui;
class ILocalNotificationsService;

// A developer's panel that lists what the player will be reminded of, and adds to it.
class NotificationCheats {
 public:
  static void CheatUI(ILocalNotificationsService& notifications, const Clock& clock, DevGui& gui);

 private:
  static inline float minutes_ = 1;
};

}  // namespace OrvikGames::Tamsic
