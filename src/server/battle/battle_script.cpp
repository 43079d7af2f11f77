/*
 * Reads battle scripts from JSON text and refuses those that break its demands, so that a mistake
 * shows when the scripts are loaded and not in the middle of a battle. Parse checks the teams
 * before the steps, since the checks of a step index both teams and need the sizes of their decks.
 * Changes to the state stay JSON in the result; here they are only tried out on sample records.
 * BattleScripts runs all this once and keeps the list.
 */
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

// Turns a logic_error from the lookup into a JsonError, so that a wrong name looks to callers like
// other mistakes in a script.
const Character& CardWithName(const std::string& name) try {
  return World::Card(World::CardNamed(name));
} catch (const std::logic_error& error) {
  throw JsonError(error.what());
}

template <class Record>
Record Changed(Record record, const Json& change) {
  ApplyChange(record, change);
  return record;
}

// The rules count on some members, and on the numbers of cards.
void CheckTeam(const Json& change, int deck_size) {
  // The sample begins with values that pass, so a change is refused only for what it sets itself.
  // With a deck of 4 cards, active_cards of 0, -1, 3 pass, while 0, 1, 4 fail, as does a list of
  // two.
  const TeamState team = Changed(TeamState{.active_cards = {-1, -1, -1},
                                           .attack_multipliers = AttackMultipliers(),
                                           .current_tokens = 0,
                                           .current_token_probability = 0},
                                 change);
  const auto is_card = [&](int index) { return index >= 0 && index < deck_size; };
  const auto fits_slot = [&](int index) { return index == -1 || is_card(index); };
  Demand(team.active_cards.size() == 3 && std::ranges::all_of(team.active_cards, fits_slot), "no such active cards");
  Demand(std::ranges::all_of(team.hand, is_card), "no such cards in the hand");
  Demand(team.player_deck.empty() && team.attack_multipliers && team.current_tokens && team.current_token_probability,
         "something is missing in a team");
}

void CheckCard(const Json& change) {
  const CharacterState card = Changed(
      CharacterState{.melee = AttackStat(), .ranged = AttackStat(), .psychic = AttackStat(), .wounds = WoundsStat()},
      change);
  Demand(card.uid.empty() && card.id.empty() && card.melee && card.ranged && card.psychic && card.wounds,
         "something is missing in a card");
}

void Check(const ScriptStep& step, const std::vector<ScriptedTeam>& teams) {
  const BattleState state = Changed(BattleState(), step.battle);
  Demand(state.teams.empty() && !state.character_data && !state.battle_end && state.initiative_team == 0,
         "teams, cards, turns and the end have places of their own");
  for (const auto& [index, change] : step.teams) {
    Demand(index == "0" || index == "1", "there are only the teams 0 and 1");
    // The comparison gives 0 or 1 as the place in teams. The demand above and the check for two
    // teams in Parse keep that place valid.
    CheckTeam(change, static_cast<int>(teams[index == "1"].deck.size()));
  }
  for (const auto& [uid, change] : step.cards) CheckCard(change);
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
    // The result is dropped, as reading it is the check.
    FromJson<TeamData>(team.player);
    for (const std::string& name : team.deck) {
      // Compares addresses: only the first name lies at data(), so its card must be a warlord and
      // the others must not. The loop has to go by reference, as a copy would never match.
      Demand(CardWithName(name).warlord == (&name == team.deck.data()), "the warlord, and no other, comes first");
    }
  }
  for (const auto& [name, change] : script.characters) {
    CardWithName(name);
    FromJson<Character>(change);
  }
  Demand(script.winner == 0 || script.winner == 1, "there are only the teams 0 and 1");
  for (const ScriptStep& step : script.steps) Check(step, script.teams);
  return script;
}

const std::vector<BattleScript>& BattleScripts() {
  // Made at the first call. If a script throws, nothing is kept, and the next call starts again.
  static const std::vector<BattleScript> scripts = [] {
    std::vector<BattleScript> made;
    for (const std::string_view file : ScriptFiles()) made.push_back(BattleScript::Parse(file));
    return made;
  }();
  return scripts;
}

}  // namespace OrvikGames::Tamsic
