#pragma once

#include <string>
#include <string_view>

#include "engine/records/ordered_map.h"

namespace OrvikGames::Tamsic {

class TextTables;

// A text of the card database with what a battle says of it, in place of the names in braces. A value can be the key of
// a text itself.
std::string FilledText(std::string_view text, const OrderedMap<std::string, std::string>& values,
                       const TextTables& texts);

}  // namespace OrvikGames::Tamsic
