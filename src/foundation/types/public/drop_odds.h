/*
 * Pairs each rarity with its chance and reads one back, with a fallback for when there is no map.
 */
#pragma once

#include "engine/records/ordered_map.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic::DropOdds {

// The chance of each rarity, in per cent.
using Map = OrderedMap<Rarity, float>;

// The four chances are stored as given: nothing here scales them or checks that they add up to
// 100.
inline Map Create(float common, float rare, float epic, float legendary) {
  return {{Rarity::Common, common}, {Rarity::Rare, rare}, {Rarity::Epic, epic}, {Rarity::Legendary, legendary}};
}

// A null map gives the default for every rarity.
inline float GetDropOddsForRarityOrDefault(const Map* drop_odds, Rarity rarity, float default_value) {
  return drop_odds ? drop_odds->ValueOr(rarity, default_value) : default_value;
}

}  // namespace OrvikGames::Tamsic::DropOdds
