#pragma once

#include <optional>
#include <string>

#include "engine/records/ordered_map.h"
#include "foundation/types/price.h"

namespace OrvikGames::Tamsic {

// How much there is of each currency, card or counter, by their ids.
using Amounts = OrderedMap<std::string, int>;

// The first entry counts.
inline std::optional<Price> PriceOf(const Amounts& amounts) {
  if (amounts.empty()) return std::nullopt;
  const auto& [currency_id, amount] = *amounts.begin();
  return Price{currency_id, amount};
}

}  // namespace OrvikGames::Tamsic
