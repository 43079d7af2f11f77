#pragma once

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/board/i_ready_renderer.h"
#include "frontend/battle/hud/team_panel_view_model.h"
#include "frontend/battle/models/battle_model.h"

namespace OrvikGames::Tamsic {

// Announces what happens between two states of a battle: whose turn it is, what the opponent has chosen, that he
// deploys or gives up, whose time has run out, what grows stronger. Each ends when the next thing may be shown.
class BattleEvents final : public Component {
 public:
  static void Describe(Fields<BattleEvents>& fields);

  // For a new battle.
  void Begin(int player_team_index, int enemy_team_index);

  // Also has the player told that the opponent is still thinking, if that takes him some time.
  Routine TriggerYourTurnBanner(Shared<const BattleState> state, int team_index);
  // With the first state that does not ask the opponent for a move.
  void EndOpponentsTurn();
  Routine HandleMoveSelected(Shared<const BattleState> state);
  Routine HandleTeamSurrender(Shared<const BattleState> state);
  // Of no team: nobody deploys any more.
  Routine HandleTeamDeploying(Shared<const BattleState> state, int team_index);
  // Nobody need wait for this one.
  void HandleTeamStrike(const BattleState& state, int team_index);
  Routine HandleEndOfTurnBoost(MultiplierChanges boosts, Ref<TeamPanelViewModel> panel);
};

}  // namespace OrvikGames::Tamsic
