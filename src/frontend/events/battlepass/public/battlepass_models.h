#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/time/time.h"
#include "ui/tooltips/i_tooltip_service.h"

namespace OrvikGames::Tamsic {

struct RewardModel;

// A tier of the pass, or of the treasury behind it.
struct LevelDisplayInfo {
  int max_progress = 0;     // the points that it takes
  int level = 0, tier = 0;  // from 0; in the treasury, the level counts its tiers
  bool is_treasury = false;
};

// How far the player is in the present tier. Whoever lets points fly to the view adds them to the progress, and gives
// it the model again: what goes beyond this tier is shown in the next.
struct BattlepassProgressWidgetModel {
  int current_progress = 0;
  LevelDisplayInfo current_level_info, next_level_info;
  bool is_entry = false;  // to the screen of the pass
  std::string title;
  Instant start_time, end_time;  // the least instants if there is no pass
  int num_rewards_claimable = 0;
  Duration end_time_display = {};       // so long before the end, that is told
  std::optional<int> ftue_unlock_rank;  // if the player's is below it
  Delegate<> on_battlepass_clicked;
  std::function<TooltipHandle(SceneObject& target)> on_ftue_tooltip;
};

struct BattlepassRewardModel {
  Shared<Tamsic::RewardModel> reward_model;
  bool claimable = false, locked = false;
  Delegate<> on_reward_clicked;
};

// The screen is one list: each level, followed by its tiers; then the treasury.
struct BattlepassRowModel {
  virtual ~BattlepassRowModel() = default;
};

struct BattlepassLevelModel final : BattlepassRowModel {
  int level_number = 0;                // from 1
  std::optional<Instant> unlock_time;  // of the next one to open
};

struct BattlepassTierModel final : BattlepassRowModel {
  float stage_progress = 0;  // from 0 to 1
  int tier_number = 0;       // within its level, from 0
  // One for each track.
  std::vector<Observable<Shared<BattlepassRewardModel>>> battlepass_reward_models;
};

// Counts tiers.
struct BattlepassTreasuryModel final : BattlepassRowModel {
  float progress = 0;
  int claimed = 0;
  int available = 0;  // released, and not earned yet
  int claimable = 0;  // earned, and not claimed yet
  std::string description;
  Delegate<> on_treasury_claim_clicked;
};

// Stands above the rewards of a track.
struct BattlepassHeadingModel {
  std::string title;
  bool starts_unlocked = false;
};

struct BattlepassScreenModel {
  std::string battlepass_title, asset_id;
  Instant end_time;  // the least instant if there is no pass
  bool is_over = false;
  // What says the same as before is the same object.
  std::vector<Shared<BattlepassRowModel>> rows;
  int current_row = 0;  // of the level that the player is in, or of the treasury
  int rewards_available = 0;
  std::vector<Shared<BattlepassHeadingModel>> reward_track_headings;
  bool premium_active = false;  // once there is no track left to unlock
  Delegate<> on_claim_all, on_info_clicked;
  Delegate<> on_activate_clicked;  // empty unless the pass runs
};

struct BattlepassInfoModel {
  std::string description;
};

}  // namespace OrvikGames::Tamsic
