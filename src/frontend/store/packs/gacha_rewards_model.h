#pragma once

#include <string>
#include <vector>

#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

enum class GachaRewardType { Currency, Card, Customisation, Wildcard };

// One card of a reveal, face down at first.
struct GachaRewardModel {
  GachaRewardType type = GachaRewardType::Currency;
  std::string id;
  std::string card_back_asset_id;
  std::string fallback_name;  // for an id that our texts do not know
  Tamsic::Rarity rarity = Tamsic::Rarity::Invalid;
  int quantity = 0;
  int new_total = 0, max_total = 30;  // of a wildcard
  bool is_new = false;
  CustomisationType customisation_type = CustomisationType::Invalid;
  bool is_dedication_reward = false;
  std::string dedication;
};

struct GachaRewardsModel {
  std::vector<GachaRewardModel> gacha_reward_models;
  std::string dedication;
};

}  // namespace OrvikGames::Tamsic
