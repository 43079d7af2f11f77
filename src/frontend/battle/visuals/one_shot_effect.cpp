/*
 * Starts effects that remove themselves, and ends those that last, by setting the removal on the
 * effect's object rather than leaving it to the caller.
 */
#include "frontend/battle/visuals/one_shot_effect.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/log/log.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

Routine PlayOneShot(Ref<SceneObject> effect, std::optional<float> block_time) {
  effect->SetActive(true);
  Animator* const animator = effect->GetComponent<Animator>();
  if (!animator) co_return;
  if (!animator->Play("Animate") || !animator->StateClip()) {
    Log::ErrorFormat("Unable to find Animate state on {0} animator", effect->Name());
    effect->Destroy();
    co_return;
  }
  const float length = animator->StateLength(), seconds = block_time.value_or(length);
  // The removal follows the state's length and not the block time: with 2 s and a block of 0.5 s,
  // the caller goes on after 0.5 s while the effect stays for the full 2.
  effect->DestroyAfter(FromSeconds(length));
  if (seconds > 0) co_await WaitFor(FromSeconds(seconds), ClockKind::Game);
}

void EndEffect(const Ref<SceneObject>& effect, float seconds) {
  if (Animator* const animator = effect->GetComponent<Animator>()) animator->SetTrigger("TraitEnd");
  // A negative time counts as 0.
  effect->DestroyAfter(FromSeconds(std::max(seconds, 0.f)));
}

}  // namespace OrvikGames::Tamsic
