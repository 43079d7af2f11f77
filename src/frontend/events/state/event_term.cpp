#include "frontend/events/state/event_term.h"

#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

LiveEvent::State EventTerm::StateAt(Instant now) const {
  using enum LiveEvent::State;
  if (now < start_date) return ComingSoon;
  if (now < end_date) return InProgress;
  return now < expiry_date ? Ended : Finished;
}

// Looks each second, since the player may set his clock, and the device may sleep.
Observable<LiveEvent::State> EventTerm::FollowState(const Clock& clock) const {
  const auto look = [term = *this, &clock](Unit) { return term.StateAt(clock.Now()); };
  return Interval(1s) | StartWith(Unit()) | Map(look) | Distinct();
}

}  // namespace OrvikGames::Tamsic
