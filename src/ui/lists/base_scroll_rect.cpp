#include "ui/lists/base_scroll_rect.h"

#include <cmath>

#include "engine/controls/drags.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/lists/scrolling_listeners.h"

namespace OrvikGames::Tamsic {

void BaseScrollRect::Describe(Fields<BaseScrollRect>& fields) {
  fields.Inherit<ScrollView>()("forwardUnusedEventsToContainer", &BaseScrollRect::forwards_unused_events_);
}

void BaseScrollRect::OnEnable() {
  ScrollView::OnEnable();
  dialog_service_->DialogVisible().Subscribe([this](bool is_visible) { Lock(is_visible); }).AddTo(EnablePeriod());
}

void BaseScrollRect::Lock(bool locked) {
  if (std::exchange(lock_scrolling_, locked) || !locked || !IsDragging()) return;
  OnEndDrag({});
  TellOf(&IDragListener::OnEndDrag);
}

void BaseScrollRect::OnPointer(const PointerEvent& event) {
  using enum PointerEvent::Kind;
  const bool begins = event.kind == BeginDrag, ends = event.kind == EndDrag;
  if (lock_scrolling_ && (begins || ends || event.kind == Drag)) return;
  if (begins) TellOf(&IDragListener::OnBeginDrag);
  ScrollView::OnPointer(event);
  if (ends) TellOf(&IDragListener::OnEndDrag);
}

// A drag moves the content with the finger, a wheel moves the view. One that goes equally along both axes stays here.
bool BaseScrollRect::LeavesToOthers(PointerEvent::Kind kind, Vec2 movement) const {
  if (ScrollView::LeavesToOthers(kind, movement)) return true;
  if (!forwards_unused_events_ || std::abs(movement.x) == std::abs(movement.y)) return false;
  const Axis axis = MainAxis(movement);
  const float position = NormalisedPosition(axis), way = movement.*Along(axis);
  const bool is_at_end = (kind == PointerEvent::Kind::Wheel) == (way > 0) ? position >= 1 : position <= 0;
  return is_at_end && FindHandler(Object().Parent(), kind);
}

void BaseScrollRect::TellOf(void (IDragListener::*event)()) {
  if (content_scroller_) content_scroller_->StopScrolling();
  if (IDragListener* const listener = Object().FindBelow<IDragListener>()) (listener->*event)();
}

}  // namespace OrvikGames::Tamsic
