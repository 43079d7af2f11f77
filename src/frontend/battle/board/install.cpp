#include "frontend/battle/board/install.h"

#include "engine/scene/installation.h"
#include "frontend/battle/board/battle_team_view_model.h"
#include "frontend/battle/board/card_interaction_visualiser.h"
#include "frontend/battle/board/ensure_board_visible.h"

namespace OrvikGames::Tamsic {

void InstallBattleBoard(Installation& game) {
  game.Components<BattleTeamViewModel, CardInteractionVisualiser, CardSlot, CardViewModel>();
  game.Components<EnsureBoardVisible>();
}

void InstallBattleBoardTemplates(Bindings& bindings) {
  bindings.PerRequest(FromTemplate<CardViewModel>("battle/card"));
}

}  // namespace OrvikGames::Tamsic
