#include "battle_events.h"

namespace OrvikGames::Tamsic {

void BattleEvents::Describe(Fields<BattleEvents>&) {}

void BattleEvents::Begin(int, int) {}

Routine BattleEvents::TriggerYourTurnBanner(Shared<const BattleState>, int) {
  co_return;
}

void BattleEvents::EndOpponentsTurn() {}

Routine BattleEvents::HandleMoveSelected(Shared<const BattleState>) {
  co_return;
}

Routine BattleEvents::HandleTeamSurrender(Shared<const BattleState>) {
  co_return;
}

Routine BattleEvents::HandleTeamDeploying(Shared<const BattleState>, int) {
  co_return;
}

void BattleEvents::HandleTeamStrike(const BattleState&, int) {}

Routine BattleEvents::HandleEndOfTurnBoost(MultiplierChanges, Ref<TeamPanelViewModel>) {
  co_return;
}

}  // namespace OrvikGames::Tamsic
