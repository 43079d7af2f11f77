/*
 * Turns a battle state into what the versus screen shows, with each deck split into a warlord and
 * his bodyguards. The name plates and the finishing delegate are left for the caller to set.
 */
#include "frontend/battle/sequences/versus_sequence_model.h"

#include "frontend/battle/models/battle_model.h"

namespace OrvikGames::Tamsic {

DeckInfo::DeckInfo(const BattleState& state, int team_index) {
  if (const TeamData* const data = FindTeamData(state, team_index)) {
    player_id = data->player_id;
    player_name = data->name;
    faction = data->faction;
    trophy_count = data->trophy_count;
  }
  const TeamState* const team = FindTeam(state, team_index);
  if (!team) return;
  for (const CharacterState& card : team->player_deck) {
    const Character& record = *RecordOf(state, card);
    // The first warlord with an id is kept; a further one is dropped and does not join the
    // bodyguards. Cards without an id are skipped.
    if (!record.warlord) {
      if (!record.id.empty()) bodyguards.push_back({record.id, record.initiative});
    } else if (warlord.id.empty()) {
      warlord = {record.id, record.initiative};
    }
  }
}

VersusSequenceModel::VersusSequenceModel(const BattleState& state, int player_team_index, int enemy_team_index)
    : player_deck(state, player_team_index),
      enemy_deck(state, enemy_team_index),
      player_goes_first(state.initiative_team == player_team_index) {}

}  // namespace OrvikGames::Tamsic
