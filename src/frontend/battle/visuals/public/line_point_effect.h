#pragma once

#include <vector>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class ParticleSystem;

// On the templates of what is seen at the ends of a line, or rides along it. It vanishes when its particles have.
class LinePointEffect final : public Component {
 public:
  static void Describe(Fields<LinePointEffect>& fields);

  void TriggerEffect();
  // In seconds, until the last particle is gone.
  float CalculateEffectTime() const;

 private:
  static float GetParticleLifetime(const ParticleSystem& particles);

  std::vector<Ref<ParticleSystem>> effects_particles_;
};

}  // namespace OrvikGames::Tamsic
