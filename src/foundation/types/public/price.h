/*
 * Joins a currency's id to a whole amount of it.
 */
#pragma once

#include <string>

namespace OrvikGames::Tamsic {

struct Price {
  std::string currency_id;
  int amount = 0;

  // Equal only if both the currency and the amount match.
  bool operator==(const Price&) const = default;
};

}  // namespace OrvikGames::Tamsic
