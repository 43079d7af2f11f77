#include "server/battle/battle_script.h"

#include <algorithm>
#include <span>
#include <stdexcept>

#include "server/world/cards.h"

namespace OrvikGames::Tamsic {

// The files of the folder "scripts".
std::span<const std::string_view> ScriptFiles();

namespace {

void Demand(bool condition, const char* problem) {
  if (!condition) throw JsonError(problem);
}

const Character& CardWithName(const std::string& name) try {
  return World::Card(World::CardNamed(name));
} catch (const std::logic_error& error) {
  throw JsonError(error.what());
}

void Check(const ScriptStep& step) {
  FromJson<BattleState>(step.battle);
  for (const auto& [index, change] : step.teams) FromJson<TeamState>(change);
  for (const auto& [uid, change] : step.cards) FromJson<CharacterState>(change);
  Demand(!step.turn || *step.turn == 0 || *step.turn == 1, "there are only the teams 0 and 1");
}

}  // namespace

void ScriptedTeam::Describe(Fields<ScriptedTeam>& fields) {
  fields("deck", &ScriptedTeam::deck)("level", &ScriptedTeam::level)("player", &ScriptedTeam::player);
}

void ScriptStep::Describe(Fields<ScriptStep>& fields) {
  using Self = ScriptStep;
  fields("battle", &Self::battle)("teams", &Self::teams)("cards", &Self::cards)("turn", &Self::turn);
  fields("givesUp", &Self::gives_up)("runsOutOfTime", &Self::runs_out_of_time);
  fields("thinkingSeconds", &Self::thinking_seconds)("pingMilliseconds", &Self::ping_milliseconds);
}

void BattleScript::Describe(Fields<BattleScript>& fields) {
  using Self = BattleScript;
  fields("name", &Self::name)("teams", &Self::teams)("context", &Self::context)("characters", &Self::characters);
  fields("modifiers", &Self::modifiers)("turnSeconds", &Self::turn_seconds)("steps", &Self::steps);
  fields("winner", &Self::winner)("payload", &Self::payload);
}

BattleScript BattleScript::Parse(std::string_view text) {
  constexpr std::size_t smallest_deck = 4;
  BattleScript script = FromJsonText<BattleScript>(text);
  Demand(script.teams.size() == 2, "a battle has two teams");
  for (const ScriptedTeam& team : script.teams) {
    Demand(team.deck.size() >= smallest_deck, "a deck needs a warlord and three bodyguards");
    FromJson<TeamData>(team.player);
    for (const std::string& name : team.deck) {
      Demand(CardWithName(name).warlord == (&name == team.deck.data()), "the warlord, and no other, comes first");
    }
  }
  for (const auto& [name, change] : script.characters) {
    CardWithName(name);
    FromJson<Character>(change);
  }
  Demand(script.winner == 0 || script.winner == 1, "there are only the teams 0 and 1");
  std::ranges::for_each(script.steps, &Check);
  return script;
}

const std::vector<BattleScript>& BattleScripts() {
  static const std::vector<BattleScript> scripts = [] {
    std::vector<BattleScript> made;
    for (const std::string_view file : ScriptFiles()) made.push_back(BattleScript::Parse(file));
    return made;
  }();
  return scripts;
}

}  // namespace OrvikGames::Tamsic
