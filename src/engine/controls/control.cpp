/*
 * Works out one state for a control from its flags, the selection and the groups above it, and
 * shows it as a tint, a sprite or an animation. Pointer events only set flags; the late update
 * compares State() with the state last shown and calls OnStateChanged() when they differ. An empty
 * `shown_state_` means that nothing has been shown yet, and makes the next update show the state
 * at once, without a fade.
 */
#include "engine/controls/control.h"

#include "engine/animation/animator.h"
#include "engine/container/container.h"
#include "engine/input/input.h"
#include "engine/scene/links.h"
#include "engine/scene/stage.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace OrvikGames::Tamsic {
namespace {

using Kind = PointerEvent::Kind;

// Looked up when needed, so that the many controls that never ask are made faster.
Input& InputOf(const Component& component) {
  // Goes through the stage, so callers check IsGone() first.
  return *component.Object().GetStage().RootContainer().Resolve<Input>();
}

}  // namespace

void StateColours::Describe(Fields<StateColours>& fields) {
  fields.Inherit<PerState<Colour>>()("multiplier", &StateColours::multiplier)("fadeTime", &StateColours::fade_time);
}

void StateSprites::Describe(Fields<StateSprites>& fields) {
  fields.Inherit<PerState<Shared<const Sprite>>>();
}

void StateTriggers::Describe(Fields<StateTriggers>& fields) {
  fields.Inherit<PerState<std::string>>();
}

void StateColours::Show(ControlState state, bool is_instant, Graphic* graphic) const {
  const Colour tint = In(state) * Colour{multiplier, multiplier, multiplier, multiplier};
  if (graphic) graphic->CrossFadeColour(tint, is_instant ? Duration(0) : FromSeconds(fade_time));
}

void StateSprites::Show(ControlState state, Graphic* graphic) const {
  // A graphic that is not an Image is left as it is.
  if (Image* const image = graphic ? graphic->As<Image>() : nullptr) image->SetOverrideSprite(In(state));
}

void StateTriggers::Show(ControlState state, Animator* animator) const {
  // A state without a trigger returns here, before the resets, and leaves the animator untouched.
  if (!animator || !animator->IsActiveAndEnabled() || !animator->IsBound() || In(state).empty()) return;
  // Clears the triggers of all five states, so that one still waiting from an earlier state cannot
  // fire after the new one.
  for (const std::string* const trigger : {&normal, &highlighted, &pressed, &selected, &disabled}) {
    animator->ResetTrigger(*trigger);
  }
  animator->SetTrigger(In(state));
}

void Describe(EnumNames<Control::Transition>& names) {
  using enum Control::Transition;
  names(None, "None")(Tint, "Tint")(SpriteSwap, "SpriteSwap")(Animation, "Animation");
}

void Control::Describe(Fields<Control>& fields) {
  fields("interactable", &Control::is_interactable_)("transition", &Control::transition_);
  fields("targetGraphic", &Control::target_graphic_)("colours", &Control::colours_)("sprites", &Control::sprites_);
  fields("triggers", &Control::triggers_);
}

void Control::Declare(ComponentRules& rules) {
  rules.OnlyOne<Control>();
}

bool Control::IsUsable() const {
  // Starts at the control's own object and goes up to the root. One enabled group that is not
  // interactable is enough to block it, whatever nearer groups say; a disabled group has no say.
  for (const SceneObject* object = &Object(); object; object = object->Parent()) {
    const CanvasGroup* const group = object->GetComponent<CanvasGroup>();
    if (group && group->IsEnabled() && !group->IsInteractable()) return false;
  }
  return is_interactable_;
}

// The order is the precedence: a selected control under the pointer shows Selected, not
// Highlighted. Held with the pointer moved off, it is not Pressed but Selected or Normal.
ControlState Control::State() const {
  if (!IsUsable()) return ControlState::Disabled;
  if (is_held_ && is_hovered_) return ControlState::Pressed;
  if (IsSelected()) return ControlState::Selected;
  return is_hovered_ ? ControlState::Highlighted : ControlState::Normal;
}

// One that is hidden does not hear when another is selected.
bool Control::IsSelected() const {
  // The flag may be out of date, so Input has the last word. It is tested first to spare the many
  // unselected controls the lookup.
  return is_selected_ && !IsGone() && InputOf(*this).Selected() == &Object();
}

void Control::Select() {
  if (IsGone()) return;
  InputOf(*this).Select(&Object());
  // Set here as well, so that IsSelected() does not depend on a Select event reaching this
  // control.
  is_selected_ = true;
}

void Control::Deselect() {
  // Only if this one is selected, or it would take the selection from another control.
  if (IsSelected()) InputOf(*this).Select(nullptr);
}

Graphic* Control::TargetGraphic() const {
  // May be null if the object has no Graphic either; the Show() methods for tints and sprites
  // accept that.
  return target_graphic_ ? target_graphic_.Get() : Object().GetComponent<Graphic>();
}

void Control::SetTargetGraphic(Ref<Graphic> graphic) {
  // The new graphic has not been given the state yet. Forgetting what was shown makes the next
  // late update apply it, even if the state is the same.
  if (Change(target_graphic_, graphic)) shown_state_.reset();
}

bool Control::Handles(Kind kind) const {
  return kind == Kind::Down || kind == Kind::Up || kind == Kind::Enter || kind == Kind::Exit || kind == Kind::Select ||
         kind == Kind::Deselect;
}

void Control::OnPointer(const PointerEvent& event) {
  if (event.kind == Kind::Down || event.kind == Kind::Up) Change(is_held_, event.kind == Kind::Down);
  // A press also counts as entering: the control may have appeared under a pointer that had not left it.
  if (event.kind == Kind::Down || event.kind == Kind::Enter) is_hovered_ = true;
  if (event.kind == Kind::Exit) is_hovered_ = false;
  if (event.kind == Kind::Select || event.kind == Kind::Deselect) is_selected_ = event.kind == Kind::Select;
  // Makes the next late update look at the state again, since hover and selection can change
  // without a new revision of the stage.
  seen_revision_ = 0;
  // While it is held, Enter and Exit switch it in and out of Pressed.
  if (is_held_) MarkChanged();
}

// Also a group far above may have changed the state, which nobody tells.
void Control::OnLateUpdate() {
  const std::uint64_t revision = Object().GetStage().Revision();
  // Walking up the groups for each control in each frame would be wasteful, so an unchanged
  // revision ends it here, unless nothing has been shown yet.
  if (std::exchange(seen_revision_, revision) == revision && shown_state_) return;
  const ControlState state = State();
  const auto shown = std::exchange(shown_state_, state);
  // The first state appears at once; later ones, such as Normal to Highlighted, may fade.
  if (shown != state) OnStateChanged(state, /*is_instant=*/!shown);
}

void Control::OnStateChanged(ControlState state, bool is_instant) {
  // With Transition::None nothing is shown, though the state is still tracked.
  if (transition_ == Transition::Tint) colours_.Show(state, is_instant, TargetGraphic());
  if (transition_ == Transition::SpriteSwap) sprites_.Show(state, TargetGraphic());
  if (transition_ == Transition::Animation) triggers_.Show(state, Object().GetComponent<Animator>());
}

}  // namespace OrvikGames::Tamsic
