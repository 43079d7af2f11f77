/*
 * Plays the coming and going of a content as routines, which start a state animation and then look
 * once per frame whether it still runs.
 */
#include "ui_content_anim.h"

#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "foundation/views/state_animation.h"
#include "foundation/views/state_animations.h"

namespace OrvikGames::Tamsic {
namespace {

// A null reference counts as finished, so that no wait goes on without an animation.
bool IsInProgress(const Ref<StateAnimation>& animation) {
  return animation && animation->IsStateInProgress();
}

}  // namespace

void UiContentAnim::Describe(Fields<UiContentAnim>& fields) {
  fields("dialogAnimation", &UiContentAnim::dialog_animation_);
}

Routine UiContentAnim::ShowDialog(bool instant) {
  const Ref<StateAnimation> animation = dialog_animation_;
  if (instant) {
    animation->SetAnimationStateInstant(DialogAnimState::Show, true);
    co_return;
  }
  animation->SetAnimationState(DialogAnimState::Show, true);
  // At least one frame passes before the first look, even if the animation takes no time.
  co_await NextFrame();
  while (IsInProgress(animation)) co_await NextFrame();
  // Exactly the last pose, however the frames fell.
  animation->SetAnimationStateInstant(DialogAnimState::Show, true);
}

Routine UiContentAnim::HideDialog() {
  const Ref<StateAnimation> animation = dialog_animation_;
  animation->SetAnimationState(DialogAnimState::Hide, true);
  while (IsInProgress(animation)) co_await NextFrame();
}

}  // namespace OrvikGames::Tamsic
