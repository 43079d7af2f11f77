/*
 * Cuts text into trimmed parts without copying: the results are views, valid only as long as the
 * caller's characters are.
 */
#include "engine/text/split.h"

namespace OrvikGames::Tamsic {

std::string_view Trim(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n";
  const std::size_t first = text.find_first_not_of(blanks);
  return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  if (Trim(text).empty()) return parts;
  // Empty parts are kept once the text is not blank: "a,,b" gives "a", "" and "b", and "a," ends
  // with an empty part.
  while (true) {
    const std::size_t end = text.find(separator);
    parts.push_back(Trim(text.substr(0, end)));
    if (end == text.npos) return parts;
    text.remove_prefix(end + 1);
  }
}

}  // namespace OrvikGames::Tamsic
