/*
 * Describes the leaderboards of live events and finds the entry of a player or a clan in one. Both
 * searches share a helper that is told which id member to compare.
 */
#include "api/records/leaderboards.h"

#include <algorithm>

namespace OrvikGames::Tamsic {
namespace {

// Gives the first match in list order, or null. The pointer leads into the vector itself, so it
// must not be used after the entries change or go away.
const LeaderboardEntry* Find(const std::vector<LeaderboardEntry>& entries, std::string LeaderboardEntry::*id_of,
                             const std::string& id) {
  const auto entry = std::ranges::find(entries, id, id_of);
  // An empty id finds nothing; otherwise it would match the first entry whose own id is empty.
  return id.empty() || entry == entries.end() ? nullptr : &*entry;
}

}  // namespace

void LeaderboardEntry::Describe(Fields<LeaderboardEntry>& fields) {
  using Self = LeaderboardEntry;
  fields("profile", &Self::profile)("score", &Self::score)("position", &Self::position);
  fields("percentilePosition", &Self::percentile_position)("playerId", &Self::player_id);
  fields("playerName", &Self::player_name)("clanId", &Self::clan_id)("clanName", &Self::clan_name);
  fields("clanIcon", &Self::clan_icon)("tier", &Self::tier);
}

void LeaderboardBracket::Describe(Fields<LeaderboardBracket>& fields) {
  fields("bracket", &LeaderboardBracket::bracket)("entries", &LeaderboardBracket::entries);
}

void LiveEventLeaderboard::Describe(Fields<LiveEventLeaderboard>& fields) {
  using Self = LiveEventLeaderboard;
  fields("brackets", &Self::brackets)("entries", &Self::entries)("playerClan", &Self::player_clan);
}

// Searches the leaderboard's own entries, not those inside its brackets.
const LeaderboardEntry* LiveEventLeaderboard::EntryOfPlayer(const std::string& player_id) const {
  return Find(entries, &LeaderboardEntry::player_id, player_id);
}

const LeaderboardEntry* LiveEventLeaderboard::EntryOfClan(const std::string& clan_id) const {
  return Find(entries, &LeaderboardEntry::clan_id, clan_id);
}

void LiveEventsLeaderboardResponse::Describe(Fields<LiveEventsLeaderboardResponse>& fields) {
  fields("leaderboards", &LiveEventsLeaderboardResponse::leaderboards);
  fields("clanLeaderboards", &LiveEventsLeaderboardResponse::clan_leaderboards);
}

}  // namespace OrvikGames::Tamsic
