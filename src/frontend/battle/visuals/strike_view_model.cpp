/*
 * Shows one strike as active or inactive through its particles and an animation clip, and
 * remembers the state to avoid playing the same clip twice.
 */
#include "frontend/battle/visuals/strike_view_model.h"

#include "engine/animation/animation.h"
#include "engine/animation/clip.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void StrikeViewModel::Describe(Fields<StrikeViewModel>& fields) {
  using Self = StrikeViewModel;
  fields("strikeParticle", &Self::strike_particle_)("strikeAnimation", &Self::strike_animation_);
  fields("strikeActiveAnim", &Self::strike_active_anim_)("strikeInactiveAnim", &Self::strike_inactive_anim_);
}

void StrikeViewModel::SetStrikeActive(bool active, bool instant) {
  // An unchanged state is skipped, so repeated updates do not restart the clip. With instant set,
  // particles and clip are applied again even then.
  if (active == strike_active_ && !instant) return;
  strike_active_ = active;
  strike_particle_->Object().SetActive(active);
  strike_animation_->PlayClip(active ? strike_active_anim_ : strike_inactive_anim_);
}

}  // namespace OrvikGames::Tamsic
