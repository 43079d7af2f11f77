/*
 * Changes and compares case one byte at a time, so the bytes of UTF-8 letters beyond ASCII pass
 * unchanged.
 */
#include "engine/text/letter_case.h"

#include <algorithm>

namespace OrvikGames::Tamsic {

std::string LowerCased(std::string text) {
  for (char& c : text) c = ToLowerCase(c);
  return text;
}

std::string UpperCased(std::string text) {
  for (char& c : text) c = c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c;
  return text;
}

bool EqualsInAnyCase(std::string_view left, std::string_view right) {
  // The projections lower each character as it is compared, without copying either text.
  return std::ranges::equal(left, right, {}, ToLowerCase, ToLowerCase);
}

}  // namespace OrvikGames::Tamsic
