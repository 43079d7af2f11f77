#pragma once

#include <string>
#include <vector>

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/models/team_model.h"

namespace OrvikGames::Tamsic {

struct AttackBarEffectVisualDatabase;

struct AttackBarEffectModel {
  AttackBarEffectModel() = default;
  explicit AttackBarEffectModel(const TeamModel& team) : attack_bar_status_effects(team.attack_bar_status_effects) {}

  Shared<const AttackBarStatusEffects> attack_bar_status_effects;
};

// Shows on the bars of a team what holds its attacks up or down. One effect comes or goes after the other, and each
// holds whoever waits for as long as its configuration says.
class AttackBarEffectVisualiser final : public Component {
 public:
  static void Describe(Fields<AttackBarEffectVisualiser>& fields);

  Routine TransitionToModel(AttackBarEffectModel new_model);
  Routine ShowAttackBarEffect(AttackType attack_type, std::string battle_effect_id);
  Routine StopAttackBarEffect(std::string attack_bar_effect_id, AttackType attack_type);
  Routine StopAttackBarEffects();

 private:
  struct ActiveEffect {
    AttackType attack_type;
    std::string id;
    Ref<SceneObject> object;
  };
  std::vector<ActiveEffect>::iterator FindEffect(AttackType attack_type, std::string_view id);
  const Ref<SceneObject>& RootOf(AttackType attack_type) const;

  Shared<const AttackBarEffectVisualDatabase> attack_bar_effect_database_;
  Ref<SceneObject> melee_bar_root_, ranged_bar_root_, psychic_bar_root_;
  std::vector<ActiveEffect> active_effects_;
};

}  // namespace OrvikGames::Tamsic
