#pragma once

#include <string>
#include <string_view>

// How people write and look up words in their language, which is named by its code, such as "tr" or "en-GB". For names
// and keys of the program there is letter_case.h, and ids are ordered by their bytes, as std::string compares them.

namespace OrvikGames::Tamsic {

// Of Latin, Greek and Cyrillic letters. "I" becomes "ı" in Turkish.
std::string LowerCased(std::string_view text, std::string_view language);

// Texts lie in the order of a dictionary when their keys ascend:
//
//   std::ranges::sort(titles, {}, [&](const std::string& title) { return SortKey(title, language); });
//
// Accents and capitals count only between words that are the same without them, unless the language takes the letter
// for one of its own, as Spanish does with "ñ". Pairs that some languages take for one letter, such as "ch", count as
// two, and Chinese characters have the order of their numbers in Unicode.
std::u32string SortKey(std::string_view text, std::string_view language);

}  // namespace OrvikGames::Tamsic
