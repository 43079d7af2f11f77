#pragma once

#include "engine/scene/data_asset.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// The key of a text for each role in a clan.
struct ClanPowerToLocKeyMapping final : DataAsset<ClanPowerToLocKeyMapping> {
  OrderedMap<ClanPower, std::string> mappings;

  static void Describe(Fields<ClanPowerToLocKeyMapping>& fields) {
    fields("mappings", &ClanPowerToLocKeyMapping::mappings);
  }

  std::string GetDataForId(ClanPower power) const { return mappings.ValueOr(power, ""); }
};

}  // namespace OrvikGames::Tamsic
