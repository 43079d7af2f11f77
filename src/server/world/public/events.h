#pragma once

#include <span>
#include <string_view>

#include "api/records/backend_settings.h"
#include "api/records/live_events.h"
#include "api/records/training_cages.h"

namespace OrvikGames::Tamsic::World {

// The events that are running when the server opens.
inline constexpr char ranked_season[] = "season_embers", running_pass[] = "pass_embers";

// Each kind as coming, running and ended. The offsets count from the opening of the server, so it is so on any day.
const LiveEventsResponse& LiveEvents();
// The bands of every leaderboard, from the top.
std::span<const LeaderboardBracketData> Brackets();

const TrainingCagesResponse& TrainingCages();
const FriendlyPvpConfigResponse& FriendlyBattles();

// Raises one of the player's counters by so much.
struct Goal {
  std::string_view counter;
  int amount, xp;
  std::string_view title, description;

  std::string AssetId() const { return "OBJECTIVE_" + std::string(counter); }
};

std::span<const Goal> Goals();

// The objective that a player is given after so many others. The first three lead through the tutorial.
const Goal& GoalAfter(int count);

// The counters of the profile.
namespace Counter {
inline constexpr char battles_won[] = "battlesWon", packs_opened[] = "chestsOpened", cards_upgraded[] = "cardsUpgraded",
                      bodyguards_killed[] = "bodyguardsKilled", ranked_battles_won[] = "rankedBattlesWon",
                      campaign_battles_won[] = "campaignBattlesWon",
                      campaign_battles_played[] = "campaignBattlesPlayed";
}  // namespace Counter

}  // namespace OrvikGames::Tamsic::World
