#pragma once

#include <string>
#include <vector>

#include "api/records/amounts.h"
#include "engine/lifetime/subscription.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// Something that the store sells.
struct StoreItemModel {
  // How much of a currency it awards.
  int GetCurrencyAmountForType(const std::string& currency_id) const {
    return currency_awarded.ValueOr(currency_id, 0);
  }

  std::string id;
  StoreCategoryId store_category = StoreCategoryId::Invalid;
  Amounts currency_awarded;
  int rank_unlock = 0;
  // The menu leads the player to it.
  bool is_focused = false;
};

struct StoreCategoryModel {
  // The tab of the shop that shows it.
  std::string tab_id;
  std::vector<Shared<const StoreItemModel>> visible_items;
};

}  // namespace OrvikGames::Tamsic
