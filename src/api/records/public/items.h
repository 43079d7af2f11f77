#pragma once

#include <optional>
#include <string>

#include "api/records/amounts.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// Buying, upgrading, opening packs and spending wildcards. With `return_reward`, what the player gets comes in the
// answer instead of as an event of the profile.

struct ItemBuyRequest {
  std::string item_id;
  int count = 0;
  std::string location;  // where in the interface
  bool return_reward = false;

  static void Describe(Fields<ItemBuyRequest>& fields);
};

struct ItemRedeemRequest {
  std::string code;

  static void Describe(Fields<ItemRedeemRequest>& fields);
};

struct ItemUpgradeRequest {
  std::string item_id;
};

struct ItemUpgradeResponse {
  std::string item_id;
  int owned = 0;  // the copies that are left
  std::optional<int> spent;
  int upgrades = 0;
  Amounts currency_changes;

  static void Describe(Fields<ItemUpgradeResponse>& fields);
};

struct GachaUnlockCardPackRequest {
  std::string slot_index;
};

struct GachaSkipUnlockTimerRequest {
  std::string slot_index;
};

struct GachaOpenUserCardPackRequest {
  std::string slot_index;
  bool return_reward = false;

  static void Describe(Fields<GachaOpenUserCardPackRequest>& fields);
};

struct SpendWildcardsRequest {
  std::string wildcard_id;
  int amount = 0;
  std::string character_id;

  static void Describe(Fields<SpendWildcardsRequest>& fields);
};

}  // namespace OrvikGames::Tamsic
