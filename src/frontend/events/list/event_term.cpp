/*
 * Turns an event's three dates into a state, and into a stream that gives the present state, then
 * one by timer at each date still ahead.
 */
#include "event_term.h"

#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

using enum LiveEvent::State;

LiveEvent::State EventTerm::StateAt(Instant now) const {
  if (now < start_date) return ComingSoon;
  if (now < end_date) return InProgress;
  return now < expiry_date ? Ended : Finished;
}

Observable<LiveEvent::State> EventTerm::FollowState(const Clock& clock) const {
  // Deferred so that the clock is read on subscription. The term is copied, but the clock is held
  // by reference and must outlive the stream.
  return Defer([term = *this, &clock] {
    const Instant now = clock.Now();
    std::vector<Observable<LiveEvent::State>> states = {Return(term.StateAt(now))};
    for (const Instant change : {term.start_date, term.end_date, term.expiry_date}) {
      if (change <= now || change == Instant::Greatest()) continue;
      states.push_back(Timer(change - now) | Map([state = term.StateAt(change)](Unit) { return state; }));
    }
    // Dates that coincide give the same state twice, hence Distinct.
    return Merge(states) | Distinct();
  });
}

}  // namespace OrvikGames::Tamsic
