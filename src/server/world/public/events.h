#pragma once

#include <span>
#include <string_view>

#include "api/records/backend_settings.h"
#include "api/records/live_events.h"
#include "api/records/training_cages.h"

namespace OrvikGames::Tamsic::World {

// The events that are running when a world is founded.
inline constexpr char ranked_season[] = "season_embers", running_pass[] = "pass_embers";

// How a campaign names it that its energy comes back once a day.
inline constexpr char daily_energy[] = "daily";

// The events of a day since the founding, from which all offsets count: those that ended some weeks ago or less, those
// that run, and the next turn of each. A turn has the contents of the one before, but ids of its own.
LiveEventsResponse LiveEvents(int day_number);
// The same event, with its texts in the language of this code. English stands in for those that the world lacks.
LiveEvent InLanguage(std::string_view language, LiveEvent event);
// What victories are worth, by difficulty.
VictoryPoints Scorings(std::string_view language = "en");
// Beyond this, the offsets would leave their range.
inline constexpr int last_day = 20'000;
// Whether this names any turn of an event, or of a stage of an exploration.
bool IsEventId(std::string_view id);
// The bands of every leaderboard, from the top. Those of a percentage have no places yet.
std::span<const LeaderboardBracketData> Brackets();
// What the percentage of a band comes to among so many players. It stays without places if there are too few for it.
void SetPlaces(LeaderboardBracketData& band, int players);

const TrainingCagesResponse& TrainingCages(std::string_view language = "en");
const FriendlyPvpConfigResponse& FriendlyBattles();

// Raises one of the player's counters by so much.
struct Goal {
  std::string_view counter;
  int amount, xp;
  std::string_view name;

  std::string AssetId() const { return "OBJECTIVE_" + std::string(counter); }
  // Keys of the client's texts.
  std::string Title() const { return "OBJECTIVE_" + std::string(name); }
  std::string Description() const { return Title() + "_DESC"; }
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
