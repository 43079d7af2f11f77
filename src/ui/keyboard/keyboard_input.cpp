/*
 * Runs one text entry at a time and moves rectangles out of the keyboard's way meanwhile.
 * StartKeyboardInput remembers the heights, opens the keyboard and returns a subject. OnLateUpdate
 * then polls the keyboard, moving the rectangles while it is visible and calling Finish once it is
 * not. Finish puts the heights back and yields the answer; cancelling, disabling the component and
 * starting another text lead there too. A set answer_ marks that an entry is running.
 */
#include "ui/keyboard/keyboard_input.h"

#include <algorithm>
#include <utility>

#include "engine/controls/button.h"
#include "engine/controls/control_event.h"
#include "engine/input/text_entry.h"
#include "engine/reactive/sources.h"
#include "engine/scene/links.h"
#include "engine/ui/canvas.h"

namespace OrvikGames::Tamsic {
namespace {

// Reads the same coordinate that Move writes for each type. The two must agree, or
// ResetKeyboardTransforms would put back a height that was never there.
float HeightOf(const KeyboardTransform& transform) {
  const Placement& placement = transform.rect->GetPlacement();
  switch (transform.transform_type) {
    case KeyboardTransformType::OffsetMin:
      return placement.OffsetMin().y;
    case KeyboardTransformType::OffsetMax:
      return placement.OffsetMax().y;
    default:
      return placement.anchored_position.y;
  }
}

// Whether that is news.
bool Move(KeyboardTransform& transform, float height) {
  Placement placement = transform.rect->GetPlacement();
  Vec2 min = placement.OffsetMin(), max = placement.OffsetMax();
  if (transform.transform_type == KeyboardTransformType::OffsetMin) min.y = height;
  if (transform.transform_type == KeyboardTransformType::OffsetMax) max.y = height;
  placement.SetOffsets(min, max);
  // Comes after SetOffsets, so that the offsets written there do not replace it.
  if (transform.transform_type == KeyboardTransformType::AnchoredPosition) placement.anchored_position.y = height;
  transform.rect->SetPlacement(placement);
  // Stores the new height and compares it with the one before: going from 0 to 300 is true, and
  // 300 again is false.
  return std::exchange(transform.last_value, height) != height;
}

}  // namespace

void Describe(EnumNames<KeyboardTransformType>& names) {
  using enum KeyboardTransformType;
  names(AnchoredPosition, "AnchoredPosition")(OffsetMin, "OffsetMin")(OffsetMax, "OffsetMax");
}

void Describe(EnumNames<KeyboardLimitType>& names) {
  using enum KeyboardLimitType;
  names(GreaterThanOnly, "GreaterThanOnly")(LessThanOnly, "LessThanOnly")(None, "None");
}

void Describe(EnumNames<KeyboardValueType>& names) {
  names(KeyboardValueType::Override, "Override")(KeyboardValueType::Offset, "Offset");
}

void KeyboardTransform::Describe(Fields<KeyboardTransform>& fields) {
  fields("rect", &KeyboardTransform::rect)("transformType", &KeyboardTransform::transform_type);
  fields("limitType", &KeyboardTransform::limit_type)("valueType", &KeyboardTransform::value_type);
  fields("useKeyboardOffset", &KeyboardTransform::use_keyboard_offset)("value", &KeyboardTransform::value);
}

void KeyboardInput::Describe(Fields<KeyboardInput>& fields) {
  fields("keyboardTransforms", &KeyboardInput::keyboard_transforms_);
  fields("closeKeyboardButton", &KeyboardInput::close_keyboard_button_);
}

void KeyboardInput::Declare(ComponentRules& rules) {
  rules.OnlyOne<KeyboardInput>();
}

Observable<Unit> KeyboardInput::OnTransformsChanged() {
  return EventOf(*this, &KeyboardInput::on_transforms_changed_);
}

void KeyboardInput::OnStart() {
  close_keyboard_button_->Clicked().Subscribe([this] { CancelKeyboard(); }).AddTo(Lifetime());
}

Observable<KeyboardText> KeyboardInput::StartKeyboardInput(std::string_view text, int limit) {
  CancelKeyboard();
  // The answer to the cancelled entry may have made its listener start another one, which then
  // keeps the keyboard. This caller gets its own text back, unconfirmed, as it does when the
  // component is not active.
  if (answer_ || !IsActiveAndEnabled()) return Return(KeyboardText{.text = std::string(text)});
  // The local pointer keeps the subject for the return, even if something called below ends the
  // entry and Finish empties answer_.
  const auto answer = answer_ = std::make_shared<LastValueSubject<KeyboardText>>();
  // Must come before the keyboard opens, as these heights are the ones to return to.
  CacheKeyboardTransforms();
  close_keyboard_button_->Object().SetActive(true);
  keyboard_->Open(text, limit);
  return *answer;
}

void KeyboardInput::CancelKeyboard() {
  if (answer_) Finish(/*submit=*/false);
}

void KeyboardInput::OnLateUpdate() {
  if (!answer_) return;
  const ITextEntry::State state = keyboard_->GetState();
  // Done is the only state that counts as confirmed; all others but Visible end the entry without
  // that.
  state == ITextEntry::State::Visible ? ProcessKeyboardTransforms() : Finish(state == ITextEntry::State::Done);
}

// All is over before the answer is heard, since that may ask for the next text.
void KeyboardInput::Finish(bool submit) {
  // Taking the subject out first makes a CancelKeyboard from within the calls below do nothing, so
  // the answer comes once.
  const auto answer = std::exchange(answer_, nullptr);
  // Read while the keyboard is still open.
  const std::string text = keyboard_->Text();
  keyboard_->Close();
  close_keyboard_button_->Object().SetActive(false);
  ResetKeyboardTransforms();
  answer->Yield({text, submit});
}

// --- What makes room

void KeyboardInput::CacheKeyboardTransforms() {
  for (KeyboardTransform& transform : keyboard_transforms_) {
    transform.cached_value = transform.last_value = HeightOf(transform);
  }
  on_transforms_changed_();
}

void KeyboardInput::ProcessKeyboardTransforms() {
  bool has_changed = false;
  for (KeyboardTransform& transform : keyboard_transforms_) {
    has_changed |= Move(transform, TransformValue(transform));
  }
  // Runs in each late update while the keyboard is visible, so listeners are told only when a
  // height differs from the last one.
  if (has_changed) on_transforms_changed_();
}

void KeyboardInput::ResetKeyboardTransforms() {
  for (KeyboardTransform& transform : keyboard_transforms_) Move(transform, transform.cached_value);
  // Told even if nothing moved, unlike while the keyboard is visible.
  on_transforms_changed_();
}

// Works from the cached height and not from the present one, so repeated calls do not add up. With
// the type Offset, a value of 20, a cached height of 100, a keyboard of 600 and a scale factor of
// 2, the result is 20 + 100 + 300 = 420. GreaterThanOnly keeps the 420, and LessThanOnly gives
// 100.
float KeyboardInput::TransformValue(const KeyboardTransform& transform) const {
  float value = transform.value;
  if (transform.value_type == KeyboardValueType::Offset) value += transform.cached_value;
  const Canvas* const canvas = Object().FindAbove<Canvas>();
  // The division brings the keyboard's height into the units of the canvas, in which the
  // placements are.
  if (transform.use_keyboard_offset && canvas) value += keyboard_->KeyboardHeight() / canvas->ScaleFactor();
  if (transform.limit_type == KeyboardLimitType::LessThanOnly) return std::min(value, transform.cached_value);
  if (transform.limit_type == KeyboardLimitType::GreaterThanOnly) return std::max(value, transform.cached_value);
  return value;
}

}  // namespace OrvikGames::Tamsic
