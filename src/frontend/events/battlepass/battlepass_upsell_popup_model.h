#pragma once

#include <string>

#include "api/records/live_events.h"
#include "engine/lifetime/subscription.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

struct RewardModel;
struct StoreItemModel;

// The offer of the track that is sold.
struct BattlepassUpsellPopupModel {
  std::string pack_id;                           // empty if there is nothing to unlock
  Shared<const StoreItemModel> pack_store_item;  // null while the store has none
  std::string title;
  Instant end_time;
  std::string perks, purchase_description, asset_id;  // the description is a key
  int level_unlocks = 0, num_rewards = 0;
  // The best of what the player has earned there.
  BattlepassReward next_reward;
  Shared<const RewardModel> next_reward_model;
  bool battlepass_active = false;  // the player has all tracks
};

}  // namespace OrvikGames::Tamsic
