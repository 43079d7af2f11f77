#pragma once

#include <string>
#include <string_view>

namespace OrvikGames::Tamsic {

// Writes these characters as "%2F", and with them spaces, control characters and all that is not ASCII.
std::string PercentEncode(std::string_view text, std::string_view unsafe);

// Any text as one segment of a path or one value of a query, such that it can be nothing more than that. Letters,
// digits and "-._~,:@" stay as they are.
std::string EscapeForUrl(std::string_view text);

}  // namespace OrvikGames::Tamsic
