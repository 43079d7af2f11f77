#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/geometry/vectors.h"
#include "engine/records/enum_names.h"
#include "engine/routines/routine.h"
#include "engine/scene/data_asset.h"
#include "foundation/views/state_animations.h"

// What happens on the board, written down as data: an arrival, a blow, a death. Nothing here changes while the game
// runs.

namespace OrvikGames::Tamsic {

class Animator;
class StateAnimation;
class Template;

// For one play of an effect.
struct EffectPlayParameterDefinition {
  // What is spawned goes into the scene of this object.
  Ref<SceneObject> source;
  Ref<StateAnimation> state_animation;
  Ref<Animator> animator;
  // Where particles appear, in the world, and how they are turned.
  Vec3 position, rotation;
  // From there to what the effect is aimed at.
  float distance = 1;
  std::variant<std::monostate, int, float, bool> animator_parameter_value;
  Ref<Animator> camera_animator;
};

struct AnimationParameter {
  enum class TriggerType { Trigger, Int, Float, Bool };

  // Without a name it does nothing.
  std::string parameter_name;
  TriggerType parameter_type = TriggerType::Trigger;
  // Only a trigger acts without this.
  bool value_set_by_the_game = false;

  static void Describe(Fields<AnimationParameter>& fields);
  void Apply(Animator& animator, const decltype(EffectPlayParameterDefinition::animator_parameter_value)& value) const;

 private:
  // Of the name; worked out once.
  mutable std::optional<int> parameter_name_hash_;
};
void Describe(EnumNames<AnimationParameter::TriggerType>& names);
void Describe(EnumNames<BattleCardAnimState>& names);

struct ParticleEffectDefinition {
  Shared<const Template> effect_template;
  // In seconds; 0 keeps it.
  float destroy_after = 6;
  // Otherwise it stays as its template is turned.
  bool use_orientation_value = false;
  // Draws it out along its z axis, so that what flies one unit that way arrives at the target.
  bool use_distance_value = false;

  static void Describe(Fields<ParticleEffectDefinition>& fields);
  void Play(const EffectPlayParameterDefinition& definition) const;
};

struct EffectDefinition {
  AnimationParameter parameter;
  BattleCardAnimState state = BattleCardAnimState::None;
  std::vector<ParticleEffectDefinition> particles;
  std::string camera_animation_trigger_name;
  // How long it holds whoever plays it.
  float wait_for_seconds = 0;

  static void Describe(Fields<EffectDefinition>& fields);
  // It must outlive the routine.
  Routine Play(EffectPlayParameterDefinition definition) const;
};

// How an attack is shown that hits several cards.
enum class MultiTargetMode { AllTargets, AllTargetsHitOnly, FirstTarget, AveragePosition };
void Describe(EnumNames<MultiTargetMode>& names);

struct AttackEffect final : DataAsset<AttackEffect> {
  EffectDefinition attack_effect;  // where the attacker stands
  EffectDefinition hit_effect;     // where the blow lands
  MultiTargetMode multi_target_mode = MultiTargetMode::AllTargets;

  static void Describe(Fields<AttackEffect>& fields);
};

// The icons of one attack: plain, and for a card that raises or lowers its multiplier.
struct AttackIconDefinition {
  Shared<const Sprite> image, buff, nerf;

  static void Describe(Fields<AttackIconDefinition>& fields);
};

}  // namespace OrvikGames::Tamsic
