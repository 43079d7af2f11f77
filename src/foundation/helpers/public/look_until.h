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

// For what is due at a moment: yields once that has come, or so much time has passed. A timer alone stands still while
// the device sleeps, and the player may set his clock.
inline Observable<Unit> When(Instant moment, const Clock& clock) {
  const auto has_come = [moment, &clock](Unit) { return clock.Now() >= moment; };
  return Defer([=, &clock] { return Merge(Timer(moment - clock.Now()), Interval(1s) | Filter(has_come)) | First(); });
}

}  // namespace OrvikGames::Tamsic
