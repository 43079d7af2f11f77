#include "frontend/battle/sequences/install.h"

#include "engine/scene/installation.h"
#include "frontend/battle/sequences/battle_end_view_model.h"

namespace OrvikGames::Tamsic {

void InstallBattleSequences(Installation& game) {
  game.Components<BattleEndViewModel>();
}

}  // namespace OrvikGames::Tamsic
