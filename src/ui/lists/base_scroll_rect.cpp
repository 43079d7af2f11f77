/*
 * Holds back drags while a dialog is visible, and tells a listener below the object when a drag
 * begins or ends.
 */
#include "ui/lists/base_scroll_rect.h"

#include <algorithm>
#include <utility>

#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/lists/scrolling_listeners.h"

namespace OrvikGames::Tamsic {

void BaseScrollRect::Describe(Fields<BaseScrollRect>& fields) {
  fields.Inherit<ScrollView>();
}

void BaseScrollRect::OnEnable() {
  ScrollView::OnEnable();
  dialog_service_->DialogVisible().Subscribe([this](bool is_visible) { Lock(is_visible); }).AddTo(EnablePeriod());
}

void BaseScrollRect::Lock(bool locked) {
  // Only the step from unlocked to locked in the middle of a drag goes on. The drag has to be
  // ended here, since OnPointer drops its EndDrag once the lock is set.
  if (std::exchange(lock_scrolling_, locked) || !locked || !IsDragging()) return;
  OnEndDrag({});
  TellOf(&IDragListener::OnEndDrag);
}

void BaseScrollRect::OnPointer(const PointerEvent& event) {
  using enum PointerEvent::Kind;
  const bool begins = event.kind == BeginDrag, ends = event.kind == EndDrag;
  if (lock_scrolling_ && (begins || ends || event.kind == Drag)) return;
  // The listener hears of the beginning before the view acts on it, and of the end after.
  if (begins) TellOf(&IDragListener::OnBeginDrag);
  ScrollView::OnPointer(event);
  if (ends) TellOf(&IDragListener::OnEndDrag);
}

void BaseScrollRect::ScrollTo(float depth) {
  // Content of 1000 in a viewport of 600 hides 400, so depth stays within 0 and 400. Shorter
  // content would give a negative upper limit, which clamp does not allow.
  const float hidden = Content()->GetRect().size.y - Viewport().GetRect().size.y;
  SetContentPosition({ContentPosition().x, std::clamp(depth, 0.f, std::max(hidden, 0.f))});
}

void BaseScrollRect::TellOf(void (IDragListener::*event)()) {
  if (content_scroller_) content_scroller_->StopScrolling();
  if (IDragListener* const listener = Object().FindBelow<IDragListener>()) (listener->*event)();
}

}  // namespace OrvikGames::Tamsic
