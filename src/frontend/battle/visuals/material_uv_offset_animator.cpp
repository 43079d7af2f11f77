/*
 * Adds to a texture offset in each frame at a speed per second, so the pace does not depend on the
 * frame rate. Without a renderer or a material it does nothing.
 */
#include "frontend/battle/visuals/material_uv_offset_animator.h"

#include "engine/loop/clock.h"
#include "engine/scene/links.h"
#include "engine/ui/renderer.h"

namespace OrvikGames::Tamsic {

void MaterialUvOffsetAnimator::Describe(Fields<MaterialUvOffsetAnimator>& fields) {
  using Self = MaterialUvOffsetAnimator;
  fields("uSpeed", &Self::u_speed_)("vSpeed", &Self::v_speed_)("meshRenderer", &Self::mesh_renderer_);
}

bool MaterialUvOffsetAnimator::HasMaterial() const {
  return mesh_renderer_ && mesh_renderer_->SharedMaterial();
}

void MaterialUvOffsetAnimator::OnStart() {
  // Begins at the offset the material already has, so the texture does not jump in the first
  // frame.
  if (HasMaterial()) offset_ = mesh_renderer_->SharedMaterial()->main_texture_offset;
}

void MaterialUvOffsetAnimator::OnUpdate() {
  if (!HasMaterial()) return;
  const auto seconds = static_cast<float>(clock_->FrameSeconds());
  // At a speed of 0.5, a frame of 0.02 s adds 0.01.
  offset_ = offset_ + Vec2{u_speed_, v_speed_} * seconds;
  mesh_renderer_->OwnMaterial().main_texture_offset = offset_;
}

}  // namespace OrvikGames::Tamsic
