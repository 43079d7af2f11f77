#include "engine/controls/button.h"

#include "engine/container/container.h"
#include "engine/input/input.h"
#include "engine/reactive/sources.h"
#include "engine/scene/stage.h"
#include "engine/ui/canvas.h"

namespace OrvikGames::Tamsic {
namespace {

using Kind = PointerEvent::Kind;

// Looked up when needed, so that the many buttons that never ask are made faster.
Input& InputOf(const Component& component) {
  return *component.Object().GetStage().RootContainer().Resolve<Input>();
}

}  // namespace

void Button::Describe(Fields<Button>& fields) {
  fields("interactable", &Button::is_interactable_)("onClick", &Button::wired_);
}

void Button::Declare(ComponentRules& rules) {
  rules.OnlyOne<Button>().Operation("Click", &Button::Click);
}

bool Button::IsUsable() const {
  for (const SceneObject* object = &Object(); object; object = object->Parent()) {
    const CanvasGroup* const group = object->GetComponent<CanvasGroup>();
    if (group && group->IsEnabled() && !group->IsInteractable()) return false;
  }
  return is_interactable_;
}

Observable<Unit> Button::Clicked() {
  return Defer([button = Ref(this)] { return button ? FromEvent(button->listeners_) : Never<Unit>(); });
}

void Button::Click() {
  if (IsGone()) return;
  wired_();
  listeners_();
}

bool Button::IsSelected() const {
  return !IsGone() && InputOf(*this).Selected() == &Object();
}

void Button::Select() {
  if (!IsGone()) InputOf(*this).Select(&Object());
}

void Button::Deselect() {
  if (IsSelected()) InputOf(*this).Select(nullptr);
}

bool Button::Handles(Kind kind) const {
  return kind == Kind::Down || kind == Kind::Up || kind == Kind::Click || kind == Kind::Enter || kind == Kind::Exit ||
         kind == Kind::Select;
}

void Button::OnPointer(const PointerEvent& event) {
  if (event.kind == Kind::Down || event.kind == Kind::Up) Change(is_held_, event.kind == Kind::Down);
  // A press also counts as entering: the button may have appeared under a pointer that had not left it.
  if (event.kind == Kind::Down || event.kind == Kind::Enter) is_hovered_ = true;
  if (event.kind == Kind::Exit) is_hovered_ = false;
  if (is_held_) MarkChanged();
  if (event.kind == Kind::Click && IsUsable()) Click();
}

void ButtonLook::Describe(Fields<ButtonLook>& fields) {
  fields("face", &ButtonLook::face_)("veil", &ButtonLook::veil_)("pressedScale", &ButtonLook::pressed_scale_);
  fields("veiledTextColour", &ButtonLook::veiled_text_colour_);
}

void ButtonLook::Declare(ComponentRules& rules) {
  rules.OnlyOne<ButtonLook>().Needs<Button>().Needs<CanvasGroup>();
}

void ButtonLook::OnLateUpdate() {
  const std::uint64_t revision = Object().GetStage().Revision();
  if (std::exchange(shown_revision_, revision) == revision) return;
  const Button* const button = Object().GetComponent<Button>();
  if (!button) return;
  const bool is_veiled = !button->IsUsable();
  veil_->SetActive(is_veiled);
  Ref(Object().GetComponent<CanvasGroup>())
      ->SetTextColour(is_veiled ? std::optional(veiled_text_colour_) : std::nullopt);
  face_->Set(&Placement::scale, Vec3(1, 1, 1) * (button->IsPressed() ? pressed_scale_ : 1));
}

}  // namespace OrvikGames::Tamsic
