/*
 * Checks how the progress in a battle pass follows from the pass, the player's save and the time.
 * In puts the three together, and the tests read off open levels, treasury, points and the state
 * of single rewards. Nothing is kept between calls and no clock runs, so each case is a
 * calculation of its own at a chosen moment.
 */
#include "frontend/events/battlepass/battlepass_progress.h"

#include <gmock/gmock.h>

namespace OrvikGames::Tamsic {
namespace {

using std::nullopt;
using testing::ElementsAre;
using testing::IsEmpty;
using Saved = LiveEventBattlepassSaveData;

// A fixed start keeps the tests independent of the real time; the other moments are given relative
// to it or to the end.
const Instant start = Instant::FromUnixSeconds(1'800'000'000), end = start + 1000s;

Shared<const LiveEvent> EventWith(const Battlepass& pass) {
  const auto event = std::make_shared<LiveEvent>();
  event->active_start_time = start;
  event->active_end_time = end;
  event->battlepass = std::make_shared<const Battlepass>(pass);
  return event;
}

// Without a save the progress gets a null pointer, which stands for a player who has not begun.
BattlepassProgress In(const Battlepass& pass, Instant now, const std::optional<Saved>& saved = {}) {
  return {EventWith(pass), saved ? std::make_shared<const Saved>(*saved) : nullptr, now};
}

// As many rewards on each level as are named.
BattlepassRewardTrack Track(std::string id, const std::vector<int>& tiers, bool starts_unlocked) {
  BattlepassRewardTrack track = {.id = std::move(id), .starts_unlocked = starts_unlocked};
  for (const int count : tiers) {
    const BattlepassReward coins = {{RewardType::Currency, "CN", 5}};
    track.levels.push_back({std::vector(static_cast<std::size_t>(count), coins)});
  }
  return track;
}

TEST(BattlepassProgressTest, LevelsOpenWithEachInterval) {
  // An interval counts as soon as it has begun. After 250 s three of them have, so 1 + 3 * 2 = 7
  // levels are open and the next open at 300 s. At exactly 200 s two count, and the next opening
  // is that very moment. Before the start just the starting level is open. If the interval or the
  // number per interval is not positive, no further level ever opens.
  const struct {
    int interval, per_interval;
    Duration elapsed;
    int open_levels;
    std::optional<Duration> next_opening;  // since the start
  } cases[] = {
      {100, 2, 250s, 7, 300s},  {100, 2, 1s, 3, 100s},     {100, 2, -50s, 1, 0s},   {100, 0, 250s, 1, nullopt},
      {0, 2, 250s, 1, nullopt}, {-5, 2, 250s, 1, nullopt}, {100, 2, 200s, 5, 200s}, {100, -2, 1s, 1, nullopt},
  };
  for (const auto& [interval, per_interval, elapsed, open_levels, next_opening] : cases) {
    const BattlepassProgress progress =
        In({.level_unlocks_per_interval = per_interval, .level_unlock_interval = interval, .starting_level_unlocks = 1},
           start + elapsed);
    EXPECT_EQ(progress.open_levels, open_levels) << interval << ' ' << Seconds(elapsed);
    EXPECT_EQ(progress.next_opening, next_opening ? std::optional(start + *next_opening) : nullopt);
  }
}

TEST(BattlepassProgressTest, ATrackThatWasBoughtOpensLevelsFromThenOn) {
  Battlepass pass = {.level_unlocks_per_interval = 1, .level_unlock_interval = 100};
  pass.reward_tracks = {{.id = "free", .starts_unlocked = true, .starting_level_unlocks = 1}, {.id = "sold"}};
  pass.reward_tracks[1].starting_level_unlocks = 10;
  // After 430 s five intervals of the pass have begun, and the free track adds its one starting
  // level. The 10 of the sold track do not count until it is bought.
  const Instant now = start + 430s;
  EXPECT_EQ(In(pass, now).open_levels, 5 + 1);
  const Saved bought = {.tracks_unlocked = {{"sold", now - 250s}}};
  EXPECT_EQ(In(pass, now, bought).open_levels, 5 + 1 + 10);
  EXPECT_EQ(In(pass, now, bought).next_opening, start + 500s) << "It opens nothing by itself.";
  // The track now opens levels too, counted from the purchase 250 s ago: three intervals have
  // begun, which gives 3 * 4. Its next opening is 300 s after the purchase, thus in 50 s, and
  // comes before that of the pass at 500 s.
  pass.reward_tracks[1].level_unlocks_per_interval = 4;
  EXPECT_EQ(In(pass, now, bought).open_levels, 5 + 1 + 10 + 3 * 4);
  EXPECT_EQ(In(pass, now, bought).next_opening, now + 50s);
  // An uncapped pass has all levels open, so there is no next opening to wait for.
  pass.is_uncapped = true;
  EXPECT_GT(In(pass, now, bought).open_levels, 1000);
  EXPECT_EQ(In(pass, now, bought).next_opening, nullopt);
}

TEST(BattlepassProgressTest, TheTreasuryGivesWhatIsEarnedAndNoMoreThanIsLeft) {
  // Claimable are the tiers that are both earned and released, less those already claimed;
  // available are released ones not yet earned. With 250 points beyond the ladder and 4 tiers
  // released, 2 are claimable and 2 available, and the next is half done. Progress is 1 once
  // everything released has been earned. A tier that costs 0 points gives nothing at all.
  const struct {
    int beyond, claimed, points_per_tier, released;
    int claimable, available;
    float progress;
  } cases[] = {
      {250, 0, 100, 2, 2, 0, 1}, {250, 0, 100, 4, 2, 2, 0.5f}, {250, 1, 100, 4, 1, 2, 0.5f},
      {-30, 0, 100, 2, 0, 2, 0}, {99, 0, 100, 0, 0, 0, 0.99f}, {900, 0, 100, 5, 5, 0, 1},
      {900, 5, 100, 5, 0, 0, 1}, {900, 3, 100, 5, 2, 0, 1},    {900, 0, 0, 5, 0, 0, 0},
  };
  for (const auto& [beyond, claimed, points_per_tier, released, claimable, available, progress] : cases) {
    const Battlepass pass = {.tier_point_requirements = {10, 40}, .treasury = {{points_per_tier, 60, 5}}};
    // The releases are counted back from the end: all 5 are out at the end, and each interval of
    // 60 s before it holds back one more.
    const Instant now = end - (5 - released) * 60s;
    const TreasuryProgress treasury =
        In(pass, now, Saved{.xp_earned = 40 + beyond, .treasury_claimed = claimed}).treasury;
    EXPECT_EQ(treasury, (TreasuryProgress{claimed, claimable, available, progress})) << beyond << ' ' << claimed;
  }
  const auto available = [](const Battlepass& pass, Instant now) { return In(pass, now).treasury.available; };
  Battlepass pass = {.tier_point_requirements = {10}, .treasury = {{100, 60, 5}}};
  // However late it is, no more tiers are out than the treasury has.
  EXPECT_EQ(available(pass, end + 9999s), 5);
  // Without an interval nothing is released, unless the pass is uncapped, which releases all 5 at
  // once. Without a ladder there is no treasury either.
  pass.treasury->tier_unlock_interval = 0;
  EXPECT_EQ(available(pass, start), 0);
  pass.is_uncapped = true;
  EXPECT_EQ(available(pass, start), 5);
  pass.tier_point_requirements.clear();
  EXPECT_EQ(available(pass, start), 0);
}

TEST(BattlepassProgressTest, TheFirstTrackIsTheLadder) {
  // The second level has no tiers and so gives no step, but it still counts, which is why the last
  // step is on level 2. Requirements are totals: a step begins where the one before it ends.
  Battlepass pass = {.reward_tracks = {Track("free", {2, 0, 1}, true)}, .tier_point_requirements = {10, 30, 30}};
  EXPECT_THAT(StepsOf(pass),
              ElementsAre(BattlepassStep{0, 0, 0, 10}, BattlepassStep{0, 1, 10, 30}, BattlepassStep{2, 0, 30, 30}));
  // Three tiers but one requirement: the ladder stops where the requirements end.
  pass.tier_point_requirements = {10};
  EXPECT_THAT(StepsOf(pass), ElementsAre(BattlepassStep{0, 0, 0, 10})) << "Nobody knows what the others ask for.";
  pass.reward_tracks.clear();
  EXPECT_THAT(StepsOf(pass), IsEmpty());

  // Progress is the share of the span, (15 - 10) / (30 - 10) = 0.25, held between 0 and 1. A step
  // without a span must not divide by zero; it goes from 0 to 1 on reaching its 30 points.
  const BattlepassStep step = {0, 1, 10, 30}, without_span = {2, 0, 30, 30};
  EXPECT_EQ(step.ProgressOf(5), 0);
  EXPECT_FLOAT_EQ(step.ProgressOf(15), 0.25f);
  EXPECT_EQ(step.ProgressOf(31), 1);
  EXPECT_EQ(without_span.ProgressOf(29), 0);
  EXPECT_EQ(without_span.ProgressOf(30), 1);
}

TEST(BattlepassProgressTest, ARewardIsThereForWhoeverHasReachedItOnATrackOfHis) {
  Battlepass pass = {.reward_tracks = {Track("free", {3}, true), Track("sold", {1}, false)},
                     .tier_point_requirements = {10, 20, 30}};
  // A tier without a reward has nothing to claim, even when its points are reached.
  pass.reward_tracks[0].levels[0].tiers[1].type = RewardType::None;
  const Saved reached = {.prizes_collected = {{"free", {{0, {2}}}}}, .xp_earned = 20};
  const Saved bought = {.xp_earned = 20, .tracks_unlocked = {{"sold", start}}};
  // With 20 points the first two steps are reached and the third, at 30, is not. A collected prize
  // stays claimed all the same. The sold track is locked until it is bought, and its missing
  // second tier gives an empty state.
  const struct {
    std::optional<Saved> saved;
    std::size_t track;
    int tier;
    BattlepassRewardState state;
  } cases[] = {
      {reached, 0, 0, {.claimable = true}},
      {reached, 0, 1, {}},
      {reached, 0, 2, {.claimed = true}},
      {reached, 1, 0, {.locked = true}},
      {bought, 1, 0, {.claimable = true}},
      {bought, 1, 1, {}},
      {bought, 0, 2, {}},
      {nullopt, 0, 0, {}},
      {nullopt, 1, 0, {.locked = true}},
  };
  for (const auto& [saved, track, tier, state] : cases) {
    const BattlepassProgress progress = In(pass, start, saved);
    const int index = tier;
    EXPECT_EQ(progress.StateOf(progress.Pass().reward_tracks[track], StepsOf(pass).at(index)), state)
        << track << ' ' << tier;
  }
  // The first player can claim one reward on the free track; the buyer has one more on the sold
  // track.
  EXPECT_EQ(In(pass, start, reached).CountClaimable(), 1);
  EXPECT_EQ(In(pass, start, bought).CountClaimable(), 2);
}

TEST(BattlepassProgressTest, NewcomersBeginWithAGiftWhileThePassRuns) {
  // The gift counts after the start and up to and including the end. At the exact start there is
  // none yet.
  const Battlepass pass = {.initial_xp = 15};
  EXPECT_EQ(In(pass, start).points, 0);
  EXPECT_EQ(In(pass, start + 1s).points, 15);
  EXPECT_EQ(In(pass, end).points, 15);
  EXPECT_EQ(In(pass, end + 1s).points, 0);
  // A save replaces the gift rather than adding to it: 3 points, not 18.
  EXPECT_EQ(In(pass, start + 1s, Saved{.xp_earned = 3}).points, 3);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
