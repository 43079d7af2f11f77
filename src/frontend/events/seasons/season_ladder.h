#pragma once

#include <optional>
#include <vector>

#include "season_screen_model.h"

namespace OrvikGames::Tamsic {

struct LiveEventSeasonSaveData;

struct SeasonArenaRows {
  Shared<SeasonArenaModel> arena;
  std::vector<Shared<SeasonArenaStageModel>> stages;
};

// All rows of a season, and where the player is among them. Those in which nothing has changed keep their models, so
// that the screen need not draw them again.
class SeasonLadder {
 public:
  // From the first arena upwards.
  explicit SeasonLadder(std::vector<SeasonArenaRows> arenas);

  void Climb(const LiveEventSeasonSaveData& save, int current_arena_index, std::optional<int> leaderboard_position);

  // Each arena comes before its stages.
  const std::vector<Shared<SeasonRowModel>>& Rows() const { return rows_; }
  // That of the highest stage that the player's trophies reach, or else of the first one.
  int CurrentRow() const { return current_row_; }

 private:
  void Pass(Shared<SeasonArenaStageModel>& stage, const LiveEventSeasonSaveData& save);
  // Of the row that is added next.
  SeasonPath NextPath(int trophies) const;

  std::vector<SeasonArenaRows> arenas_;
  std::vector<int> thresholds_;  // the trophies with which each row begins
  std::vector<Shared<SeasonRowModel>> rows_;
  int current_row_ = 0;
};

}  // namespace OrvikGames::Tamsic
