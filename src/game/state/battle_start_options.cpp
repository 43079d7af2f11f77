/*
 * Gathers what a battle needs to start, names those values for field-wise description, and decides
 * whether a matchmaking answer leads to a battle at all. RequireMatch rests on IsFound and turns
 * an answer without a match into a RequestException.
 */
#include "game/state/battle_start_options.h"

#include "engine/loop/main_loop.h"
#include "foundation/requests/request_exception.h"

namespace OrvikGames::Tamsic {

// The time stamp is read from the main loop's clock here, so it tells when the options were made,
// not when the battle scene opens.
BattleStartOptions::BattleStartOptions(std::string deck_name, FindMatchResponse find_match_response, GameMode game_mode,
                                       bool is_pvp, bool hide_trophies, int start_index)
    : deck_name(std::move(deck_name)),
      find_match_response(std::move(find_match_response)),
      game_mode(game_mode),
      start_index(start_index),
      battle_time_stamp(MainLoop::Current().Clock().Now()),
      is_pvp(is_pvp),
      hide_trophies(hide_trophies) {}

void BattleStartOptions::Describe(Fields<BattleStartOptions>& fields) {
  using Options = BattleStartOptions;
  fields("DeckName", &Options::deck_name)("FindMatchResponse", &Options::find_match_response);
  fields("GameMode", &Options::game_mode)("StartIndex", &Options::start_index);
  fields("Reconnecting", &Options::reconnecting)("BattleTimeStamp", &Options::battle_time_stamp);
  fields("IsPvp", &Options::is_pvp)("HideTrophies", &Options::hide_trophies);
  fields("PlayerId", &Options::player_id);
}

// Both parts are needed: a server without a join token counts as no match.
bool IsFound(const FindMatchResponse& match) {
  return !match.server.empty() && !match.join_token.empty();
}

void RequireMatch(const FindMatchResponse& match) {
  if (!IsFound(match)) throw RequestException("A request exception occurred.", "match_not_found");
}

}  // namespace OrvikGames::Tamsic
