/*
 * Gives the records of a battle's end their JSON names and builds a BattleEndState from a
 * first-generation BattleEnd message. FromMessage copies the winner, dead members and teams, then
 * parses the message's payload text and reads it through the same "payload" field that Describe
 * registers. What does not fit is collected and logged, so a bad payload never costs the result
 * itself.
 */
#include "battle/connection/state/battle_end_state.h"

#include "engine/log/log.h"

namespace OrvikGames::Tamsic {

void CardEnd::Describe(Fields<CardEnd>& fields) {
  fields("id", &CardEnd::id)("dead", &CardEnd::dead);
}

void TeamEnd::Describe(Fields<TeamEnd>& fields) {
  fields("cards", &TeamEnd::cards);
}

void InventoryItem::Describe(Fields<InventoryItem>& fields) {
  fields("quantity", &InventoryItem::quantity)("slot", &InventoryItem::slot);
}

void TeamEndPayload::Describe(Fields<TeamEndPayload>& fields) {
  using Self = TeamEndPayload;
  // Some keys differ from their members, as "currency" does from awarded_currency. Renaming a
  // member is harmless, but changing a string changes the JSON format.
  fields("currency", &Self::awarded_currency)("inventory", &Self::inventory_items);
  fields("playerTrophyDelta", &Self::trophy_delta)("trophyFaction", &Self::trophy_faction);
  fields("playerCampaignScoreDelta", &Self::campaign_score_delta);
}

void BattleEndPayload::Describe(Fields<BattleEndPayload>& fields) {
  fields("teamPayloads", &BattleEndPayload::team_end_payloads);
  fields("defeatedCharacters", &BattleEndPayload::defeated_characters);
}

void BattleEndState::Describe(Fields<BattleEndState>& fields) {
  using Self = BattleEndState;
  fields("winningTeam", &Self::winning_team)("deadMembers", &Self::dead_members)("teams", &Self::teams);
  fields("payload", &Self::payload);
}

TeamEnd TeamEnd::FromMessage(const BattleEnd::TeamEnd& message) {
  TeamEnd team;
  for (const BattleEnd::CharacterEnd& card : message.cards) team.cards.push_back(CardEnd::FromMessage(card));
  return team;
}

BattleEndState BattleEndState::FromMessage(const BattleEnd& message) {
  // Filled by position, so winning_team and dead_members must stay the first two members of
  // BattleEndState. The payload starts out unset.
  BattleEndState end = {message.winning_team, message.dead_members};
  for (const BattleEnd::TeamEnd& team : message.teams) end.teams.push_back(TeamEnd::FromMessage(team));
  // Empty text is not JSON. Returning here leaves the payload unset without a warning.
  if (message.payload.empty()) return end;

  std::vector<JsonError> misfits;
  try {
    // The name must be the one registered in Describe, as the result of Find is used at once.
    RecordTypeOf<BattleEndState>().Find("payload")->ReadWhatFits(Json::Parse(message.payload), &end, misfits);
  } catch (const JsonError& error) {
    misfits.push_back(error.Under(".payload"));
  }
  for (const JsonError& misfit : misfits)
    Log::WarningFormat("BattleEndState::FromMessage: Left out {0}", misfit.what());
  return end;
}

}  // namespace OrvikGames::Tamsic
