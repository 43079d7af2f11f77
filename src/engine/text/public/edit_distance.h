#pragma once

#include <string_view>

namespace OrvikGames::Tamsic {

// How many letters must be added, removed or replaced to turn one text into the other.
int LevenshteinDistance(std::string_view from, std::string_view to);

}  // namespace OrvikGames::Tamsic
