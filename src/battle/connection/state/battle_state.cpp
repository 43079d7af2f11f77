/*
 * Gives the JSON names to the state of a battle and to the records directly inside it. BattleState
 * is the root: its fields lead to the context, the latest events, the teams and the battle
 * effects, whose own Describe methods name the next level down. The strings are the format shared
 * with the server, so they must stay as they are even when a member is renamed.
 */
#include "battle/connection/state/battle_state.h"

namespace OrvikGames::Tamsic {

void TeamData::Describe(Fields<TeamData>& fields) {
  using Self = TeamData;
  fields("playerId", &Self::player_id)("name", &Self::name)("trophies", &Self::trophy_count)("faction", &Self::faction);
  fields("customisations", &Self::customisations)("customTitle", &Self::custom_title);
  fields("showTurnBanner", &Self::show_turn_banner)("showDeployingBanner", &Self::show_deploying_banner);
  fields("showDeployingHand", &Self::show_deploying_hand);
}

void BattleContext::Describe(Fields<BattleContext>& fields) {
  using Self = BattleContext;
  fields("themeId", &Self::theme_id)("spawnKillSkulls", &Self::spawn_kill_skulls)("teamData", &Self::team_data);
  fields("cardDeath", &Self::card_death);
}

void MoveSelected::Describe(Fields<MoveSelected>& fields) {
  using Self = MoveSelected;
  fields("id", &Self::id)("team", &Self::team)("attack", &Self::attack);
}

void TeamSurrendered::Describe(Fields<TeamSurrendered>& fields) {
  fields("id", &TeamSurrendered::id)("team", &TeamSurrendered::team);
}

void EndOfTurnBoost::Describe(Fields<EndOfTurnBoost>& fields) {
  using Self = EndOfTurnBoost;
  // The team goes by "teamIndex" here, but by "team" in MoveSelected and TeamSurrendered.
  fields("id", &Self::id)("teamIndex", &Self::team_index)("attackTypes", &Self::attack_types);
}

void BattleEffectState::Describe(Fields<BattleEffectState>& fields) {
  fields("active", &BattleEffectState::active)("traitId", &BattleEffectState::trait_id);
}

void BattleState::Describe(Fields<BattleState>& fields) {
  using Self = BattleState;
  // update_index is deliberately absent from these fields: it numbers the batch of changes and is
  // not a node of the JSON, so no key can fill it.
  fields("battleContext", &Self::battle_context)("setupFinished", &Self::setup_finished);
  fields("initiativeTeam", &Self::initiative_team)("inputRequired", &Self::input_required);
  fields("battleEnd", &Self::battle_end)("moveSelected", &Self::move_selected);
  fields("teamSurrendered", &Self::team_surrendered)("endOfTurnBoost", &Self::end_of_turn_boost);
  fields("characterData", &Self::character_data)("teams", &Self::teams)("battleEffects", &Self::battle_effects);
}

}  // namespace OrvikGames::Tamsic
