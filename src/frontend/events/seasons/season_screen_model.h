#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/live_events.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct RewardModel;

// The way up the ladder, as far as it leads through one row.
struct SeasonPath {
  float progress = 0;  // how much of it the player has behind him
  bool ends_here = false;

  bool operator==(const SeasonPath&) const = default;
};

// A row of the ladder. Nobody changes one that is shown: whatever has changed is a new model.
struct SeasonRowModel {
  virtual ~SeasonRowModel() = default;
};

struct SeasonArenaModel final : SeasonRowModel {
  struct State {
    SeasonPath path;
    bool unlocked = false, current_arena = false;
    bool in_progress = false;  // the player has not reached its first stage yet
    std::optional<int> leaderboard_position;

    bool operator==(const State&) const = default;
  };

  bool Completed() const { return state.unlocked && !state.current_arena; }

  Shared<const SeasonArena> arena;
  int arena_index = 0;
  bool is_tamsic = false;
  State state;
  Delegate<> on_arena_clicked, on_arena_leaderboard_clicked, on_arena_leaderboard_prize_clicked,
      on_arena_modifiers_clicked;
};

struct SeasonArenaStageModel final : SeasonRowModel {
  using Rewards = std::vector<Observable<Shared<RewardModel>>>;
  struct State {
    SeasonPath path;
    bool unlocked = false;  // reached at least once in this season
    bool current_stage = false;
    bool previous_stage_unlocked = false, next_stage_unlocked = false;  // whether the player is that far now
    bool reward_claimed = false;

    bool operator==(const State&) const = default;
  };

  bool IsClaimable() const { return state.unlocked && !state.reward_claimed; }

  Shared<const SeasonArenaStage> stage;
  int arena_index = 0, stage_index = 0;
  bool has_next_stage = true, is_tamsic = false;
  Shared<const Rewards> rewards;
  State state;
  Delegate<> on_arena_stage_clicked;
};

struct SeasonScreenModel {
  std::string current_arena_title, current_arena_picture;
  int current_arena_index = -1;                // in a season without arenas
  std::vector<Shared<SeasonRowModel>> ladder;  // from the first arena upwards, each before its stages
  int current_row = 0;                         // of the player's own stage
  Instant season_end_time;
  bool has_ended = false;  // what is left to claim then comes all at once, on the tile of the season
  int trophy_count = 0;
  bool has_claimable_rewards = false, is_tamsic = false;
  Delegate<> on_info_clicked, on_trophy_clicked, on_trophy_reset_info_clicked, on_claim_all_clicked;
};

}  // namespace OrvikGames::Tamsic
