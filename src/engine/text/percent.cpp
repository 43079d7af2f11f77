/*
 * Escapes text byte by byte, so a letter of several bytes gets several escapes: "é" becomes
 * "%C3%A9".
 */
#include "engine/text/percent.h"

namespace OrvikGames::Tamsic {

std::string PercentEncode(std::string_view text, std::string_view unsafe) {
  constexpr std::string_view digits = "0123456789ABCDEF";
  std::string result;
  // Unsigned, because a negative char would give a negative index in the shift below.
  for (const unsigned char c : text) {
    if (c > ' ' && c < 0x7f && unsafe.find(c) == unsafe.npos) {
      result += static_cast<char>(c);
    } else {
      result.append({'%', digits[c >> 4], digits[c & 15]});
    }
  }
  return result;
}

std::string EscapeForUrl(std::string_view text) {
  // As a whole segment, dots would lead to another folder, so ".." becomes "%2E%2E".
  const bool names_a_folder = text == "." || text == "..";
  return PercentEncode(text, names_a_folder ? "." : "!\"#$%&'()*+/;<=>?[\\]^`{|}");
}

}  // namespace OrvikGames::Tamsic
