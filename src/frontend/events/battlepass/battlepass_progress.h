#pragma once

#include <optional>
#include <vector>

#include "api/records/live_event_progress.h"
#include "api/records/live_events.h"
#include "engine/reactive/observable.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Clock;
class LiveEventState;

// A tier of a battle pass. They follow each other through all levels, as the points reach them.
struct BattlepassStep {
  int level = 0, tier = 0;  // both from 0
  int start = 0, goal = 0;  // in points

  bool operator==(const BattlepassStep&) const = default;
  int Span() const { return goal - start; }
  // From 0 to 1.
  float ProgressOf(int points) const;
};

// What becomes of the points beyond the last tier.
struct TreasuryProgress {
  int claimed = 0;
  int claimable = 0;  // earned, and not claimed yet
  int available = 0;  // released, and not earned yet
  float progress = 0;

  bool operator==(const TreasuryProgress&) const = default;
};

struct BattlepassRewardState {
  bool claimable = false, locked = false, claimed = false;

  bool operator==(const BattlepassRewardState&) const = default;
};

// How far a player has come in a battle pass, at some moment. What the lists of the pass lack is not there for him.
struct BattlepassProgress {
  BattlepassProgress() = default;
  BattlepassProgress(Shared<const LiveEvent> event, Shared<const LiveEventBattlepassSaveData> saved, Instant now);

  // Equal ones show the same.
  bool operator==(const BattlepassProgress&) const = default;

  const Battlepass& Pass() const { return *event->battlepass; }
  bool IsLocked(const BattlepassRewardTrack& track) const;
  // The first one that the player could still unlock; null if he has them all.
  const BattlepassRewardTrack* LockedTrack() const;
  BattlepassRewardState StateOf(const BattlepassRewardTrack& track, const BattlepassStep& step) const;
  // In the tracks, and in the treasury.
  int CountClaimable() const;
  // How many tiers have been reached.
  int CountReached() const;

  Shared<const LiveEvent> event;  // null if there is no pass; then the rest is empty
  Shared<const LiveEventBattlepassSaveData> saved;
  bool is_running = false;  // an older one may still be there, for its rewards
  int points = 0;
  int open_levels = 0;
  std::optional<Instant> next_opening;  // of a level
  TreasuryProgress treasury;
};

std::vector<BattlepassStep> StepsOf(const Battlepass& pass);
// Null if the track has none there.
const BattlepassReward* RewardAt(const BattlepassRewardTrack& track, const BattlepassStep& step);

// In the current pass: now, then at each change, also of what only takes time.
Observable<BattlepassProgress> FollowBattlepass(const LiveEventState& state, const Clock& clock);

}  // namespace OrvikGames::Tamsic
