/*
 * Extends how a Button shows its states. DualTransitionButton plays a second transition of its own
 * and then the one of Button. MultiImageButton applies the tint or sprite swap of Button to many
 * graphics instead of one.
 */
#include "ui/controls/state_buttons.h"

#include "engine/animation/animator.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/graphic.h"

namespace OrvikGames::Tamsic {

void DualTransitionButton::Describe(Fields<DualTransitionButton>& fields) {
  using Self = DualTransitionButton;
  fields.Inherit<Button>()("secondaryTransition", &Self::secondary_transition_);
  fields("secondaryColours", &Self::secondary_colours_)("secondarySpriteState", &Self::secondary_sprite_state_);
  fields("secondaryAnimationTriggers", &Self::secondary_animation_triggers_);
  fields("secondaryAnimator", &Self::secondary_animator_);
}

void DualTransitionButton::OnStateChanged(ControlState state, bool is_instant) {
  if (secondary_transition_ == Transition::Tint) secondary_colours_.Show(state, is_instant, TargetGraphic());
  if (secondary_transition_ == Transition::SpriteSwap) secondary_sprite_state_.Show(state, TargetGraphic());
  if (secondary_transition_ == Transition::Animation) {
    // Serves when no secondary animator is set, so the triggers then go to the animator on the
    // button itself.
    Animator* const own = Object().GetComponent<Animator>();
    secondary_animation_triggers_.Show(state, secondary_animator_ ? secondary_animator_.Get() : own);
  }
  Button::OnStateChanged(state, is_instant);
}

void MultiImageButton::OnStateChanged(ControlState state, bool is_instant) {
  // An animation does not work graphic by graphic, so Button handles it alone; the other kinds
  // never reach Button here, as the loop below replaces its work.
  if (transition_ == Transition::Animation) return Button::OnStateChanged(state, is_instant);
  const SceneObject& root = TargetGraphic() ? TargetGraphic()->Object() : Object();
  // Hidden graphics are included, so that they already have the right look when they appear.
  for (Graphic* const graphic : root.FindAllBelow<Graphic>(Hidden::Include)) {
    if (graphic->Object().Name() == "highlight") continue;  // the glow around it is no part of its picture
    if (transition_ == Transition::Tint) colours_.Show(state, is_instant, graphic);
    if (transition_ == Transition::SpriteSwap) sprites_.Show(state, graphic);
  }
}

}  // namespace OrvikGames::Tamsic
