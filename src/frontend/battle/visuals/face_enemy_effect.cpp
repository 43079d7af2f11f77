/*
 * Turns an effect round for the enemy team by up to three independent means: a half turn, a
 * mirrored scale and flipped particles. Each one starts from the current value, so a second call
 * for the enemy would undo the first.
 */
#include "frontend/battle/visuals/face_enemy_effect.h"

#include "engine/particles/particle_system.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void FaceEnemyEffect::Describe(Fields<FaceEnemyEffect>& fields) {
  using Self = FaceEnemyEffect;
  fields("rotateRoot", &Self::rotate_root_)("flipRoot", &Self::flip_root_);
  fields("flippedParticleSystems", &Self::flipped_particle_systems_);
}

void FaceEnemyEffect::SetTeam(bool is_enemy_team) {
  if (!is_enemy_team) return;
  if (rotate_root_) {
    const Matrix& here = Object().ToWorld();
    Matrix turned = Matrix::Of({.rotation = {0, 180, 0}}) * here;
    // The product may move the origin as well as turn the axes; putting it back makes the effect
    // turn on the spot.
    turned.origin = here.origin;
    Object().SetWorldPose(turned.ToPose());
  }
  if (flip_root_) {
    Vec3 scale = Object().GetPlacement().scale;
    scale.z = -scale.z;
    Object().Set(&Placement::scale, scale);
  }
  for (const Ref<ParticleSystem>& particles : flipped_particle_systems_) {
    const Vec3 flip = particles->Flip();
    // The flip in y is a share, so it is turned into its complement: 0 becomes 1, and 0.25 becomes
    // 0.75.
    particles->SetFlip({flip.x, 1 - flip.y, flip.z});
  }
}

}  // namespace OrvikGames::Tamsic
