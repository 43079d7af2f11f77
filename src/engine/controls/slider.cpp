/*
 * Holds one value, or a low and a high one, between two limits and translates them to and from
 * shares of a track. When a press starts to slide, Grab notes how far the finger is from the
 * handle, and Slide then turns finger positions into values. Slide ends in the same setters that
 * other code uses: they limit and round, store, place the parts and raise the event last, so that
 * listeners find everything in its new state.
 */
#include "engine/controls/slider.h"

#include <algorithm>
#include <cmath>

#include "engine/controls/control_event.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

// Where the two limits contradict each other, the lower one counts.
float Within(float low, float value, float high) {
  return std::max(low, std::min(value, high));
}

float ShareBetween(float minimum, float value, float maximum) {
  // Limits that are equal or the wrong way round give 0 instead of a division by zero.
  return maximum > minimum ? Within(0, (value - minimum) / (maximum - minimum), 1) : 0;
}

}  // namespace

void Slider::Describe(Fields<Slider>& fields) {
  fields.Inherit<SlidingControl>()("minimum", &Slider::minimum_)("maximum", &Slider::maximum_);
  fields("value", &Slider::value_)("wholeNumbers", &Slider::has_whole_numbers_);
  fields("fill", &Slider::fill_)("handle", &Slider::handle_);
}

void Slider::SetMinimum(float minimum) {
  Change(minimum_, minimum);
  // Setting the value again brings it within the new limit. It also moves the parts, whose share
  // changes with the limit even where the value does not.
  SetValue(value_);
}

void Slider::SetMaximum(float maximum) {
  Change(maximum_, maximum);
  SetValue(value_);
}

void Slider::SetValue(float value) {
  // Rounded first and limited afterwards, so the limits win: with a maximum of 2.5, a value of 3
  // becomes 2.5, not a whole number.
  value = Within(minimum_, has_whole_numbers_ ? std::nearbyint(value) : value, maximum_);
  const bool is_new = Change(value_, value);
  // Not only for a new value, since SetMinimum and SetMaximum rely on it.
  PlaceParts();
  if (is_new) changed_(value);
}

Observable<float> Slider::Changed() {
  return EventOf(*this, &Slider::changed_);
}

float Slider::Share() const {
  return ShareBetween(minimum_, value_, maximum_);
}

void Slider::Grab(const SceneObject& pressed, float share) {
  // The grip is the distance from finger to value, kept while sliding so that the handle does not
  // jump: value at 0.5, finger at 0.53, grip -0.03. Beside the handle it is 0, and the value goes
  // to the finger.
  grip_ = handle_ && pressed.IsWithin(*handle_) ? Share() - share : 0;
}

void Slider::Slide(float share) {
  // The share may leave 0 to 1 through the grip; SetValue limits the result.
  SetValue(Lerp(minimum_, maximum_, share + grip_));
}

void Slider::PlaceParts() {
  Stretch(fill_, 0, Share());
  PlaceAt(handle_, Share());
}

// --- Ranges

void RangeSlider::Describe(Fields<RangeSlider>& fields) {
  fields.Inherit<SlidingControl>()("minimum", &RangeSlider::minimum_)("maximum", &RangeSlider::maximum_);
  fields("low", &RangeSlider::low_)("high", &RangeSlider::high_);
  fields("wholeNumbers", &RangeSlider::has_whole_numbers_)("increment", &RangeSlider::increment_);
  fields("fill", &RangeSlider::fill_)("lowHandle", &RangeSlider::low_handle_)("highHandle", &RangeSlider::high_handle_);
}

void RangeSlider::SetLow(float low) {
  // An increment below 1 counts as 1, so that nothing is divided by zero.
  const float step = static_cast<float>(std::max(increment_, 1));
  low = Within(minimum_, low, high_);
  // Rounding down cannot carry the low value past the high one: with steps of 5, 13 becomes 10.
  Set(has_whole_numbers_ ? std::floor(low / step) * step : low, high_);
}

void RangeSlider::SetHigh(float high) {
  const float step = static_cast<float>(std::max(increment_, 1));
  high = Within(low_, high, maximum_);
  // Rounded up, away from the low value: with steps of 5, 11 becomes 15.
  Set(low_, has_whole_numbers_ ? std::ceil(high / step) * step : high);
}

void RangeSlider::SetMaximum(float maximum) {
  Change(maximum_, maximum);
  // The low value has to go first, since SetHigh does not go below it. With 60 and 80 and a new
  // maximum of 50, low becomes 50 and then high 50; the other way round, high would stop at 60.
  // Listeners may hear of both steps.
  SetLow(std::min(low_, maximum));
  SetHigh(high_);
}

void RangeSlider::Set(float low, float high) {
  // Both changes are made before they are tested, as a short-circuiting "or" would skip the
  // second.
  const bool is_low_new = Change(low_, low), is_high_new = Change(high_, high);
  PlaceParts();
  if (is_low_new || is_high_new) changed_(low, high);
}

Observable<std::tuple<float, float>> RangeSlider::Changed() {
  return EventOf(*this, &RangeSlider::changed_);
}

float RangeSlider::ShareOf(float value) const {
  return ShareBetween(minimum_, value, maximum_);
}

// Beside both handles it takes the nearer one; where they lie on each other, the way that the finger takes will tell.
void RangeSlider::Grab(const SceneObject& pressed, float share) {
  const float low = ShareOf(low_), high = ShareOf(high_);
  const float to_low = std::abs(share - low), to_high = std::abs(share - high);
  grabbed_ = low == high ? Grabbed::Either : to_low < to_high ? Grabbed::Low : Grabbed::High;
  const bool is_on_handle =
      (low_handle_ && pressed.IsWithin(*low_handle_)) || (high_handle_ && pressed.IsWithin(*high_handle_));
  // Where the handles lie on each other both distances are equal, and either share gives the same
  // grip.
  grip_ = is_on_handle ? (to_low < to_high ? low : high) - share : 0;
}

void RangeSlider::Slide(float share) {
  const float value = Lerp(minimum_, maximum_, share + grip_);
  // As long as the value equals the low one nothing moves. The first difference settles which
  // handle is meant, and that holds until the next Grab.
  if (grabbed_ == Grabbed::Either && value != low_) grabbed_ = value < low_ ? Grabbed::Low : Grabbed::High;
  if (grabbed_ == Grabbed::Low) SetLow(value);
  if (grabbed_ == Grabbed::High) SetHigh(value);
}

void RangeSlider::PlaceParts() {
  const float low = ShareOf(low_), high = ShareOf(high_);
  Stretch(fill_, low, high);
  PlaceAt(low_handle_, low);
  PlaceAt(high_handle_, high);
}

}  // namespace OrvikGames::Tamsic
