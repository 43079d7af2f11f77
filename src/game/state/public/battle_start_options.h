#pragma once

#include <string>

#include "api/records/matchmaking.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// What travels with the request for a battle. It is also kept in a file, for coming back to that battle.
struct BattleStartOptions {
  BattleStartOptions() = default;
  // Stamped with the present time.
  BattleStartOptions(std::string deck_name, FindMatchResponse find_match_response, GameMode game_mode, bool is_pvp,
                     bool hide_trophies, int start_index = -1);

  static void Describe(Fields<BattleStartOptions>& fields);

  // Or the id of the event, stage or training battle that it belongs to.
  std::string deck_name;
  FindMatchResponse find_match_response;
  GameMode game_mode = GameMode::War;
  // Of the first change of the battle's state that is played; -1 for a new battle.
  int start_index = -1;
  bool reconnecting = false;
  Instant battle_time_stamp;
  bool is_pvp = false;
  bool hide_trophies = false;
  // Whose battle it is; known once it is in the file.
  std::string player_id;
};

// An answer without a place to fight at says that there is nobody to fight against.
bool IsFound(const FindMatchResponse& match);
// Throws a RequestException then.
void RequireMatch(const FindMatchResponse& match);

}  // namespace OrvikGames::Tamsic
