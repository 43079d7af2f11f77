/*
 * Brings the effects on the three attack bars into line with a model. TransitionToModel first
 * stops what the model no longer lists, then goes through the listed ones and stops or shows each
 * as needed. It awaits each step, so the block times add up. All methods work on active_effects_,
 * in which an effect is known by attack type and id together; as it changes during these steps,
 * the loops that stop effects run over copies.
 */
#include "frontend/battle/hud/attack_bar_effect_visualiser.h"

#include <algorithm>

#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/template.h"
#include "frontend/battle/visuals/one_shot_effect.h"
#include "frontend/battle/visuals/visual_databases.h"

namespace OrvikGames::Tamsic {

void AttackBarEffectVisualiser::Describe(Fields<AttackBarEffectVisualiser>& fields) {
  using Self = AttackBarEffectVisualiser;
  fields("attackBarEffectDatabase", &Self::attack_bar_effect_database_)("meleeBoostBar", &Self::melee_bar_root_);
  fields("rangedBoostBar", &Self::ranged_bar_root_)("psychicBoostBar", &Self::psychic_bar_root_);
}

Routine AttackBarEffectVisualiser::TransitionToModel(AttackBarEffectModel new_model) {
  // A model without any status effects clears all the bars.
  if (!new_model.attack_bar_status_effects) {
    co_await StopAttackBarEffects();
    co_return;
  }
  // Refers into new_model, which is passed by value and so lives in the routine across its waits.
  const AttackBarStatusEffects& effects = *new_model.attack_bar_status_effects;
  const std::vector<ActiveEffect> shown = active_effects_;
  for (const AttackType type : all_attack_types) {
    for (const ActiveEffect& effect : shown) {
      // Only effects that are gone from the list are stopped here; those listed as inactive are
      // left to the second loop.
      if (effect.attack_type != type || ForAttack(effects, type).Find(effect.id)) continue;
      co_await StopAttackBarEffect(effect.id, type);
    }
  }
  for (const AttackType type : all_attack_types) {
    for (const auto& [id, effect] : ForAttack(effects, type)) {
      if (!effect.active) {
        co_await StopAttackBarEffect(id, type);
      } else if (FindEffect(type, id) == active_effects_.end()) {
        co_await ShowAttackBarEffect(type, id);
      }
    }
  }
}

// The id is taken by value because the routine may outlast the caller's string.
Routine AttackBarEffectVisualiser::ShowAttackBarEffect(AttackType attack_type, std::string battle_effect_id) {
  if (!attack_bar_effect_database_) co_return;
  const AttackBarEffectVisualConfig& config = attack_bar_effect_database_->Get(battle_effect_id);
  const Ref<SceneObject> root = RootOf(attack_type);
  if (root && config.effect_template) {
    const auto known = FindEffect(attack_type, battle_effect_id);
    // The same effect on the same bar is replaced at once, without its ending, so there is one
    // entry for each pair of type and id.
    if (known != active_effects_.end()) {
      known->object->Destroy();
      active_effects_.erase(known);
    }
    const CopyOptions options = {.active = true};
    active_effects_.emplace_back(attack_type, battle_effect_id, root->AddCopy(*config.effect_template, options));
  }
  // The wait applies even if there was no bar or template to show.
  if (config.create_block_time > 0) co_await WaitFor(FromSeconds(config.create_block_time), ClockKind::Game);
}

Routine AttackBarEffectVisualiser::StopAttackBarEffect(std::string attack_bar_effect_id, AttackType attack_type) {
  const auto known = FindEffect(attack_type, attack_bar_effect_id);
  if (known == active_effects_.end()) co_return;
  // Copied out because erase invalidates the iterator. The entry goes before the wait, so the
  // effect counts as gone while its object is still ending.
  const Ref<SceneObject> object = known->object;
  active_effects_.erase(known);
  const float seconds = attack_bar_effect_database_->Get(attack_bar_effect_id).destroy_block_time;
  // The object gets the same time to end as this routine waits: with 0.5 both take half a second
  // of game time, with 0 there is no wait.
  EndEffect(object, seconds);
  if (seconds > 0) co_await WaitFor(FromSeconds(seconds), ClockKind::Game);
}

Routine AttackBarEffectVisualiser::StopAttackBarEffects() {
  const std::vector<ActiveEffect> shown = active_effects_;
  for (const ActiveEffect& effect : shown) co_await StopAttackBarEffect(effect.id, effect.attack_type);
}

// Gives end() if there is none. The iterator holds only until active_effects_ changes, so it must
// not be kept across a wait.
std::vector<AttackBarEffectVisualiser::ActiveEffect>::iterator AttackBarEffectVisualiser::FindEffect(
    AttackType attack_type, std::string_view id) {
  return std::ranges::find_if(active_effects_, [&](const ActiveEffect& effect) {
    return effect.attack_type == attack_type && effect.id == id;
  });
}

// An empty one for what is no attack.
const Ref<SceneObject>& AttackBarEffectVisualiser::RootOf(AttackType attack_type) const {
  // Static, because the function returns a reference that has to stay valid after the call.
  static const Ref<SceneObject> none;
  return attack_type == AttackType::Melee     ? melee_bar_root_
         : attack_type == AttackType::Ranged  ? ranged_bar_root_
         : attack_type == AttackType::Psychic ? psychic_bar_root_
                                              : none;
}

}  // namespace OrvikGames::Tamsic
