#include "engine/text/utf8.h"

#include <bit>

namespace OrvikGames::Tamsic {
namespace {

constexpr char32_t replacement_mark = 0xFFFD;

char32_t TakeLetter(std::string_view& utf8) {
  const auto first = static_cast<unsigned char>(utf8.front());
  const int length = std::countl_one(first);  // 0 for ASCII
  char32_t letter = first & 0x7Fu >> length;
  utf8.remove_prefix(1);
  for (int left = length - 1; left > 0; --left) {
    if (utf8.empty() || (utf8.front() & 0xC0) != 0x80) return replacement_mark;
    letter = letter << 6 | (utf8.front() & 0x3Fu);
    utf8.remove_prefix(1);
  }
  return length == 1 || length > 4 ? replacement_mark : letter;
}

}  // namespace

std::u32string LettersOf(std::string_view utf8) {
  std::u32string letters;
  while (!utf8.empty()) letters += TakeLetter(utf8);
  return letters;
}

void AppendLetter(std::string& utf8, char32_t letter) {
  if (letter > 0x10'FFFF || (letter >= 0xD800 && letter < 0xE000)) letter = replacement_mark;
  const int following = (letter >= 0x80) + (letter >= 0x800) + (letter >= 0x1'0000);
  utf8 += static_cast<char>("\0\xC0\xE0\xF0"[following] | letter >> 6 * following);
  for (int place = following - 1; place >= 0; --place) utf8 += static_cast<char>(0x80 | (letter >> 6 * place & 0x3F));
}

}  // namespace OrvikGames::Tamsic
