#pragma once

#include <string>

#include "api/records/rewards.h"

namespace OrvikGames::Tamsic {

// One thing that can be won, on a tile.
struct RewardModel {
  std::string reward_title;  // a key of our texts, or for a card that of its name; a tile can do without
  RewardType reward_type = RewardType::None;
  std::string asset_id;  // of the currency, the card, the pack, the cosmetic or the wildcard
  int amount = 0;
  // Otherwise some kinds show that there is one, and others only that there are several.
  bool always_show_amount = false, always_hide_amount = false;
  bool claimed = false;
  Tamsic::Rarity rarity = Tamsic::Rarity::Invalid;
  bool is_new_card = false;
  std::string framed;  // what a frame is shown around, lest it look empty: the player's avatar or his warlord
};

}  // namespace OrvikGames::Tamsic
