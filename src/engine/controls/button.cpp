/*
 * Adds clicks to Control, and a look that follows the state of a control. A click from the pointer
 * passes Control first, then must find the button usable and be meant for it before Click() runs
 * the wired actions and the listeners. A serious button also turns away clicks that come too soon
 * after it appeared. ButtonLook works apart from this, in the late update, and reads the state
 * from whichever Control is on its object.
 */
#include "engine/controls/button.h"

#include "engine/controls/control_event.h"
#include "engine/loop/clock.h"
#include "engine/scene/stage.h"
#include "engine/ui/canvas.h"

namespace OrvikGames::Tamsic {
namespace {

// How long a serious button must have been enabled before it takes a click from the pointer.
constexpr Duration time_to_read = 600ms;

}  // namespace

void Button::Describe(Fields<Button>& fields) {
  fields.Inherit<Control>()("onClick", &Button::wired_)("serious", &Button::is_serious_);
}

void Button::Declare(ComponentRules& rules) {
  rules.OnlyOne<Control>().Operation("Click", &Button::Click);
}

Observable<Unit> Button::Clicked() {
  return EventOf(*this, &Button::listeners_);
}

// Asks neither IsUsable() nor IsMeantBy(): those checks belong to OnPointer(), so a call from code
// or by the operation's name works on a disabled button too.
void Button::Click() {
  if (IsGone()) return;
  wired_();
  listeners_();
}

bool Button::Handles(PointerEvent::Kind kind) const {
  return Control::Handles(kind) || kind == PointerEvent::Kind::Click;
}

void Button::OnEnable() {
  Control::OnEnable();
  // Taken anew at each enabling, so a button that is hidden and shown again has to be read again.
  appeared_at_ = clock_->Source().Elapsed();
}

bool Button::IsUnread() const {
  // Enabled at 10.0 s, it refuses a click at 10.5 s and takes one at 10.6 s.
  return is_serious_ && clock_->Source().Elapsed() - appeared_at_ < time_to_read;
}

// Not if it has just appeared where somebody taps: quick taps mean what the first of them hit.
bool Button::IsMeantBy(const PointerEvent& click) const {
  if (IsUnread()) return false;
  // What remains below is a serious button that appeared in the middle of a series of taps.
  if (!is_serious_ || click.series_began >= appeared_at_) return true;
  PointerEvent first = click;
  first.position = click.series_position;
  const std::optional<Vec2> place = first.PositionIn(Object());
  // If the series began on the spot the button now covers, its first tap hit something else, and
  // this click is refused. If it began elsewhere, or the place cannot be told, the click counts.
  return !place || !Object().GetRect().Contains(*place);
}

void Button::OnPointer(const PointerEvent& event) {
  Control::OnPointer(event);
  if (event.kind == PointerEvent::Kind::Click && IsUsable() && IsMeantBy(event)) Click();
}

void ButtonLook::Describe(Fields<ButtonLook>& fields) {
  fields("face", &ButtonLook::face_)("veil", &ButtonLook::veil_)("pressedScale", &ButtonLook::pressed_scale_);
  fields("veiledTextColour", &ButtonLook::veiled_text_colour_);
}

void ButtonLook::Declare(ComponentRules& rules) {
  rules.OnlyOne<ButtonLook>().Needs<CanvasGroup>();
}

void ButtonLook::OnLateUpdate() {
  const std::uint64_t revision = Object().GetStage().Revision();
  // Stored before the state is read; the rest is skipped until the stage's revision moves.
  if (std::exchange(shown_revision_, revision) == revision) return;
  const Control* const control = Object().GetComponent<Control>();
  if (!control) return;
  const bool is_veiled = !control->IsUsable();
  veil_->SetActive(is_veiled);
  // Without a veil the text keeps its own colour, even when the control is not usable.
  Ref(Object().GetComponent<CanvasGroup>())
      ->SetTextColour(is_veiled && veil_ ? std::optional(veiled_text_colour_) : std::nullopt);
  face_->Set(&Placement::scale, Vec3(1, 1, 1) * (control->IsPressed() ? pressed_scale_ : 1));
}

}  // namespace OrvikGames::Tamsic
