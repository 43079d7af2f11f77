#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "battle/connection/state/battle_state.h"

namespace OrvikGames::Tamsic {

// Sets those members of a record that a script names.
template <Record T>
void ApplyChange(T& record, const Json& change) {
  if (!change.IsNull()) value_type_of<T>.Read(change, &record);
}

// A team of a scripted battle.
struct ScriptedTeam {
  // Names of cards, the warlord first. They are drawn in this order.
  std::vector<std::string> deck;
  int level = 0;
  Json player;  // what differs in its TeamData

  static void Describe(Fields<ScriptedTeam>& fields);
};

// What is told next, all at once. Each Json names members of a record of the state, and what they are from now on. The
// rules go on from there, and work out again what is theirs.
struct ScriptStep {
  Json battle;                          // of the BattleState
  OrderedMap<std::string, Json> teams;  // of a TeamState, by "0" and "1"
  OrderedMap<std::string, Json> cards;  // of a CharacterState, by their uids: "1.0" is the enemy's warlord

  // Then it is this team's turn, and the script goes on after it.
  std::optional<int> turn;
  // How the server behaves meanwhile. If it is its own turn, it can also give up, or let its time run out.
  bool gives_up = false, runs_out_of_time = false;
  int thinking_seconds = 0, ping_milliseconds = 0;

  static void Describe(Fields<ScriptStep>& fields);
};

// A battle that shows something certain, for developers. It begins with three bodyguards of each team on the board, and
// is over after the last step. Without steps it is an ordinary one.
struct BattleScript {
  std::string name;
  std::vector<ScriptedTeam> teams;           // the player's, then the enemy's
  BattleContext context;                     // but for the teams
  OrderedMap<std::string, Json> characters;  // what differs in the records of cards, by their names
  std::vector<std::string> modifiers;
  std::optional<int> turn_seconds;
  std::vector<ScriptStep> steps;
  int winner = 0;
  BattleEndPayload payload;

  static void Describe(Fields<BattleScript>& fields);

  // Throws JsonError for whatever would not work in a battle.
  static BattleScript Parse(std::string_view text);
};

// Those that the server offers, by name.
const std::vector<BattleScript>& BattleScripts();

}  // namespace OrvikGames::Tamsic
