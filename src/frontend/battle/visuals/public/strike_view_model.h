#pragma once

#include "engine/scene/component_type.h"
#include "foundation/pools/memory_pool.h"

namespace OrvikGames::Tamsic {

class Animation;
class ParticleSystem;
struct Clip;

// One of the strikes that a team can take before it loses: lit once it has.
class StrikeViewModel final : public Component {
 public:
  class Pool final : public CustomComponentMemoryPool<StrikeViewModel> {};

  static void Describe(Fields<StrikeViewModel>& fields);

  // With `instant`, it is shown anew even if it is so already.
  void SetStrikeActive(bool active, bool instant);

 private:
  Ref<ParticleSystem> strike_particle_;
  Ref<Animation> strike_animation_;
  Shared<const Clip> strike_active_anim_, strike_inactive_anim_;
  bool strike_active_ = false;
};

}  // namespace OrvikGames::Tamsic
