#pragma once

#include "engine/routines/routines.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/board/i_ready_renderer.h"
#include "frontend/battle/hud/team_panel_view_model.h"
#include "frontend/battle/models/battle_model.h"

namespace OrvikGames::Tamsic {

class EndOfTurnBoostViewModel;
class IAudioService;
class IConfigService;
class MoveSelectedViewModel;
class MoveTimeoutViewModel;
class OpponentsTurnViewModel;
class TeamDeployingViewModel;
class TeamSurrenderedViewModel;
class YourTurnViewModel;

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

 private:
  void OnEnable() override;

  Routine TriggerOpponentsTurnBanner();
  Routine HideBoost();

  Need<IAudioService> audio_{this};
  Need<IConfigService> config_{this};

  Ref<YourTurnViewModel> your_turn_view_model_;
  Ref<OpponentsTurnViewModel> opponents_turn_view_model_;
  Ref<MoveSelectedViewModel> move_selected_view_model_;
  Ref<TeamSurrenderedViewModel> team_surrendered_view_model_;
  Ref<TeamDeployingViewModel> team_deploying_view_model_;
  Ref<MoveTimeoutViewModel> move_timeout_view_model_;
  Ref<EndOfTurnBoostViewModel> end_of_turn_boost_view_model_;
  // In seconds, once all has been shown. The next turn is announced soon.
  float end_of_turn_boost_banner_lifetime_ = 0.3f;

  int player_team_index_ = -1, enemy_team_index_ = -1;
  int opponents_turn_time_seconds_ = 0;
  RoutineHandle opponents_turn_, strike_, boost_end_;
};

}  // namespace OrvikGames::Tamsic
