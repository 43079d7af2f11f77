#include "api/records/leaderboards.h"

namespace OrvikGames::Tamsic {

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

void LiveEventsLeaderboardResponse::Describe(Fields<LiveEventsLeaderboardResponse>& fields) {
  fields("leaderboards", &LiveEventsLeaderboardResponse::leaderboards);
  fields("clanLeaderboards", &LiveEventsLeaderboardResponse::clan_leaderboards);
}

}  // namespace OrvikGames::Tamsic
