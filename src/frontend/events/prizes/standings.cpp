/*
 * Picks the board for a tab and finds the player, or his clan, on it.
 */
#include "standings.h"

#include "api/records/leaderboards.h"

#include "board_models.h"

namespace OrvikGames::Tamsic {

const LiveEventLeaderboard* Standings::Board(LeaderboardScreenTab tab) const {
  // The pointer is borrowed: it is valid only while the standings or others share the board.
  return (tab == LeaderboardScreenTab::Clan ? clans : players).get();
}

std::string Standings::ClanOnBoard() const {
  return clans && clans->player_clan ? clans->player_clan->clan_id : "";
}

bool Standings::IsOwn(const LeaderboardEntry& entry, LeaderboardScreenTab tab) const {
  // The test for an empty id matters, as without a clan ClanOnBoard is empty too and the two would
  // match.
  if (tab == LeaderboardScreenTab::Clan) return !entry.clan_id.empty() && entry.clan_id == ClanOnBoard();
  return !entry.player_id.empty() && entry.player_id == player_id;
}

const LeaderboardEntry* Standings::OwnEntry(LeaderboardScreenTab tab) const {
  const LiveEventLeaderboard* const board = Board(tab);
  if (!board) return nullptr;
  return tab == LeaderboardScreenTab::Clan ? board->EntryOfClan(ClanOnBoard()) : board->EntryOfPlayer(player_id);
}

}  // namespace OrvikGames::Tamsic
