#pragma once

#include <string>

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/models/battle_model.h"

namespace OrvikGames::Tamsic {

// The effects on the whole battle that are active.
struct BattleEffectsModel {
  BattleEffectsModel() = default;
  explicit BattleEffectsModel(const BattleModel& model);

  std::vector<std::string> battle_effects;
};

// Frames the screen while something affects the whole battle.
class BattleEffectVisualiser final : public Component {
 public:
  static void Describe(Fields<BattleEffectVisualiser>& fields);

  Routine TransitionToModel(BattleEffectsModel new_model);
  Routine ShowBattleEffect(std::string battle_effect_id);
  Routine StopBattleEffects();
};

}  // namespace OrvikGames::Tamsic
