/*
 * Turns what the window reports into events for components and into state that the game can ask
 * for during a frame. Reports wait as closures in `reported_` until the Events phase, where
 * RunEvents() carries them out in order. Pointer reports update the position, ask the hit testers
 * what lies there, and then drive hovering, selection and the press under way. That press
 * remembers who is to hear of its end, so release, drag and cancellation all work from what was
 * found when it began.
 */
#include "engine/input/input.h"

#include <algorithm>
#include <utility>

#include "engine/loop/main_loop.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

using Kind = PointerEvent::Kind;

// A finger that rests moves less than this many pixels.
constexpr float drag_threshold = 10;

// Gathered before anybody is told, so the list stays fixed while handlers enable, disable or add
// components. Tell() skips a Ref that has become empty.
std::vector<Ref<Component>> HandlersOn(const SceneObject& object, Kind kind) {
  std::vector<Ref<Component>> handlers;
  for (const auto& component : object.Components()) {
    const IPointerHandler* const handler = component->As<IPointerHandler>();
    if (handler && component->IsActiveAndEnabled() && handler->Handles(kind)) handlers.push_back(component.get());
  }
  return handlers;
}

void Tell(const Ref<Component>& handler, const PointerEvent& event) {
  if (handler) Log::Guard([&] { handler->As<IPointerHandler>()->OnPointer(event); });
}

void SendTo(const SceneObject* target, const PointerEvent& event) {
  if (!target) return;
  for (const Ref<Component>& handler : HandlersOn(*target, event.kind)) Tell(handler, event);
}

// Both points are converted before they are subtracted, so scale counts and the place of the space
// does not. Zero if either point cannot be converted.
Vec2 Between(const SceneObject& space, Vec2 from, Vec2 to) {
  const IPointerSurface* const surface = space.FindAbove<IPointerSurface>();
  const auto start = surface ? surface->ScreenToLocal(space, from) : std::nullopt;
  const auto end = surface ? surface->ScreenToLocal(space, to) : std::nullopt;
  return start && end ? *end - *start : Vec2();
}

}  // namespace

std::optional<Vec2> PointerEvent::PositionIn(const SceneObject& space) const {
  const IPointerSurface* const surface = space.FindAbove<IPointerSurface>();
  return surface ? surface->ScreenToLocal(space, position) : std::nullopt;
}

Vec2 PointerEvent::MovementIn(const SceneObject& space) const {
  return Between(space, position - movement, position);
}

Vec2 PointerEvent::TravelIn(const SceneObject& space) const {
  return Between(space, press_position, position);
}

// An object whose handlers are all disabled is passed over, and the search goes on with its
// parent.
SceneObject* FindHandler(SceneObject* from, Kind kind) {
  while (from && HandlersOn(*from, kind).empty()) from = from->Parent();
  return from;
}

void SendUpwards(SceneObject* from, const PointerEvent& event) {
  SendTo(FindHandler(from, event.kind), event);
}

// `frames_` is the last member and so the first to be destroyed, while the members that
// RunEvents() uses still exist.
Input::Input(MainLoop& loop) : clock_(loop.Clock()), frames_(loop.On(FramePhase::Events, [this] { RunEvents(); })) {}

void Input::RunEvents() {
  keys_.clear();
  pointer_went_down_ = false;
  wheel_turns_ = {};
  // Must start again with the list. A 1 left over would match a list that holds a single press,
  // and the next move would remove that press.
  count_after_move_ = 0;
  // Whatever handlers report meanwhile goes into the new, empty list and waits for the next frame.
  for (const auto& event : std::exchange(reported_, {})) Log::Guard(event);
}

void Input::MovePointer(Vec2 position) {
  // A mouse reports many moves in one frame, and each would be tested against all that is shown.
  if (!reported_.empty() && reported_.size() == count_after_move_) reported_.pop_back();
  reported_.push_back([=, this] { MoveTo(position); });
  count_after_move_ = reported_.size();
}

void Input::PressPointer(Vec2 position) {
  reported_.push_back([=, this] {
    EndPress(nullptr);  // in case a release was never reported
    MoveTo(position);
    BeginPress();
  });
}

void Input::ReleasePointer(Vec2 position) {
  reported_.push_back([=, this] {
    // Comes first, so that a release far from the press can still turn it into a drag, which then
    // ends in a drop and not in a click.
    MoveTo(position);
    EndPress(HitAt(position));
  });
}

void Input::CancelPointer() {
  reported_.push_back([this] {
    EndPress(nullptr);
    Hover(nullptr);
    // Without an old position, the next move counts as no movement, however far away the pointer
    // comes back.
    position_.reset();
    touch_count_ = 0;
  });
}

void Input::TurnWheel(Vec2 notches) {
  reported_.push_back([=, this] {
    // Adds up over the frame, while each event carries its own notches. It counts even if the
    // pointer has no position and no event is sent.
    wheel_turns_ = wheel_turns_ + notches;
    PointerEvent event = Describe(Kind::Wheel);
    event.wheel = notches;
    if (position_) SendUpwards(HitAt(*position_), event);
  });
}

void Input::PressKey(const KeyPress& press) {
  reported_.push_back([=, this] {
    ITextReceiver* const receiver = TextReceiver();
    if (receiver && receiver->OnKey(press)) return;
    if (!press.is_repeated) keys_.push_back(press.key);
  });
}

void Input::Type(std::string text) {
  reported_.push_back([this, text = std::move(text)] {
    if (ITextReceiver* const receiver = TextReceiver()) receiver->OnTyped(text);
  });
}

void Input::Compose(std::string text) {
  reported_.push_back([this, text = std::move(text)] {
    if (ITextReceiver* const receiver = TextReceiver()) receiver->OnComposed(text);
  });
}

