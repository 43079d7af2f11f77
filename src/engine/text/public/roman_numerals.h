#pragma once

#include <string>

namespace OrvikGames::Tamsic {

// 1994 is "MCMXCIV", and 0 is empty. Throws std::out_of_range below 0 and above 3999.
std::string ConvertToNumeral(int value);

}  // namespace OrvikGames::Tamsic
