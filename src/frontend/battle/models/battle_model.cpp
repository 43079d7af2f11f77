/*
 * Finds teams, cards and card records in a BattleState and answers small questions built on those
 * lookups, such as where a team's warlord is. A failed lookup gives null, -1 or Faction::Invalid,
 * which callers have to test, while RecordOf falls back to a shared empty record. The pointers
 * lead into the state and must not outlive it.
 */
#include "frontend/battle/models/battle_model.h"

#include <algorithm>

#include "engine/log/log.h"
#include "foundation/types/element_at.h"

namespace OrvikGames::Tamsic {

const TeamData* FindTeamData(const BattleState& state, int team_index) {
  return state.battle_context ? At(state.battle_context->team_data, team_index) : nullptr;
}

const TeamState* FindTeam(const BattleState& state, int team_index) {
  return At(state.teams, team_index);
}

const CharacterState* FindCard(const TeamState& team, int card_index) {
  const CharacterState* const card = At(team.player_deck, card_index);
  // A negative index gets no warning because it is an expected value: GetTeamWarlordIndex gives -1
  // for a team without a warlord, and the model builder passes that on.
  if (!card && card_index >= 0) {
    Log::WarningFormat("The deck has {0} cards, and none with the index {1}.", team.player_deck.size(), card_index);
  }
  return card;
}

// Returns the very EmptyCharacter() object when the record is missing, so a caller can recognise
// that case by comparing with it.
const Shared<const Character>& RecordOf(const BattleState& state, const CharacterState& card) {
  const Shared<const Character>* const record = state.character_data ? state.character_data->Find(card.id) : nullptr;
  return record ? *record : Character::EmptyCharacter();
}

int GetTeamWarlordIndex(const BattleState& state, int team_index) {
  const TeamState* const team = FindTeam(state, team_index);
  if (!team) return -1;
  // The flag comes from the card's record, not from its state, and the first match in the deck
  // wins.
  const auto is_warlord = [&](const CharacterState& card) { return RecordOf(state, card)->warlord; };
  const auto found = std::ranges::find_if(team->player_deck, is_warlord);
  return found == team->player_deck.end() ? -1 : static_cast<int>(found - team->player_deck.begin());
}

Faction GetEnemyFaction(const BattleState& state, int enemy_team_index) {
  const int warlord = GetTeamWarlordIndex(state, enemy_team_index);
  if (warlord < 0) return Faction::Invalid;
  // An index of 0 or more proves that the team and the card exist, so both are indexed without a
  // check. A faction that cannot be parsed gives Invalid too.
  return ParseOrDefault(RecordOf(state, state.teams[enemy_team_index].player_deck[warlord])->faction, Faction::Invalid);
}

bool HasWarlordOnBoard(const BattleState& state, int team_index) {
  const TeamState* const team = FindTeam(state, team_index);
  return team && std::ranges::any_of(team->active_cards, [&](int index) {
           const CharacterState* const card = FindCard(*team, index);
           return card && RecordOf(state, *card)->warlord;
         });
}

bool DoesSpawnKillSkulls(const BattleState& state, GameMode game_mode) {
  const std::optional<bool> told = state.battle_context ? state.battle_context->spawn_kill_skulls : std::nullopt;
  // A value in the battle context wins, even false; without one the answer is true in every mode
  // but Campaign.
  return told.value_or(game_mode != GameMode::Campaign);
}

}  // namespace OrvikGames::Tamsic
