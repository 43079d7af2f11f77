#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Texts are bytes in UTF-8 everywhere; these are for the few places that care about single letters.

namespace OrvikGames::Tamsic {

// Bytes that are no letters become replacement marks.
std::u32string LettersOf(std::string_view utf8);

// How many 16-bit units it takes in UTF-16, by which servers count.
std::size_t UnitCount(std::string_view utf8);
// As many of its first letters as take no more units than that.
std::string_view FirstUnits(std::string_view utf8, std::size_t count);

void AppendLetter(std::string& utf8, char32_t letter);

}  // namespace OrvikGames::Tamsic
