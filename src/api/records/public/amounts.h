#pragma once

#include <string>

#include "engine/records/ordered_map.h"

namespace OrvikGames::Tamsic {

// How much there is of each currency, card or counter, by their ids. Of a price, the first entry counts.
using Amounts = OrderedMap<std::string, int>;

}  // namespace OrvikGames::Tamsic
