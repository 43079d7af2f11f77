#include "frontend/battle/hud/attack_bar_effect_visualiser.h"

namespace OrvikGames::Tamsic {

void AttackBarEffectVisualiser::Describe(Fields<AttackBarEffectVisualiser>&) {}

Routine AttackBarEffectVisualiser::TransitionToModel(AttackBarEffectModel) {
  co_return;
}

Routine AttackBarEffectVisualiser::ShowAttackBarEffect(AttackType, std::string) {
  co_return;
}

Routine AttackBarEffectVisualiser::StopAttackBarEffects() {
  co_return;
}

}  // namespace OrvikGames::Tamsic
