#pragma once

#include <string>
#include <string_view>

namespace OrvikGames::Tamsic {

// For names and keys: only the letters of ASCII have a case here, whatever the language.
constexpr char ToLowerCase(char c) {
  return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
}

std::string LowerCased(std::string text);
std::string UpperCased(std::string text);

bool EqualsInAnyCase(std::string_view left, std::string_view right);

}  // namespace OrvikGames::Tamsic
