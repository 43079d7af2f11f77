#include "frontend/battle/hud/battle_effect_visualiser.h"

namespace OrvikGames::Tamsic {

BattleEffectsModel::BattleEffectsModel(const BattleModel&) {}

void BattleEffectVisualiser::Describe(Fields<BattleEffectVisualiser>&) {}

Routine BattleEffectVisualiser::TransitionToModel(BattleEffectsModel) {
  co_return;
}

Routine BattleEffectVisualiser::ShowBattleEffect(std::string) {
  co_return;
}

Routine BattleEffectVisualiser::StopBattleEffects() {
  co_return;
}

}  // namespace OrvikGames::Tamsic
