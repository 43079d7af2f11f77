#pragma once

#include <string>
#include <string_view>

#include "engine/records/ordered_map.h"

namespace OrvikGames::Tamsic::World {

// What the popups of the tutorial say, by the code of a language; English stands in for those that it lacks. It travels
// with the card database, since it explains the server's rules.
OrderedMap<std::string, std::string> TutorialTexts(std::string_view language);

}  // namespace OrvikGames::Tamsic::World
