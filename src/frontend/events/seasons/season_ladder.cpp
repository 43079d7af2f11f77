#include "season_ladder.h"

#include <utility>

#include "api/records/live_event_progress.h"

#include "season_progress.h"

namespace OrvikGames::Tamsic {
namespace {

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
  const int trophies = save.total_trophy_count;
  std::optional<int> own_row;
  rows_.clear();
  for (auto& [arena, stages] : arenas_) {
    const SeasonPath path = NextPath(trophies);
    const bool is_current = arena->arena_index == current_arena_index;
    MoveOn(arena, {path, trophies >= arena->arena->unlock_value, is_current, is_current && path.ends_here,
                   leaderboard_position});
    rows_.push_back(arena);
    for (Shared<SeasonArenaStageModel>& stage : stages) {
      const SeasonPath path = NextPath(trophies);
      const int threshold = stage->stage->unlock_value;
      if (trophies >= threshold || !own_row) own_row = static_cast<int>(rows_.size());
      MoveOn(stage, {path, save.trophy_total_max >= threshold, path.ends_here, trophies >= threshold,
                     path.progress == 1, IsRewardClaimed(save, stage->arena_index, stage->stage_index)});
      rows_.push_back(stage);
    }
  }
  current_row_ = own_row.value_or(0);
}

SeasonPath SeasonLadder::NextPath(int trophies) const {
  const std::size_t row = rows_.size();
  const int start = thresholds_[row];
  if (trophies < start) return {0, row == 0};
  if (row + 1 == thresholds_.size()) return {1, true};
  const int end = thresholds_[row + 1];
  if (trophies >= end) return {1, false};
  return {static_cast<float>(trophies - start) / static_cast<float>(end - start), true};
}

}  // namespace OrvikGames::Tamsic
