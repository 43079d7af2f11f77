#pragma once

#include <string>
#include <string_view>

// Texts are bytes in UTF-8 everywhere; these are for the few places that care about single letters.

namespace OrvikGames::Tamsic {

// Bytes that are no letters become replacement marks.
std::u32string LettersOf(std::string_view utf8);

void AppendLetter(std::string& utf8, char32_t letter);

}  // namespace OrvikGames::Tamsic
