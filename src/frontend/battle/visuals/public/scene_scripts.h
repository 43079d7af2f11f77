#pragma once

#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

class Template;

// For what clips and controls of a scene do by themselves.

// Holds back all particles on its object and below by so many seconds more.
class ParticleSystemAdjuster final : public Component {
 public:
  static void Describe(Fields<ParticleSystemAdjuster>& fields);

 private:
  void OnAwake() override;

  float start_delay_ = 0;
};

class SelfDestruct final : public Component {
 public:
  static void Declare(ComponentRules& rules) { rules.Operation("DestroySelf", &SelfDestruct::DestroySelf); }

  void DestroySelf() { Object().Destroy(); }
};

// The floor breaks where a warlord comes down. What is made lies flat in the world, however its parent is turned.
class WarlordFloorCracks final : public Component {
 public:
  static void Describe(Fields<WarlordFloorCracks>& fields);
  static void Declare(ComponentRules& rules) { rules.Operation("MakeCracks", &WarlordFloorCracks::MakeCracks); }

  void MakeCracks();

 private:
  Shared<const Template> cracks_;
};

}  // namespace OrvikGames::Tamsic
