#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/clans.h"
#include "api/records/rewards.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

struct LeaderboardEntry {
  std::string profile;
  int score = 0, position = 0, percentile_position = 0;
  std::string player_id, player_name;
  std::string clan_id, clan_name, clan_icon;
  std::optional<int> tier;  // which of the brackets

  static void Describe(Fields<LeaderboardEntry>& fields);
};

struct LeaderboardBracket {
  LeaderboardBracketData bracket;
  std::vector<LeaderboardEntry> entries;

  static void Describe(Fields<LeaderboardBracket>& fields);
};

struct LiveEventLeaderboard {
  std::vector<LeaderboardBracket> brackets;
  std::vector<LeaderboardEntry> entries;  // around the player
  std::optional<ClanWidget> player_clan;

  // Null for whoever has none.
  const LeaderboardEntry* EntryOfPlayer(const std::string& player_id) const;
  const LeaderboardEntry* EntryOfClan(const std::string& clan_id) const;

  static void Describe(Fields<LiveEventLeaderboard>& fields);
};

// By the ids of the events.
using Leaderboards = OrderedMap<std::string, LiveEventLeaderboard>;

// Screens tell boards that have not come yet from there being none.
struct LiveEventsLeaderboardResponse {
  std::optional<Leaderboards> leaderboards, clan_leaderboards;

  static void Describe(Fields<LiveEventsLeaderboardResponse>& fields);
};

}  // namespace OrvikGames::Tamsic
