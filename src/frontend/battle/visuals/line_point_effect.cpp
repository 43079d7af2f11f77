#include "frontend/battle/visuals/line_point_effect.h"

#include <algorithm>

#include "engine/particles/particle_system.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void LinePointEffect::Describe(Fields<LinePointEffect>& fields) {
  fields("effectsParticles", &LinePointEffect::effects_particles_);
}

void LinePointEffect::TriggerEffect() {
  for (const Ref<ParticleSystem>& particles : effects_particles_) particles->Play();
  Object().DestroyAfter(FromSeconds(CalculateEffectTime()));
}

float LinePointEffect::CalculateEffectTime() const {
  float longest = 0;
  for (const Ref<ParticleSystem>& particles : effects_particles_) {
    longest = std::max(longest, particles->DurationSeconds() + GetParticleLifetime(*particles));
  }
  return longest;
}

float LinePointEffect::GetParticleLifetime(const ParticleSystem& particles) {
  const StartValue& lifetime = particles.Lifetime();
  return lifetime.IsCurve() ? particles.DurationSeconds() : lifetime.Greatest();
}

}  // namespace OrvikGames::Tamsic
