#pragma once

#include <string_view>
#include <vector>

namespace OrvikGames::Tamsic {

// Without the spaces and line breaks at both ends.
std::string_view Trim(std::string_view text);

// What stands between the separators, trimmed. A blank text has no such parts.
std::vector<std::string_view> Split(std::string_view text, char separator);

}  // namespace OrvikGames::Tamsic
