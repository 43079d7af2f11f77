#pragma once

#include "api/records/live_events.h"
#include "engine/reactive/observable.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Clock;

// When an event runs, or a stage, which has times of its own. After its end its prizes can be claimed until it expires.
struct EventTerm {
  Instant start_date, end_date, expiry_date;

  LiveEvent::State StateAt(Instant now) const;
  // Now, then at each change.
  Observable<LiveEvent::State> FollowState(const Clock& clock) const;
};

}  // namespace OrvikGames::Tamsic
