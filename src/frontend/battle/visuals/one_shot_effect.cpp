#include "frontend/battle/visuals/one_shot_effect.h"

#include "engine/animation/animator.h"
#include "engine/log/log.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "frontend/battle/visuals/face_enemy_effect.h"

namespace OrvikGames::Tamsic {

Routine PlayOneShot(Ref<SceneObject> effect, float delay, std::optional<float> block_time, bool is_enemy_team) {
  const Ref<Animator> animator = effect->GetComponent<Animator>();
  if (animator) Ref(effect->GetComponent<FaceEnemyEffect>())->SetTeam(is_enemy_team);
  if (animator && delay > 0) co_await WaitFor(FromSeconds(delay), ClockKind::Game);
  effect->SetActive(true);
  if (!animator) co_return;
  if (!animator->Play("Animate") || !animator->StateClip()) {
    Log::ErrorFormat("Unable to find Animate state on {0} animator", effect->Name());
    effect->Destroy();
    co_return;
  }
  const float length = animator->StateLength();
  effect->DestroyAfter(FromSeconds(length));
  co_await WaitFor(FromSeconds(block_time.value_or(length)), ClockKind::Game);
}

}  // namespace OrvikGames::Tamsic
