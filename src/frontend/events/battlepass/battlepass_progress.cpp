/*
 * Works out how far a player has come in a battle pass at a given moment. The constructor takes a
 * snapshot from the event, the save data and the time: first the points, then the treasury that
 * depends on them, then the open levels. The queries combine that snapshot with the steps from
 * StepsOf. FollowBattlepass builds a fresh snapshot when the pass, the save data or the time calls
 * for one, and passes on those that differ from the last.
 */
#include "battlepass_progress.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/reactive/reactive.h"
#include "foundation/helpers/look_until.h"
#include "foundation/types/element_at.h"
#include "frontend/events/state/live_event_state.h"

namespace OrvikGames::Tamsic {
namespace {

// Levels open with each interval since some moment, the first ones at once.
class Openings {
 public:
  Openings(const Battlepass& pass, Instant now)
      : interval_(std::chrono::seconds(pass.level_unlock_interval)), now_(now) {}

  void Add(int starting, int per_interval, Instant since) {
    // The starting levels count even if no interval opens more of them.
    count_ += starting;
    // Guards the division below, and leaves no next opening where time brings nothing.
    if (interval_ <= Duration() || per_interval <= 0) return;
    // Rounds up, so that an interval counts once it has begun: with an interval of one day, 36
    // hours after `since` give 2. Before `since` the result is held at 0, which makes `since`
    // itself the next opening.
    const std::int64_t begun = std::max<std::int64_t>((now_ - since + interval_ - Duration(1)) / interval_, 0);
    count_ += begun * per_interval;
    const Instant next = since + begun * interval_;
    // Keeps the earliest opening of all that were added.
    next_ = std::min(next_.value_or(next), next);
  }

  // The sum is kept in 64 bits, as many intervals could exceed an int, and is brought into range
  // here.
  int Count() const { return static_cast<int>(std::clamp<std::int64_t>(count_, 0, std::numeric_limits<int>::max())); }
  std::optional<Instant> Next() const { return next_; }

