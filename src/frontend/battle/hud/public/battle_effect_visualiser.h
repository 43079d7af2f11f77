#pragma once

#include <string>
#include <vector>

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/models/battle_model.h"

namespace OrvikGames::Tamsic {

struct BattleEffectVisualDatabase;

// The effects on the whole battle that are active.
struct BattleEffectsModel {
  BattleEffectsModel() = default;
  explicit BattleEffectsModel(const BattleModel& model);

  std::vector<std::string> battle_effects;
};

// Frames the screen while something affects the whole battle. One thing happens after the other.
class BattleEffectVisualiser final : public Component {
 public:
  static void Describe(Fields<BattleEffectVisualiser>& fields);

  Routine TransitionToModel(BattleEffectsModel new_model);
  Routine ShowBattleEffect(std::string battle_effect_id);
  Routine StopBattleEffect(std::string battle_effect_id);
  Routine StopBattleEffects() { return TransitionToModel({}); }

 private:
  struct ActiveEffect {
    std::string id;
    std::vector<Ref<SceneObject>> objects;
  };

  std::vector<ActiveEffect>::iterator Find(const std::string& id);

  Shared<const BattleEffectVisualDatabase> battle_effect_database_;
  std::vector<Ref<SceneObject>> screen_edge_effect_roots_, padding_effect_roots_;
  std::vector<ActiveEffect> active_effects_;
};

}  // namespace OrvikGames::Tamsic
