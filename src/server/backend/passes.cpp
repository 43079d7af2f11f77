/*
 * Works out how far a player may get in the running battle pass and what has been earned there.
 * Time since the start opens levels, levels open tiers, and the requirement of the last open tier
 * caps the points that AddPassPoints lets in. PassRewardsFor and TreasuryTiersFor only read the
 * save and list what can still be taken. The save belongs to the player's state, and PassSaveOf
 * makes it at first use.
 */
#include "passes.h"

#include <algorithm>
#include <limits>

#include "server/world/cards.h"

#include "contests.h"

namespace OrvikGames::Tamsic::Server {
namespace {

// Rounds up, so an interval counts as soon as it has begun: 7 by 3 gives 3. A dividend of 0 or
// less gives 0, as before a start.
int CeilingOf(int dividend, int divisor) {
  return dividend > 0 ? (dividend + divisor - 1) / divisor : 0;
}

// Some levels are open from the start, others open one after the other.
int OpenLevels(const Call& call, const LiveEvent& event, const LiveEventBattlepassSaveData& save) {
  const Battlepass& pass = *event.battlepass;
  // The start lies behind now, so its offset is negated to give the time that has passed.
  const int intervals = CeilingOf(-call.FromNow(event.active_start_time_offset), pass.level_unlock_interval);
  int levels = pass.starting_level_unlocks + intervals * pass.level_unlocks_per_interval;
  for (const BattlepassRewardTrack& track : pass.reward_tracks) {
    if (track.starts_unlocked) levels += intervals * track.level_unlocks_per_interval + track.starting_level_unlocks;
    // Those that are bought open no levels with time.
    else if (save.tracks_unlocked_offsets.Contains(track.id))
      levels += track.starting_level_unlocks;
  }
  // May be more than the pass has levels; MostPoints compares the tiers with the requirements
  // before it uses them as an index.
  return levels;
}

// After the last tier comes the treasury, which fills up towards the end.
int PointsOfTreasury(const Call& call, const LiveEvent& event) {
  const std::optional<BattlepassTreasury>& treasury = event.battlepass->treasury;
  if (!treasury) return 0;
  const int left = call.FromNow(event.active_end_time_offset), interval = treasury->tier_unlock_interval;
  // With 5 tiers, an interval of 10 and 25 left, 50 - 25 gives 3 tiers. After the end this would
  // exceed 5, hence the minimum below.
  const int tiers = CeilingOf(interval * treasury->num_tiers - left, interval);
  return std::min(tiers, treasury->num_tiers) * treasury->points_per_tier;
}

int MostPoints(const Call& call, const LiveEvent& event, const LiveEventBattlepassSaveData& save) {
  const Battlepass& pass = *event.battlepass;
  if (pass.is_uncapped) return std::numeric_limits<int>::max();
  const std::vector<int>& requirements = pass.tier_point_requirements;
  const int open_tiers = pass.tiers_per_level * OpenLevels(call, event, save);
  // With 2 open levels of 5 tiers, the cap is requirements[9]. If no level is open, the first
  // tier's requirement still serves, and the index stays at 0 or above.
  if (open_tiers < std::ssize(requirements)) return requirements[std::max(open_tiers, 1) - 1];
  return requirements.back() + PointsOfTreasury(call, event);
}

}  // namespace

// The condition lets the functions that take this event use its battlepass without a check.
const LiveEvent* RunningPass(const Call& call) {
  return RunningEvent(call, [](const LiveEvent& event) { return event.battlepass != nullptr; });
}

bool HasPassInSight(const Player& player) {
  return player.profile.rank >= World::Cards().consts.seasons_unlock_rank - 1;
}

LiveEventBattlepassSaveData& PassSaveOf(const Call& call, const LiveEvent& pass) {
  std::optional<LiveEventBattlepassSaveData>& save = call.Me().live_events[pass.id].battlepass;
  if (!save) save.emplace().xp_earned = pass.battlepass->initial_xp;
  return *save;
}

// The results refer to tracks and rewards inside the pass, which must outlive them.
std::vector<PassReward> PassRewardsFor(const Battlepass& pass, const LiveEventBattlepassSaveData& save) {
  std::vector<PassReward> rewards;
  for (const BattlepassRewardTrack& track : pass.reward_tracks) {
    if (!track.starts_unlocked && !save.tracks_unlocked_offsets.Contains(track.id)) continue;
    const auto collected = save.prizes_collected.ValueOr(track.id, {});
    for (int step = 0; step < std::ssize(pass.tier_point_requirements); ++step) {
      // With 5 tiers to a level, step 7 is level 1, tier 2, both counted from 0.
      const int level = step / pass.tiers_per_level, tier = step % pass.tiers_per_level;
      const BattlepassReward& reward = track.levels[level].tiers[tier];
      if (reward.type == RewardType::None || save.xp_earned < pass.tier_point_requirements[step]) continue;
      if (std::ranges::count(collected.ValueOr(level, {}), tier) == 0) rewards.push_back({track, level, tier, reward});
    }
  }
  return rewards;
}

// Needs a pass with a treasury. With 350 points beyond the last tier, 100 to a treasury tier and 1
// claimed, 2 are left. Short of the last tier, the result is 0.
int TreasuryTiersFor(const Battlepass& pass, const LiveEventBattlepassSaveData& save) {
  const int beyond = save.xp_earned - pass.tier_point_requirements.back();
  const int earned = std::min(beyond / pass.treasury->points_per_tier, pass.treasury->num_tiers);
  return std::max(earned - save.treasury_claimed, 0);
}

int AddPassPoints(const Call& call, int points) {
  const LiveEvent* const pass = RunningPass(call);
  if (!pass) return 0;
  LiveEventBattlepassSaveData& save = PassSaveOf(call, *pass);
  // With a cap of 1000 and 950 earned, 80 points count as 50. A save already above the cap loses
  // nothing. The points must not be negative, or the bounds of the clamp would cross.
  const int counted = std::clamp(MostPoints(call, *pass, save) - save.xp_earned, 0, points);
  save.xp_earned += counted;
  return counted;
}

void UnlockPassTracks(const Call& call, std::string_view item_id) {
  const LiveEvent& pass = Found(RunningPass(call), "event_not_found");
  LiveEventBattlepassSaveData& save = PassSaveOf(call, pass);
  for (const BattlepassRewardTrack& track : pass.battlepass->reward_tracks) {
    // No such track opens levels with time, so the moment does not matter.
    if (track.unlock_pack == item_id) save.tracks_unlocked_offsets[track.id] = 0;
  }
}

}  // namespace OrvikGames::Tamsic::Server
