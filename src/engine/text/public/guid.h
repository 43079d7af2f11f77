#pragma once

#include <string>

namespace OrvikGames::Tamsic {

// A new random identifier, such as "0f8fad5b-d9cb-469f-a165-70867728950e".
std::string NewGuid();

}  // namespace OrvikGames::Tamsic
