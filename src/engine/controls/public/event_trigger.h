#pragma once

#include <map>

#include "engine/input/pointer.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

// Tells code what the pointer does on its object, without making a control of that: tooltips appear while it is held.
// Kinds to which nobody subscribes go on to the objects above, so that a list still scrolls beneath it. For the kinds
// of a drag, it stands on the object that is dragged or scrolled.
class EventTrigger final : public Component, public IPointerHandler {
 public:
  Observable<PointerEvent> On(PointerEvent::Kind kind);

  bool Handles(PointerEvent::Kind kind) const override;
  void OnPointer(const PointerEvent& event) override { listeners_[event.kind](event); }

 private:
  std::map<PointerEvent::Kind, Delegate<const PointerEvent&>> listeners_;
};

}  // namespace OrvikGames::Tamsic
