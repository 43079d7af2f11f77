/*
 * Turns a trophy count into the state of each arena and stage of a season. The constructor lays
 * out the thresholds in row order, and each Climb rebuilds the row list in that same order. The
 * length of the unfinished list serves as the index of the next row, so a row's path must be
 * computed before the row is added.
 */
#include "season_ladder.h"

#include <utility>

#include "api/records/live_event_progress.h"

#include "season_progress.h"

namespace OrvikGames::Tamsic {
namespace {

// A model already handed out is not altered: a changed row is replaced by a copy, which lets views
// detect the change by comparing pointers.
template <class Row>
void MoveOn(Shared<Row>& row, const typename Row::State& state) {
  if (row->state == state) return;
  row = std::make_shared<Row>(*row);
  row->state = state;
}

}  // namespace

SeasonLadder::SeasonLadder(std::vector<SeasonArenaRows> arenas) : arenas_(std::move(arenas)) {
  for (const auto& [arena, stages] : arenas_) {
    thresholds_.push_back(arena->arena->unlock_value);
    for (const Shared<SeasonArenaStageModel>& stage : stages) thresholds_.push_back(stage->stage->unlock_value);
  }
}

void SeasonLadder::Climb(const LiveEventSeasonSaveData& save, int current_arena_index,
                         std::optional<int> leaderboard_position) {
  rows_.clear();
  current_row_ = 0;
  for (auto& [arena, stages] : arenas_) {
    const SeasonPath path = NextPath(save.total_trophy_count);
    const bool is_current = arena->arena_index == current_arena_index;
    MoveOn(arena, {.path = path,
                   .unlocked = save.total_trophy_count >= arena->arena->unlock_value,
                   .current_arena = is_current,
                   .in_progress = is_current && path.ends_here,
                   .leaderboard_position = leaderboard_position});
    rows_.push_back(arena);
    for (Shared<SeasonArenaStageModel>& stage : stages) Pass(stage, save);
  }
}

void SeasonLadder::Pass(Shared<SeasonArenaStageModel>& stage, const LiveEventSeasonSaveData& save) {
  const SeasonPath path = NextPath(save.total_trophy_count);
  const int threshold = stage->stage->unlock_value;
  const bool is_reached = save.total_trophy_count >= threshold;
  // Row 0 is an arena, so 0 means that no stage has been seen yet. The first stage is thus taken
  // in any case, and each later one that is reached replaces it.
  if (is_reached || current_row_ == 0) current_row_ = static_cast<int>(rows_.size());
  MoveOn(stage, {.path = path,
                 .unlocked = save.trophy_total_max >= threshold,
                 .current_stage = path.ends_here,
                 .previous_stage_unlocked = is_reached,
                 .next_stage_unlocked = path.progress == 1,
                 .reward_claimed = IsRewardClaimed(save, stage->arena_index, stage->stage_index)});
  rows_.push_back(stage);
}

// With thresholds 0, 100 and 200, 150 trophies give row 0 a full path, row 1 half a path that ends
// there, and row 2 none. Below the first threshold the path ends at row 0 with no progress.
SeasonPath SeasonLadder::NextPath(int trophies) const {
  const std::size_t row = rows_.size();
  const int start = thresholds_[row];
  if (trophies < start) return {0, row == 0};
  if (row + 1 == thresholds_.size()) return {1, true};
  const int end = thresholds_[row + 1];
  // Two rows with equal thresholds leave here too, so the division below never has a zero divisor.
  if (trophies >= end) return {1, false};
  return {static_cast<float>(trophies - start) / static_cast<float>(end - start), true};
}

}  // namespace OrvikGames::Tamsic
