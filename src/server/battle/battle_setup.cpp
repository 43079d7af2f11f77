/*
 * Names the JSON members of a battle's setup, moves and record, and lets a setup take over what a
 * script tells.
 */
#include "server/battle/battle_setup.h"

#include "server/battle/i_match_book.h"
#include "server/world/cards.h"

namespace OrvikGames::Tamsic {

void BattleSide::Describe(Fields<BattleSide>& fields) {
  fields("player", &BattleSide::player)("deck", &BattleSide::deck);
  fields("playsByItself", &BattleSide::plays_by_itself)("goesEasy", &BattleSide::goes_easy);
}

void BattleSetup::Describe(Fields<BattleSetup>& fields) {
  using Self = BattleSetup;
  fields("seed", &Self::seed)("sides", &Self::sides)("modifiers", &Self::modifiers);
  fields("turnSeconds", &Self::turn_seconds)("startsAt", &Self::starts_at);
  fields("cardDeath", &Self::card_death)("paysSkulls", &Self::pays_skulls)("script", &Self::script);
}

// Expects two teams, as BattleScript::Parse ensures. Decks, modifiers and turn_seconds are
// replaced, even by empty ones, while seed, starts_at, card_death and pays_skulls stay as they
// were.
void BattleSetup::Follow(const BattleScript& told) {
  for (int index = 0; index < 2; ++index) {
    // Binds by position, so these names must follow the order of the members in ScriptedTeam.
    const auto& [deck, level, player] = told.teams[index];
    BattleSide& side = sides[index];
    side.deck.clear();
    for (const std::string& name : deck) side.deck.push_back({World::CardNamed(name), level});
    // Goes on top of the player that the side already has: members that the script does not name
    // keep their values.
    ApplyChange(side.player, player);
  }
  modifiers = told.modifiers;
  turn_seconds = told.turn_seconds;
  script = told;
}

void BattleMove::Describe(Fields<BattleMove>& fields) {
  using Self = BattleMove;
  fields("kind", &Self::kind)("team", &Self::team)("attack", &Self::attack)("cards", &Self::cards)("at", &Self::at);
}

void BattleRecord::Describe(Fields<BattleRecord>& fields) {
  using Self = BattleRecord;
  fields("setup", &Self::setup)("team", &Self::team)("moves", &Self::moves)("opponentToken", &Self::opponent_token);
}

void Describe(EnumNames<BattleMove::Kind>& names) {
  using enum BattleMove::Kind;
  names(Attack, "Attack")(Deploy, "Deploy")(Concede, "Concede")(TimeOut, "TimeOut").WrittenByName();
}

}  // namespace OrvikGames::Tamsic
