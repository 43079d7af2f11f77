/*
 * Ties the battle modes to the names that stand for them in text.
 */
#include "frontend/menu/i_battle_screen_service.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<BattleMode>& names) {
  using enum BattleMode;
  names(Casual, "Casual")(Ranked, "Ranked")(Tamsic, "Tamsic")(Training, "Training");
}

}  // namespace OrvikGames::Tamsic
