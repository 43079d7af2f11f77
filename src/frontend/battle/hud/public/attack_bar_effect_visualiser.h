#pragma once

#include <string>

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/models/team_model.h"

namespace OrvikGames::Tamsic {

struct AttackBarEffectModel {
  AttackBarEffectModel() = default;
  explicit AttackBarEffectModel(const TeamModel& team) : attack_bar_status_effects(team.attack_bar_status_effects) {}

  Shared<const AttackBarStatusEffects> attack_bar_status_effects;
};

// Shows on the bars of a team what holds its attacks up or down.
class AttackBarEffectVisualiser final : public Component {
 public:
  static void Describe(Fields<AttackBarEffectVisualiser>& fields);

  Routine TransitionToModel(AttackBarEffectModel new_model);
  Routine ShowAttackBarEffect(AttackType attack_type, std::string battle_effect_id);
  Routine StopAttackBarEffects();
};

}  // namespace OrvikGames::Tamsic
