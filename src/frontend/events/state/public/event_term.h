#pragma once

#include "api/records/live_events.h"
#include "engine/reactive/observable.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Clock;

// When an event runs, or a stage, which has times of its own. After its end its prizes can be claimed until it expires.
struct EventTerm {
  EventTerm() = default;
  explicit EventTerm(const LiveEventTimes& times)
      : start_date(times.active_start_time), end_date(times.active_end_time), expiry_date(times.end_time) {}

  LiveEvent::State StateAt(Instant now) const;
  // Now, then at each change.
  Observable<LiveEvent::State> FollowState(const Clock& clock) const;

  Instant start_date, end_date, expiry_date;
};

}  // namespace OrvikGames::Tamsic
