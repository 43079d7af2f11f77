#pragma once

#include <string>

#include "engine/records/ordered_map.h"
#include "foundation/types/enums.h"

// The keys of the names under which the player knows things. What is never named has none.
namespace OrvikGames::Tamsic::ConvertIdToLocalisationKey {

const OrderedMap<std::string, std::string>& Currencies();
const OrderedMap<Tamsic::Rarity, std::string>& Rarity();
const OrderedMap<CustomisationType, std::string>& Customisation();

}  // namespace OrvikGames::Tamsic::ConvertIdToLocalisationKey
