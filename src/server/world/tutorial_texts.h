#pragma once

#include <string>

#include "engine/records/ordered_map.h"

namespace OrvikGames::Tamsic::World {

// What the popups of the tutorial say. It travels with the card database, since it explains the server's rules.
OrderedMap<std::string, std::string> TutorialTexts();

}  // namespace OrvikGames::Tamsic::World
