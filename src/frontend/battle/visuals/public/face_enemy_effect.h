#pragma once

#include <vector>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class ParticleSystem;

// On effects that are made for the player's cards, and point at the enemy: turns them round for his cards.
class FaceEnemyEffect final : public Component {
 public:
  static void Describe(Fields<FaceEnemyEffect>& fields);

  // To be told once.
  void SetTeam(bool is_enemy_team);

 private:
  bool rotate_root_ = true, flip_root_ = false;
  std::vector<Ref<ParticleSystem>> flipped_particle_systems_;
};

}  // namespace OrvikGames::Tamsic
