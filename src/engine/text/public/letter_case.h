#pragma once

#include <string_view>

namespace OrvikGames::Tamsic {

// For names and keys: only the letters of ASCII have a case here, whatever the language.
constexpr char ToLowerCase(char c) {
  return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
}

bool EqualsInAnyCase(std::string_view left, std::string_view right);

}  // namespace OrvikGames::Tamsic
