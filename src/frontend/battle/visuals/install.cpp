/*
 * Makes the battle visuals known to the engine in two parts: the component types through the
 * installation, and the camera provider and the pools through the bindings. The strike and the
 * trait line appear in both, once as components and once as what a pool holds.
 */
#include "frontend/battle/visuals/install.h"

#include "engine/scene/installation.h"
#include "frontend/battle/visuals/effect_sign.h"
#include "frontend/battle/visuals/face_enemy_effect.h"
#include "frontend/battle/visuals/hide_game_object_on_anim_end.h"
#include "frontend/battle/visuals/i_camera_provider.h"
#include "frontend/battle/visuals/line_point_effect.h"
#include "frontend/battle/visuals/mask_offset.h"
#include "frontend/battle/visuals/material_uv_offset_animator.h"
#include "frontend/battle/visuals/reconnection_view_model.h"
#include "frontend/battle/visuals/scene_scripts.h"
#include "frontend/battle/visuals/strike_view_model.h"
#include "frontend/battle/visuals/trait_visual_line.h"
#include "frontend/battle/visuals/versus_sequence_card.h"

namespace OrvikGames::Tamsic {

void InstallBattleVisuals(Installation& game) {
  game.Components<LinePointEffect, ReconnectionViewModel, StrikeViewModel, TraitVisualLine, VersusSequenceCard>();
  game.Components<EffectSign, FaceEnemyEffect, HideGameObjectOnAnimEnd, MaskOffset, MaterialUvOffsetAnimator>();
  game.Components<ParticleSystemAdjuster, SelfDestruct, WarlordFloorCracks>();
}

void InstallBattleVisualPools(Bindings& bindings) {
  // There must be just one, since it holds the current camera itself: whoever sets it and whoever
  // observes it have to meet in the same instance.
  bindings.Single<CameraProvider>().As<ICameraProvider>();
  BindPool<StrikeViewModel::Pool>(bindings, "battle/strike", {.initial_size = 6});
  BindPool<TraitVisualLine::Pool>(bindings, "battle/line", {.initial_size = 3});
}

}  // namespace OrvikGames::Tamsic
