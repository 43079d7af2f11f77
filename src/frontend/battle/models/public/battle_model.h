#pragma once

#include "battle/connection/state/battle_state.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// What the screen of a battle shows: a state of the battle, and what the player is thinking of.
struct BattleModel {
  Shared<const Tamsic::BattleState> battle_state = std::make_shared<Tamsic::BattleState>();
  // The attack that is previewed, or was chosen last.
  AttackType current_attack_type = AttackType::Invalid;
  bool is_previewing_attack = false;
};

// What a state tells of its teams. An index that it does not have is logged where a server has sent it, and is then
// nobody.

// Null if there is no such team.
const TeamData* FindTeamData(const BattleState& state, int team_index);
const TeamState* FindTeam(const BattleState& state, int team_index);
// Null for an empty place, too.
const CharacterState* FindCard(const TeamState& team, int card_index);

// The record of a card, or an empty one, since its numbers come from the state.
const Shared<const Character>& RecordOf(const BattleState& state, const CharacterState& card);
// Its card index; -1 if it has none.
int GetTeamWarlordIndex(const BattleState& state, int team_index);
Faction GetEnemyFaction(const BattleState& state, int enemy_team_index);
bool HasWarlordOnBoard(const BattleState& state, int team_index);
// Whether defeated cards count as kills in this battle.
bool DoesSpawnKillSkulls(const BattleState& state, GameMode game_mode);

}  // namespace OrvikGames::Tamsic
