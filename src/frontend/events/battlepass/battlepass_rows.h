#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "frontend/events/battlepass/battlepass_models.h"

#include "battlepass_progress.h"

namespace OrvikGames::Tamsic {

class EventRewards;
class LiveEventRequests;

// Makes the list of the screen, each time that the player's progress has changed. A row of which nothing has changed
// stays the same object, so that it need not be drawn again.
class BattlepassRows final {
 public:
  // Both must outlive the rows.
  BattlepassRows(const EventRewards& rewards, LiveEventRequests& requests) : rewards_(rewards), requests_(requests) {}

  const std::vector<Shared<BattlepassRowModel>>& Update(const BattlepassProgress& progress);
  int CurrentRow() const { return current_row_; }

 private:
  struct Level {
    int index;
    std::optional<Instant> unlock_time;

    bool operator==(const Level&) const = default;
  };
  struct Tier {
    BattlepassStep step;
    float progress;
    std::vector<BattlepassRewardState> rewards;

    bool operator==(const Tier&) const = default;
  };
  using Content = std::variant<Level, Tier, TreasuryProgress>;

  static std::vector<Content> ContentsOf(const BattlepassProgress& progress);
  static Tier ContentOf(const BattlepassProgress& progress, const BattlepassStep& step);
  int FindCurrentRow(int points) const;

  Shared<BattlepassRowModel> Make(const Level& level) const;
  Shared<BattlepassRowModel> Make(const Tier& tier) const;
  Shared<BattlepassRowModel> Make(const TreasuryProgress& treasury) const;
  Observable<Shared<BattlepassRewardModel>> MakeReward(const BattlepassRewardTrack& track, const BattlepassStep& step,
                                                       const BattlepassRewardState& state) const;

  const EventRewards& rewards_;
  LiveEventRequests& requests_;
  Shared<const LiveEvent> event_;
  std::vector<Content> contents_;
  std::vector<Shared<BattlepassRowModel>> rows_;
  int current_row_ = 0;
};

}  // namespace OrvikGames::Tamsic
