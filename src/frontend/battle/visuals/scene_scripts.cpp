/*
 * Two small scripts for scene effects: one shifts the start of particle systems, the other leaves
 * a copy of floor cracks beside its own object.
 */
#include "frontend/battle/visuals/scene_scripts.h"

#include "engine/particles/particle_system.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/template.h"

namespace OrvikGames::Tamsic {

void ParticleSystemAdjuster::Describe(Fields<ParticleSystemAdjuster>& fields) {
  fields("startDelay", &ParticleSystemAdjuster::start_delay_);
}

void ParticleSystemAdjuster::OnAwake() {
  for (ParticleSystem* const particles : Object().FindAllBelow<ParticleSystem>(Hidden::Include)) {
    // Only a constant delay is shifted, where Greatest() is simply its value: 0.2 with a
    // start_delay_ of 0.5 becomes 0.7. Other kinds of delay keep what they have.
    const StartValue& delay = particles->StartDelay();
    if (delay.IsConstant()) particles->SetStartDelay(delay.Greatest() + start_delay_);
  }
}

void WarlordFloorCracks::Describe(Fields<WarlordFloorCracks>& fields) {
  fields("cracks", &WarlordFloorCracks::cracks_);
}

void WarlordFloorCracks::MakeCracks() {
  SceneObject* const parent = Object().Parent();
  if (!parent || !cracks_) return;
  // The copy hangs on the parent, not on this object. It takes the parent's position and a default
  // rotation, but keeps its own scale.
  SceneObject& cracks = parent->AddCopy(*cracks_);
  cracks.SetWorldPose({.position = parent->WorldPosition(), .rotation = {}, .scale = cracks.GetPlacement().scale});
}

}  // namespace OrvikGames::Tamsic
