#include "frontend/battle/sequences/battle_end_view_model.h"

#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void BattleEndViewModel::Describe(Fields<BattleEndViewModel>& /*fields*/) {}

Routine BattleEndViewModel::ShowVisualisation(Shared<const BattleEndState>, BattleModel, Terms) {
  return {};
}

}  // namespace OrvikGames::Tamsic