void Input::AddTouches(int count) {
  // Stays at 0 if fingers are lifted after CancelPointer() has cleared the count, so the next one
  // put down makes it 1.
  reported_.push_back([=, this] { touch_count_ = std::max(touch_count_ + count, 0); });
}

bool Input::WentDown(Key key) const {
  return std::ranges::find(keys_, key) != keys_.end();
}

Subscription Input::AddHitTester(int priority, HitTester tester) {
  const auto added = std::make_shared<const HitTester>(std::move(tester));
  hit_testers_[priority] = added;
  return Subscription([this, added = std::weak_ptr(added)] {
    // Removes just the tester that this subscription added. If another has taken over the
    // priority, the old pointer no longer matches and the new tester stays.
    std::erase_if(hit_testers_, [&](const auto& present) { return present.second == added.lock(); });
  });
}

SceneObject* Input::HitAt(Vec2 position) const {
  for (const auto& [priority, tester] : hit_testers_) {
    if (SceneObject* const hit = (*tester)(position)) return hit;
  }
  return nullptr;
}

void Input::Select(SceneObject* object) {
  if (selected_.Get() == object) return;
  Send(std::exchange(selected_, object), Kind::Deselect);
  // A handler of Deselect may itself have selected something else. That call has already sent its
  // Select, so this object must not get one.
  if (selected_.Get() == object) Send(selected_, Kind::Select);
}

ITextReceiver* Input::TextReceiver() const {
  return selected_->IsActiveInHierarchy() ? selected_->GetComponent<ITextReceiver>() : nullptr;
}

std::optional<Rect> Input::WritingArea() const {
  const ITextReceiver* const receiver = TextReceiver();
  return receiver ? std::optional(receiver->WritingArea()) : std::nullopt;
}

PointerEvent Input::Describe(Kind kind) const {
  return {.kind = kind,
          .position = position_.value_or(Vec2()),
          .movement = movement_,
          .press_position = press_ ? press_->position : Vec2(),
          .series_position = series_position_,
          .series_began = series_began_,
          .wheel = {},
          .pressed = press_ ? press_->hit : nullptr,
          .is_dragging = press_ && press_->is_dragging};
}

void Input::Send(const Ref<SceneObject>& target, Kind kind) const {
  SendTo(target.Get(), Describe(kind));
}

void Input::MoveTo(Vec2 position) {
  // The first position seen gives a movement of 0.
  movement_ = position - position_.value_or(position);
  position_ = position;
  Hover(HitAt(position));
  if (!press_ || !press_->dragged || movement_ == Vec2()) return;
  if (!press_->is_dragging) {
    // Measured from the press, not from the last move. After a press at x = 0, a move to 6 sends
    // nothing; one to 12 sends BeginDrag and then Drag, with a movement of only 6.
    if ((position - press_->position).Length() < drag_threshold) return;
    press_->is_dragging = true;
    Send(press_->dragged, Kind::BeginDrag);
    // A list that takes the drag lets go of the button in its row.
    if (press_->held != press_->dragged) SendUp();
  }
  Send(press_->dragged, Kind::Drag);
}

void Input::Hover(SceneObject* hit) {
  // Moving between children of one handler finds the same object again, and nothing is sent.
  const Ref<SceneObject> entered = FindHandler(hit, Kind::Enter);
  if (entered == hovered_) return;
  Send(std::exchange(hovered_, entered), Kind::Exit);
  Send(entered, Kind::Enter);
}

void Input::BeginPress() {
  pointer_went_down_ = true;
  const Duration now = clock_.Source().Elapsed();
  // Compared with the last press, not the first: presses at 0, 500 and 1000 ms are one series,
  // which keeps the place and time of the first. The initial minimum makes the very first press
  // begin one.
  if (last_press_at_ < now - PointerEvent::longest_between_taps) series_position_ = *position_, series_began_ = now;
  last_press_at_ = now;
  SceneObject* const hit = HitAt(*position_);
  // These may be different objects: in a list of buttons, the button can be held and clicked while
  // the list is dragged.
  press_ = Press{.position = *position_,
                 .hit = hit,
                 .held = FindHandler(hit, Kind::Down),
                 .clicked = FindHandler(hit, Kind::Click),
                 .dragged = FindHandler(hit, Kind::Drag),
                 .awaiting_up = {}};
  Select(FindHandler(hit, Kind::Select));
  if (!press_->held) press_->held = FindHandler(hit, Kind::Up);
  press_->awaiting_up = HandlersOn(*press_->held, Kind::Up);
  Send(press_->held, Kind::Down);
  Send(press_->dragged, Kind::PotentialDrag);
}

void Input::SendUp() {
  // Taking the list out lets each handler hear Up just once, though the start of a drag,
  // KeepFromClicking() and EndPress() all come here.
  for (const Ref<Component>& handler : std::exchange(press_->awaiting_up, {})) Tell(handler, Describe(Kind::Up));
}

void Input::KeepFromClicking() {
  if (!press_) return;
  SendUp();
  press_->clicked = nullptr;
}

void Input::EndPress(SceneObject* hit) {
  if (!press_) return;
  // Found before Up is sent, whose handlers may change what lies where. If one of them calls
  // KeepFromClicking(), the comparison below fails and no click follows.
  const Ref<SceneObject> clicked = FindHandler(hit, Kind::Click), dropped_on = FindHandler(hit, Kind::Drop);
  SendUp();
  if (press_->is_dragging) {
    Send(dropped_on, Kind::Drop);
    Send(press_->dragged, Kind::EndDrag);
  } else if (clicked == press_->clicked) {
    Send(clicked, Kind::Click);
  }
  press_.reset();
}

}  // namespace OrvikGames::Tamsic
