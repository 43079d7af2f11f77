#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

struct RewardModel;

// For "ArenaInformationScreen". Its texts are keys, or the texts themselves.
struct ArenaInformationScreenModel {
  int arena_index = 0;
  std::string title, description, asset_id;
  std::vector<Shared<RewardModel>> rewards;  // for whoever ends the season here
  bool is_tamsic = false;
};

// For "SeasonRewards": how a season has ended for the player.
struct SeasonRewardsModel {
  int trophy_count = 0;
  std::optional<int> leaderboard_position;  // from 0
  std::string asset_id;
  std::vector<Shared<RewardModel>> rewards;
};

}  // namespace OrvikGames::Tamsic
