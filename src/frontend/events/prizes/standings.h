#pragma once

#include <optional>
#include <string>

#include "engine/lifetime/subscription.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

enum class LeaderboardScreenTab;
struct LeaderboardEntry;
struct LiveEventLeaderboard;

// The boards of an event, and who the player is there.
struct Standings {
  // Null if there is none, or not yet.
  Shared<const LiveEventLeaderboard> players, clans;
  std::string player_id;
  std::string clan_id;  // empty without one
  std::optional<Instant> clan_join_time;

  const LiveEventLeaderboard* Board(LeaderboardScreenTab tab) const;
  // The clan for which the player counts here, which he may have left since. Empty without one.
  std::string ClanOnBoard() const;
  // Whether it is the player's, or on the board of the clans that of his.
  bool IsOwn(const LeaderboardEntry& entry, LeaderboardScreenTab tab) const;
  // Null for whoever has no place.
  const LeaderboardEntry* OwnEntry(LeaderboardScreenTab tab) const;
};

}  // namespace OrvikGames::Tamsic
