#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

struct RewardModel;

// How a campaign has ended, for the player and for his clan. Ranks are counted from 0.
struct CampaignReportModel {
  std::string campaign_title, asset_id;
  int personal_rank = 0, personal_score = 0;
  std::vector<Shared<RewardModel>> personal_rewards;
  bool event_has_clan_rewards = false, is_in_clan = false;
  // None without a clan that has taken part.
  std::optional<int> clan_rank, clan_score;
  std::vector<Shared<RewardModel>> clan_rewards;
};

}  // namespace OrvikGames::Tamsic
