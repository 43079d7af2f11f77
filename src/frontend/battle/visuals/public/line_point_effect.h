#pragma once

#include <vector>

#include "engine/geometry/vectors.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class ParticleSystem;
class Template;

// On the templates of what is seen at the ends of a line, or rides along it. It vanishes when its particles have.
class LinePointEffect final : public Component {
 public:
  static void Describe(Fields<LinePointEffect>& fields);

  // Plays a copy of such a template there, in the scene of that object.
  static void TriggerCopy(const Template& effect, const SceneObject& object, Vec3 position);

  void TriggerEffect();
  // In seconds, until the last particle is gone.
  float CalculateEffectTime() const;

 private:
  static float GetParticleLifetime(const ParticleSystem& particles);

  std::vector<Ref<ParticleSystem>> effects_particles_;
};

}  // namespace OrvikGames::Tamsic
