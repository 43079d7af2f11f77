/*
 * Finds out from a player's save which stage rewards are taken, and whether at least one reached
 * stage is still unclaimed.
 */
#include "season_progress.h"

#include "api/records/live_event_progress.h"
#include "api/records/live_events.h"

namespace OrvikGames::Tamsic {

bool IsRewardClaimed(const LiveEventSeasonSaveData& save, int arena_index, int stage_index) {
  // Only the upper end is checked, so neither index may be negative.
  if (arena_index >= std::ssize(save.rewards_claimed)) return false;
  const std::vector<bool>& stages = save.rewards_claimed[arena_index];
  return stage_index < std::ssize(stages) && stages[stage_index];
}

bool HasRewardsToClaim(const Season& season, const LiveEventSeasonSaveData& save) {
  for (int arena = 0; arena < std::ssize(season.arenas); ++arena) {
    const std::vector<SeasonArenaStage>& stages = season.arenas[arena].stages;
    for (int stage = 0; stage < std::ssize(stages); ++stage) {
      // With a maximum of 300 and 250 trophies now, a stage at 280 still counts.
      const bool is_reached = save.trophy_total_max >= stages[stage].unlock_value;
      if (is_reached && !IsRewardClaimed(save, arena, stage)) return true;
    }
  }
  return false;
}

}  // namespace OrvikGames::Tamsic
