#include "frontend/battle/sequences/versus_sequence_model.h"

#include "battle/connection/state/battle_state.h"

namespace OrvikGames::Tamsic {

VersusSequenceModel::VersusSequenceModel(const BattleState& state, int player_team_index, int /*enemy_team_index*/)
    : player_goes_first(state.initiative_team == player_team_index) {}

}  // namespace OrvikGames::Tamsic
