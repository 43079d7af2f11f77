/*
 * Plays the particles of a line's end or rider and removes their object once the longest of them
 * has run out. A copy is made from a template, started through its own component, and from then on
 * looks after its own removal.
 */
#include "frontend/battle/visuals/line_point_effect.h"

#include <algorithm>

#include "engine/particles/particle_system.h"
#include "engine/scene/links.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"

namespace OrvikGames::Tamsic {

void LinePointEffect::Describe(Fields<LinePointEffect>& fields) {
  fields("effectsParticles", &LinePointEffect::effects_particles_);
}

void LinePointEffect::TriggerCopy(const Template& effect, const SceneObject& object, Vec3 position) {
  Scene* const scene = object.GetScene();
  if (!scene) return;
  SceneObject& copy = scene->Top().AddCopy(effect, {.active = true, .world_position = position});
  LinePointEffect* const played = copy.GetComponent<LinePointEffect>();
  played ? played->TriggerEffect() : copy.Destroy();  // nothing else would ever take it away
}

void LinePointEffect::TriggerEffect() {
  for (const Ref<ParticleSystem>& particles : effects_particles_) particles->Play();
  // The removal is set when the particles start, so nobody has to keep track of the copy. Without
  // any particles the time is 0.
  Object().DestroyAfter(FromSeconds(CalculateEffectTime()));
}

float LinePointEffect::CalculateEffectTime() const {
  float longest = 0;
  for (const Ref<ParticleSystem>& particles : effects_particles_) {
    // They all play at once, so the longest counts and not the sum: 2 s with a lifetime of 1 s and
    // 1 s with a lifetime of 3 s give 4 s. The lifetime is added because a particle may be born at
    // the very end of the duration.
    longest = std::max(longest, particles->DurationSeconds() + GetParticleLifetime(*particles));
  }
  return longest;
}

float LinePointEffect::GetParticleLifetime(const ParticleSystem& particles) {
  const StartValue& lifetime = particles.Lifetime();
  // For a curve the duration stands in for the lifetime, so such a system of 2 s counts as 4 s in
  // all.
  return lifetime.IsCurve() ? particles.DurationSeconds() : lifetime.Greatest();
}

}  // namespace OrvikGames::Tamsic
