#pragma once

#include <string>

#include "api/records/amounts.h"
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
};

}  // namespace OrvikGames::Tamsic
