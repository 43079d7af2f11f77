/*
 * Turns effects written down as data into what is seen on the board, and lists the keys and names
 * by which their fields and enumerators are known. One play hands the same set of parameters to
 * the animator, the state animation, the particles and the camera, in that order, and may then
 * hold whoever awaits it. The definitions stay const throughout; only the hash of an animator
 * parameter's name is kept from one play to the next.
 */
#include "frontend/battle/visuals/effect_definition.h"

#include "engine/animation/animator.h"
#include "engine/routines/routines.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "foundation/views/state_animation.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<AnimationParameter::TriggerType>& names) {
  using enum AnimationParameter::TriggerType;
  // Each name is spelled out by hand, so a new enumerator needs its own pair here.
  names(Trigger, "Trigger")(Int, "Int")(Float, "Float")(Bool, "Bool");
}

void Describe(EnumNames<BattleCardAnimState>& names) {
  using enum BattleCardAnimState;
  names(None, "None")(PlayerCardKilled, "PlayerCardKilled")(PlayerCaptainKilled, "PlayerCaptainKilled");
  names(EnemyCardKilled, "EnemyCardKilled")(EnemyCaptainKilled, "EnemyCaptainKilled")(MeleeAttack, "MeleeAttack");
  names(ArrivalA, "ArrivalA")(ArrivalB, "ArrivalB")(ArrivalC, "ArrivalC")(ArrivalD, "ArrivalD")(ArrivalE, "ArrivalE");
  names(ArrivalA_Enemy, "ArrivalA_Enemy")(ArrivalB_Enemy, "ArrivalB_Enemy")(ArrivalC_Enemy, "ArrivalC_Enemy");
  names(ArrivalD_Enemy, "ArrivalD_Enemy")(ArrivalE_Enemy, "ArrivalE_Enemy");
  names(PreviewAttackDown, "PreviewAttackDown")(PreviewAttackUp, "PreviewAttackUp")(Drag, "Drag")(Idle, "Idle");
}

void Describe(EnumNames<MultiTargetMode>& names) {
  using enum MultiTargetMode;
  names(AllTargets, "AllTargets")(AllTargetsHitOnly, "AllTargetsHitOnly");
  names(FirstTarget, "FirstTarget")(AveragePosition, "AveragePosition");
}

void AnimationParameter::Describe(Fields<AnimationParameter>& fields) {
  using Self = AnimationParameter;
  // The keys are literals of their own: renaming a member does not change them.
  fields("parameterName", &Self::parameter_name)("parameterType", &Self::parameter_type);
  fields("valueSetByTheGame", &Self::value_set_by_the_game);
}

void AnimationParameter::Apply(Animator& animator,
                               const decltype(EffectPlayParameterDefinition::animator_parameter_value)& value) const {
  if (parameter_name.empty()) return;
  // Hashed at the first use and kept, so a name that is changed after that would still act under
  // the old hash.
  if (!parameter_name_hash_) parameter_name_hash_ = Animator::Hash(parameter_name);
  // A trigger carries no value, so it fires before the value and the flag for it are looked at.
  if (parameter_type == TriggerType::Trigger) return animator.SetTrigger(*parameter_name_hash_);
  if (!value_set_by_the_game) return;
  // The value must hold the very type that the parameter declares. An int 3 for a Float parameter
  // is not converted: no branch takes it and the animator stays as it was, just as with an empty
  // value.
  if (const int* const number = std::get_if<int>(&value); number && parameter_type == TriggerType::Int) {
    animator.SetInt(*parameter_name_hash_, *number);
  } else if (const float* const share = std::get_if<float>(&value); share && parameter_type == TriggerType::Float) {
    animator.SetFloat(*parameter_name_hash_, *share);
  } else if (const bool* const flag = std::get_if<bool>(&value); flag && parameter_type == TriggerType::Bool) {
    animator.SetBool(*parameter_name_hash_, *flag);
  }
}

void ParticleEffectDefinition::Describe(Fields<ParticleEffectDefinition>& fields) {
  using Self = ParticleEffectDefinition;
  fields("effectTemplate", &Self::effect_template)("destroyAfter", &Self::destroy_after);
  fields("useOrientationValue", &Self::use_orientation_value)("useDistanceValue", &Self::use_distance_value);
}

void ParticleEffectDefinition::Play(const EffectPlayParameterDefinition& definition) const {
  // The source must be set, as it is asked for its scene before anything else is checked.
  Scene* const scene = definition.source->GetScene();
  if (!effect_template || !scene) return;
  // It takes its pose before it wakes, since particles may start at once.
  SceneObject& effect =
      scene->Top().AddCopy(*effect_template, {.active = false, .world_position = definition.position});
  if (use_orientation_value) effect.Set(&Placement::rotation, definition.rotation);
  // This replaces the whole scale: a distance of 4.5 gives {1, 1, 4.5}, whatever scale the copy
  // had before.
  if (use_distance_value) effect.Set(&Placement::scale, {1, 1, definition.distance});
  effect.SetActive(true);
  if (destroy_after > 0) effect.DestroyAfter(FromSeconds(destroy_after));
}

void EffectDefinition::Describe(Fields<EffectDefinition>& fields) {
  using Self = EffectDefinition;
  fields("parameter", &Self::parameter)("state", &Self::state)("particles", &Self::particles);
  fields("cameraAnimationTriggerName", &Self::camera_animation_trigger_name);
  fields("waitForSeconds", &Self::wait_for_seconds);
}

// The parameters come by value, so the routine owns its copy while it is suspended and the
// caller's may go away.
Routine EffectDefinition::Play(EffectPlayParameterDefinition definition) const {
  if (definition.animator) parameter.Apply(*definition.animator, definition.animator_parameter_value);
  // The animator may be missing, but a state other than None needs a state animation, and a camera
  // trigger name needs a camera animator.
  if (state != BattleCardAnimState::None) definition.state_animation->SetAnimationState(state);
  for (const ParticleEffectDefinition& particle : particles) particle.Play(definition);
  if (!camera_animation_trigger_name.empty()) definition.camera_animator->SetTrigger(camera_animation_trigger_name);
  // Everything above has been set off by now, so the wait only delays the caller. At 0 or less the
  // routine ends without suspending here.
  if (wait_for_seconds > 0) co_await WaitFor(FromSeconds(wait_for_seconds), ClockKind::Game);
}

void AttackEffect::Describe(Fields<AttackEffect>& fields) {
  using Self = AttackEffect;
  fields("attackEffect", &Self::attack_effect)("hitEffect", &Self::hit_effect);
  fields("multiTargetMode", &Self::multi_target_mode);
}

void AttackIconDefinition::Describe(Fields<AttackIconDefinition>& fields) {
  using Self = AttackIconDefinition;
  fields("image", &Self::image)("buff", &Self::buff)("nerf", &Self::nerf);
}

}  // namespace OrvikGames::Tamsic
