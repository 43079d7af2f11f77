/*
 * Counts the trophies of a season and works out what a player carries over from one season to the
 * next. A player holds trophies by faction, but only the best few factions make up the score.
 * BeginSeason looks for the player's latest earlier season of the same kind, turns its score into
 * a new total, and spreads that over the factions by weight or evenly. AddTrophies does this by
 * itself when the player has no save for the season yet.
 */
#include "seasons.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>

#include "server/world/cards.h"

#include "contests.h"

namespace OrvikGames::Tamsic::Server {
namespace {

using Trophies = OrderedMap<Faction, int>;

// The sum of the best factions, as many as count in the season.
int ScoreOf(const Season& season, const Trophies& by_faction) {
  std::vector<int> counts;
  for (const auto& [faction, count] : by_faction) counts.push_back(count);
  std::ranges::sort(counts, std::greater());
  // Also fills up with zeros if the player has fewer factions than count. With three that count,
  // 50, 30, 20 and 10 make 100, and 50 alone makes 50.
  counts.resize(season.contributing_faction_count);
  return std::accumulate(counts.begin(), counts.end(), 0);
}

// Null for a player's first season of the kind.
const LiveEventSeasonSaveData* SaveOfSeasonBefore(const Call& call, const LiveEvent& season) {
  const LiveEventSeasonSaveData* latest = nullptr;
  int latest_start = 0;
  for (const auto& [id, event] : call.events->live_events) {
    const int start = event.active_start_time_offset;
    const LiveEventSaveData* const save = call.Me().live_events.Find(id);
    // Seasons the player has no save of are passed over, so the one found may lie several seasons
    // back.
    if (!event.season || !save || !save->season || event.season->is_tamsic != season.season->is_tamsic) continue;
    if (start >= season.active_start_time_offset || (latest && start < latest_start)) continue;
    latest = &*save->season;
    latest_start = start;
  }
  return latest;
}

int LeastToBeginWith(const Season& season) {
  return season.trophy_starting_minimum * season.contributing_faction_count;
}

// The client tells this number beforehand, so it must come out of the same steps.
int ScoreToBeginWith(const Season& season, int before) {
  if (before < LeastToBeginWith(season)) return LeastToBeginWith(season);
  // Only what lies above the reset minimum shrinks. With a minimum of 1000 and a multiplier of
  // 0.5, 1301 becomes 1000 + ceil(150.5) = 1151, unless the maximum is lower.
  const int above = before - season.trophy_reset_minimum;
  if (above <= 0) return before;
  const float share = season.trophy_reset_multiplier * static_cast<float>(above);
  return std::min(season.trophy_reset_minimum + static_cast<int>(std::ceil(share)), season.trophy_reset_maximum);
}

// Each faction keeps its part of the whole.
Trophies Weighted(const Season& season, Trophies counts, int total, int before) {
  // Division rounds down, and the largest faction gets the rest. With three that count, 50, 30 and
  // 21 brought from 101 to 60 become 29, 17 and 12, which is 58, so the first ends with 31.
  for (auto& [faction, count] : counts) count = count * total / before;
  // What rounding has lost.
  std::ranges::max_element(counts, {}, [](const auto& entry) { return entry.GetValue(); })->GetValue() +=
      total - ScoreOf(season, counts);
  return counts;
}

// The best factions begin alike, and so do all others.
Trophies Flat(const Season& season, const Trophies& before, int total) {
  std::vector<Faction> factions;
  for (const World::FactionLore& lore : World::Factions()) factions.push_back(lore.faction);
  // Stable, so factions with equal counts keep the order of World::Factions().
  std::ranges::stable_sort(factions, std::greater(), [&](Faction faction) { return before.ValueOr(faction, 0); });
  const int shares = season.contributing_faction_count;
  Trophies counts;
  // The first places share the remainder: 100 over three gives 34, 33 and 33.
  for (int place = 0; place < std::ssize(factions); ++place) {
    counts[factions[place]] =
        place < shares ? total / shares + (place < total % shares) : season.trophy_starting_minimum;
  }
  return counts;
}

}  // namespace

// The first faction takes what the other two leave, so the parts add up in spite of rounding: 100
// gives 51, 33 and 16.
LiveEventSeasonSaveData WithTrophies(int total) {
  return {
      total,
      total,
      {{Faction::Aurelan, total - total / 3 - total / 6}, {Faction::Vigilar, total / 3}, {Faction::Kessai, total / 6}}};
}

std::optional<LiveEventSeasonSaveData> SeasonSaveOf(const Player& player, std::string_view season_id) {
  if (const LiveEventSaveData* const save = player.live_events.Find(season_id)) return save->season;
  return player.is_extra ? std::optional(WithTrophies(ScoreOfExtra(player, season_id, 50))) : std::nullopt;
}

std::optional<LiveEventSeasonSaveData> RankedSaveOf(const Call& call, const Player& player) {
  const LiveEvent* const season =
      RunningEvent(call, [](const LiveEvent& event) { return event.season && !event.season->is_tamsic; });
  return season ? SeasonSaveOf(player, season->id) : std::nullopt;
}

LiveEventSeasonSaveData BeginSeason(const Call& call, const LiveEvent& event) {
  const Season& season = *event.season;
  const LiveEventSeasonSaveData* const save = SaveOfSeasonBefore(call, event);
  const Trophies before = save ? save->faction_trophy_count : Trophies();
  const int score = save ? save->total_trophy_count : 0, total = ScoreToBeginWith(season, score);
  const bool is_weighted = season.trophy_migration_method == TrophyMigrationMethod::Weighted;
  // Without a starting minimum a score of 0 ends here, before Weighted could divide by it.
  if (total == 0) return {};
  // Who has less than the least begins with that, whatever the method.
  const bool has_earned_it = score >= LeastToBeginWith(season) && !before.empty();
  return {total, total,
          is_weighted && has_earned_it ? Weighted(season, before, total, score) : Flat(season, before, total)};
}

TrophiesAwardedEvent AddTrophies(const Call& call, const LiveEvent& event, Faction faction, int trophies) {
  std::optional<LiveEventSeasonSaveData>& save = call.Me().live_events[event.id].season;
  if (!save) save = BeginSeason(call, event);
  int& count = save->faction_trophy_count[faction];
  TrophiesAwardedEvent change;
  // The loss stops at zero: with 20 trophies, -30 becomes a change of -20, and that is what gets
  // reported.
  count += change.trophy_delta = std::max(trophies, -count);
  // May differ from the change of the faction. If 50, 40 and 30 count, a fourth faction going from
  // 10 to 15 leaves the score as it is.
  change.trophy_score_delta = ScoreOf(*event.season, save->faction_trophy_count) - save->total_trophy_count;
  save->total_trophy_count += change.trophy_score_delta;
  save->trophy_total_max = std::max(save->trophy_total_max, save->total_trophy_count);
  change.trophy_faction = NameOf(faction);
  change.is_tamsic = event.season->is_tamsic;
  return change;
}

}  // namespace OrvikGames::Tamsic::Server
