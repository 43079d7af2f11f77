/*
 * Makes the particle system known to the component types it is given.
 */
#include "engine/particles/particles.h"

#include "engine/particles/particle_system.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

void AddParticles(ComponentTypes& types) {
  types.Add<ParticleSystem>();
}

}  // namespace OrvikGames::Tamsic
