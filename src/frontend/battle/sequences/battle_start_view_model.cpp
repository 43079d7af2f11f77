#include "frontend/battle/sequences/battle_start_view_model.h"

namespace OrvikGames::Tamsic {

void BattleStartViewModel::Describe(Fields<BattleStartViewModel>&) {}

Routine BattleStartViewModel::ShowStates(Shared<const BattleState>, int, bool, bool) {
  co_return;
}

}  // namespace OrvikGames::Tamsic