 private:
  const Duration interval_;
  const Instant now_;
  std::int64_t count_ = 0;
  std::optional<Instant> next_;
};

// Save data decides if there is any. Without it, the initial points count only while the event
// lasts.
int PointsOf(const LiveEvent& event, const LiveEventBattlepassSaveData* saved, Instant now) {
  if (saved) return saved->xp_earned;
  return event.active_start_time < now && now <= event.active_end_time ? event.battlepass->initial_xp : 0;
}

// They are released one after the other, the last one just before the end.
int ReleasedTiers(const LiveEvent& event, const BattlepassTreasury& treasury, Instant now) {
  if (event.battlepass->is_uncapped) return treasury.num_tiers;
  if (treasury.tier_unlock_interval <= 0) return 0;
  // After the end nothing is left, so that all tiers count as released.
  const Duration left = std::max(event.active_end_time - now, Duration());
  // With 10 tiers, one day for each and 3.5 days left, 3 are still closed and 7 released. In the
  // last day the division gives 0, and all 10 are out.
  const std::int64_t still_closed = left / std::chrono::seconds(treasury.tier_unlock_interval);
  return static_cast<int>(std::max<std::int64_t>(treasury.num_tiers - still_closed, 0));
}

TreasuryProgress TreasuryOf(const LiveEvent& event, int claimed, int points, Instant now) {
  const Battlepass& pass = *event.battlepass;
  // Without tiers there is no last requirement to measure from, and back() needs one.
  if (!pass.treasury || pass.tier_point_requirements.empty()) return {.claimed = claimed};
  const int left = std::max(pass.treasury->num_tiers - claimed, 0), per_tier = pass.treasury->points_per_tier;
  // Negative until the last tier has been reached.
  const int beyond = points - pass.tier_point_requirements.back();
  if (per_tier <= 0) return {.claimed = claimed};
  // With a last requirement of 1000, 100 points for each treasury tier, 1250 points and 1 claimed,
  // 250 points lie beyond: 2 tiers are earned, so 1 is claimable. The upper bound keeps the claims
  // within the number of tiers, and is at least 0, as clamp requires.
  TreasuryProgress treasury = {.claimed = claimed, .claimable = std::clamp(beyond / per_tier - claimed, 0, left)};
  // If 5 tiers are released in that example, 5 - 1 - 1 = 3 remain to be earned.
  treasury.available = std::max(ReleasedTiers(event, *pass.treasury, now) - claimed - treasury.claimable, 0);
  const bool is_full = beyond >= per_tier && treasury.available == 0;
  // The example gives 50 / 100 = 0.5. Once a tier is earned and no released one remains, the bar
  // stays full instead of showing a remainder.
  treasury.progress = is_full ? 1 : static_cast<float>(std::max(beyond, 0) % per_tier) / static_cast<float>(per_tier);
  return treasury;
}

}  // namespace

// From 100 to 300, 150 points give 50 / 200 = 0.25. The two tests come first, so the division is
// reached only with a span above zero.
float BattlepassStep::ProgressOf(int points) const {
  if (points >= goal) return 1;
  if (points <= start) return 0;
  return static_cast<float>(points - start) / static_cast<float>(Span());
}

// The event must not be null here; the default constructor serves for no pass.
BattlepassProgress::BattlepassProgress(Shared<const LiveEvent> the_event,
                                       Shared<const LiveEventBattlepassSaveData> the_saved, Instant now)
    : event(std::move(the_event)), saved(std::move(the_saved)) {
  is_running = event->active_start_time <= now && now < event->active_end_time;
  points = PointsOf(*event, saved.get(), now);
  treasury = TreasuryOf(*event, saved ? saved->treasury_claimed : 0, points, now);
  // Without a cap nothing waits for time, so `next_opening` stays empty.
  if (Pass().is_uncapped) {
    open_levels = std::numeric_limits<int>::max();
    return;
  }
  Openings openings(Pass(), now);
  openings.Add(Pass().starting_level_unlocks, Pass().level_unlocks_per_interval, event->active_start_time);
  for (const BattlepassRewardTrack& track : Pass().reward_tracks) {
    const Instant* const bought = saved ? saved->tracks_unlocked.Find(track.id) : nullptr;
    if (!track.starts_unlocked && !bought) continue;
    // The pass opens levels for everyone, and each track that the player has adds its own. A
    // bought track counts from the moment it was unlocked, not from the start of the event.
    openings.Add(track.starting_level_unlocks, track.level_unlocks_per_interval,
                 track.starts_unlocked ? event->active_start_time : *bought);
  }
  open_levels = openings.Count();
  next_opening = openings.Next();
}

bool BattlepassProgress::IsLocked(const BattlepassRewardTrack& track) const {
  return !track.starts_unlocked && !(saved && saved->tracks_unlocked.Contains(track.id));
}

// The result points into the pass, so it is valid only as long as the event is kept alive.
const BattlepassRewardTrack* BattlepassProgress::LockedTrack() const {
  const auto& tracks = Pass().reward_tracks;
  const auto found = std::ranges::find_if(tracks, [this](const auto& track) { return IsLocked(track); });
  return found == tracks.end() ? nullptr : &*found;
}

BattlepassRewardState BattlepassProgress::StateOf(const BattlepassRewardTrack& track,
                                                  const BattlepassStep& step) const {
  // The prizes are stored by track, then by level, as a list of the tiers collected. A gap at
  // either lookup means not claimed.
  const auto* const levels = saved ? saved->prizes_collected.Find(track.id) : nullptr;
  const std::vector<int>* const tiers = levels ? levels->Find(step.level) : nullptr;
  const BattlepassReward* const reward = RewardAt(track, step);
  BattlepassRewardState state = {.locked = IsLocked(track),
                                 .claimed = tiers && std::ranges::count(*tiers, step.tier) > 0};
  state.claimable =
      points >= step.goal && !state.claimed && !state.locked && reward && reward->type != RewardType::None;
  return state;
}

int BattlepassProgress::CountClaimable() const {
  int count = treasury.claimable;
  for (const BattlepassStep& step : StepsOf(Pass())) {
    // A state that is claimable adds 1, another 0.
    for (const BattlepassRewardTrack& track : Pass().reward_tracks) count += StateOf(track, step).claimable;
  }
  return count;
}

int BattlepassProgress::CountReached() const {
  return static_cast<int>(
      std::ranges::count_if(Pass().tier_point_requirements, [this](int goal) { return points >= goal; }));
}

// The first track has the shape of all. A tier for which no points are named cannot be reached.
std::vector<BattlepassStep> StepsOf(const Battlepass& pass) {
  std::vector<BattlepassStep> steps;
  if (pass.reward_tracks.empty()) return steps;
  const auto& levels = pass.reward_tracks.front().levels;
  for (int level = 0; level < std::ssize(levels); ++level) {
    for (int tier = 0; tier < std::ssize(levels[level].tiers); ++tier) {
      // The requirements run on through all levels, so the number of steps made so far is the
      // index. With requirements 100, 250 and 400 and two tiers in each level, the steps are 0 to
      // 100, 100 to 250, and 250 to 400 in the second level; the fourth tier ends the list.
      const int* const goal = At(pass.tier_point_requirements, static_cast<int>(steps.size()));
      if (!goal) return steps;
      steps.push_back({level, tier, steps.empty() ? 0 : steps.back().goal, *goal});
    }
  }
  return steps;
}

const BattlepassReward* RewardAt(const BattlepassRewardTrack& track, const BattlepassStep& step) {
  const BattlepassRewardTrackLevel* const level = At(track.levels, step.level);
  return level ? At(level->tiers, step.tier) : nullptr;
}

// The clock and the state are captured by reference and must outlive the subscriptions.
Observable<BattlepassProgress> FollowBattlepass(const LiveEventState& state, const Clock& clock) {
  const auto follow = [&](const Shared<const LiveEvent>& event) {
    if (!event) return Return(BattlepassProgress());
    const auto look = [event, &clock](const Shared<const LiveEventBattlepassSaveData>& saved) {
      return LookUntil(event->active_end_time, clock) |
             Map([=, &clock](Unit) { return BattlepassProgress(event, saved, clock.Now()); });
    };
    return state.GetBattlepassSaveData(event->id) | SwitchMap(look);
  };
  // SwitchMap lets go of the former pass, and above of the former save data, when a new one comes.
  // Distinct then drops a look at the time that changed nothing.
  return state.CurrentBattlepass() | SwitchMap(follow) | Distinct();
}

}  // namespace OrvikGames::Tamsic
