#pragma once

#include <string>

#include "engine/records/ordered_map.h"
#include "engine/scene/data_asset.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// What a clan can be like, in the order of the choices, with the keys of their names.
struct ClanTypeToLocKeyMapping final : DataAsset<ClanTypeToLocKeyMapping> {
  OrderedMap<ClanType, std::string> mappings;

  static void Describe(Fields<ClanTypeToLocKeyMapping>& fields) {
    fields("mappings", &ClanTypeToLocKeyMapping::mappings);
  }
};
struct ClanRegionToLocKeyMapping final : DataAsset<ClanRegionToLocKeyMapping> {
  OrderedMap<std::string, std::string> mappings;

  static void Describe(Fields<ClanRegionToLocKeyMapping>& fields) {
    fields("mappings", &ClanRegionToLocKeyMapping::mappings);
  }
};

}  // namespace OrvikGames::Tamsic
