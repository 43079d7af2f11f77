#pragma once

#include <optional>
#include <string>

namespace OrvikGames::Tamsic {

struct LeaderboardEntry;
struct LiveEventLeaderboard;

// Where the player is on the leaderboard of a campaign.
struct CampaignStanding {
  // Without a leaderboard, or without an entry there, all of it is missing.
  static CampaignStanding Of(const LiveEventLeaderboard* board, const std::string& player_id);

  bool HasStanding() const { return position || position_percentage; }

  // Either of these, as the bracket wants it; neither if the player is in none.
  std::optional<int> position;  // from 0
  std::optional<int> position_percentage;
  std::optional<int> player_score;  // he has an entry
  std::optional<int> tier;          // the bracket, as the backend tells it
};

}  // namespace OrvikGames::Tamsic
