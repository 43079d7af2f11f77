#pragma once

#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

// For what changes by itself: yields now, each second until the moment has come, and then for the last time. So it
// notices if the player sets his clock, and a deadline that has passed stays passed.
inline Observable<Unit> LookUntil(Instant moment, const Clock& clock) {
  // A deadline is over a little later than just when it is reached.
  static constexpr Duration period = 1s, just_after = 1ms;
  return Defer([moment, &clock] {
    const Duration left = moment - clock.Now();
    if (left < 0s) return Return(Unit());
    const auto look = [](bool is_waiting) {
      return is_waiting ? Interval(period) | StartWith(Unit()) : Return(Unit());
    };
    return Timer(left + just_after) | Map([](Unit) { return false; }) | StartWith(true) | SwitchMap(look);
  });
}

}  // namespace OrvikGames::Tamsic
