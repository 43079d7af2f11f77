/*
 * Offers pointer events of each kind as streams, and handles a kind only while its delegate has
 * listeners.
 */
#include "engine/controls/event_trigger.h"

#include "engine/reactive/sources.h"

namespace OrvikGames::Tamsic {

Observable<PointerEvent> EventTrigger::On(PointerEvent::Kind kind) {
  return Defer(
      [trigger = Ref(this), kind] { return trigger ? FromEvent(trigger->listeners_[kind]) : Never<PointerEvent>(); });
}

bool EventTrigger::Handles(PointerEvent::Kind kind) const {
  const auto found = listeners_.find(kind);
  // An entry can outlast its listeners, so finding one is not enough.
  return found != listeners_.end() && found->second;
}

}  // namespace OrvikGames::Tamsic
