/*
 * Turns a finger's share of the track into a value from 0 to 1 and places the handle to match.
 * Grab() fixes the grip that each Slide() then uses.
 */
#include "engine/controls/scrollbar.h"

#include <algorithm>

#include "engine/controls/control_event.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/whole_numbers.h"

namespace OrvikGames::Tamsic {
namespace {

// One that can still be seen, and taken hold of.
constexpr float least_handle = 0.06f;

}  // namespace

void Scrollbar::Describe(Fields<Scrollbar>& fields) {
  fields.Inherit<SlidingControl>()("value", &Scrollbar::value_)("size", &Scrollbar::size_);
  fields("handle", &Scrollbar::handle_);
}

void Scrollbar::Show(float value, float size) {
  Change(value_, Clamp(value, 0, 1));
  Change(size_, Clamp(size, 0, 1));
  PlaceParts();
}

void Scrollbar::SetValue(float value) {
  const float old = value_;
  Show(value, size_);
  if (value_ != old) changed_(value_);
}

Observable<float> Scrollbar::Changed() {
  return EventOf(*this, &Scrollbar::changed_);
}

float Scrollbar::HandleSize() const {
  return std::clamp(size_, least_handle, 1.f);
}

void Scrollbar::Grab(const SceneObject& pressed, float share) {
  const float size = HandleSize();
  // With size 0.2 and value 0.5 the handle begins at 0.4, so a press at 0.45 gives -0.05, and
  // sliding to 0.65 gives 0.6 / 0.8 = 0.75. A press beside the handle centres it there.
  grip_ = handle_ && pressed.IsWithin(*handle_) ? value_ * (1 - size) - share : -size / 2;
}

void Scrollbar::Slide(float share) {
  const float room = 1 - HandleSize();
  // A handle that fills the track has no room to move, and dividing by that would give no value.
  if (room > 0) SetValue((share + grip_) / room);
}

void Scrollbar::PlaceParts() {
  const float size = HandleSize(), from = value_ * (1 - size);
  Stretch(handle_, from, from + size);
}

}  // namespace OrvikGames::Tamsic
