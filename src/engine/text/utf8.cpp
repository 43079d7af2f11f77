/*
 * Converts between UTF-8 and code points, and measures text in UTF-16 units. Decoding takes
 * letters off the front of a shrinking view, while measuring looks only at the kind of each byte
 * and decodes nothing.
 */
#include "engine/text/utf8.h"

#include <bit>

namespace OrvikGames::Tamsic {
namespace {

constexpr char32_t replacement_mark = 0xFFFD;

// Needs a text that is not empty. The leading ones of the first byte tell the length: for "é", C3
// A9, there are two, leaving 3, and 3 << 6 | 0x29 is 0xE9.
char32_t TakeLetter(std::string_view& utf8) {
  const auto first = static_cast<unsigned char>(utf8.front());
  const int length = std::countl_one(first);  // 0 for ASCII
  char32_t letter = first & 0x7Fu >> length;
  utf8.remove_prefix(1);
  for (int left = length - 1; left > 0; --left) {
    // The byte that cuts a letter short stays in the view, since it may begin the next one.
    if (utf8.empty() || (utf8.front() & 0xC0) != 0x80) return replacement_mark;
    letter = letter << 6 | (utf8.front() & 0x3Fu);
    utf8.remove_prefix(1);
  }
  return length == 1 || length > 4 ? replacement_mark : letter;
}

// All units of a letter count for its first byte.
std::size_t UnitsOf(char byte) {
  // Letters of four bytes lie above U+FFFF and take a surrogate pair, hence 2.
  return (byte & 0xC0) == 0x80 ? 0 : (byte & 0xF8) == 0xF0 ? 2 : 1;
}

}  // namespace

std::u32string LettersOf(std::string_view utf8) {
  std::u32string letters;
  while (!utf8.empty()) letters += TakeLetter(utf8);
  return letters;
}

std::size_t UnitCount(std::string_view utf8) {
  std::size_t count = 0;
  for (const char byte : utf8) count += UnitsOf(byte);
  return count;
}

// Continuation bytes count 0 and therefore fit even when `count` is used up, so a letter is not
// cut after its first byte.
std::string_view FirstUnits(std::string_view utf8, std::size_t count) {
  std::size_t length = 0;
  while (length < utf8.size() && UnitsOf(utf8[length]) <= count) count -= UnitsOf(utf8[length++]);
  return utf8.substr(0, length);
}

void AppendLetter(std::string& utf8, char32_t letter) {
  // Surrogates and numbers beyond Unicode have no valid form in UTF-8.
  if (letter > 0x10'FFFF || (letter >= 0xD800 && letter < 0xE000)) letter = replacement_mark;
  const int following = (letter >= 0x80) + (letter >= 0x800) + (letter >= 0x1'0000);
  // The table marks the first byte with the length. U+20AC has two following bytes: 0xE0 | 2 is
  // E2, then come 82 and AC.
  utf8 += static_cast<char>("\0\xC0\xE0\xF0"[following] | letter >> 6 * following);
  for (int place = following - 1; place >= 0; --place) utf8 += static_cast<char>(0x80 | (letter >> 6 * place & 0x3F));
}

}  // namespace OrvikGames::Tamsic
