/*
 * Gives the JSON names to the messages that a first-generation server sends beside the state.
 * Their keys are capitalised, while the matching records of the state use "availableAttacks" or
 * "winningTeam", so the two sets cannot stand in for each other.
 */
#include "battle/connection/state/legacy_messages.h"

namespace OrvikGames::Tamsic {

void MoveRequired::Describe(Fields<MoveRequired>& fields) {
  fields("AvailableAttacks", &MoveRequired::available_attacks);
}

void PickCardsRequired::Describe(Fields<PickCardsRequired>& fields) {
  using Self = PickCardsRequired;
  fields("ActiveCards", &Self::active_cards)("CardsAvailable", &Self::cards_available);
  fields("NumCardsToPick", &Self::num_cards_to_pick);
}

void BattleEnd::CharacterEnd::Describe(Fields<CharacterEnd>& fields) {
  fields("Usefulness", &CharacterEnd::usefulness)("Id", &CharacterEnd::id)("Dead", &CharacterEnd::dead);
}

void BattleEnd::TeamEnd::Describe(Fields<TeamEnd>& fields) {
  fields("Cards", &TeamEnd::cards);
}

void BattleEnd::Describe(Fields<BattleEnd>& fields) {
  fields("WinningTeam", &BattleEnd::winning_team)("DeadMembers", &BattleEnd::dead_members);
  // "Payload" is read as a plain string. BattleEndState::FromMessage parses the JSON inside it
  // later.
  fields("Teams", &BattleEnd::teams)("Payload", &BattleEnd::payload);
}

}  // namespace OrvikGames::Tamsic
