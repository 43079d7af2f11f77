/*
 * Builds a Roman numeral by taking away the greatest worth that still fits until nothing is left.
 */
#include "engine/text/roman_numerals.h"

#include <stdexcept>
#include <utility>

namespace OrvikGames::Tamsic {

std::string ConvertToNumeral(int value) {
  // Must stay in descending order, with pairs such as "IV" as entries of their own, or 4 would
  // become "IIII".
  static constexpr std::pair<int, const char*> numerals[] = {
      {1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
      {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"}};
  if (value < 0 || value > 3999) throw std::out_of_range("Only supports values between 0 and 3999");
  std::string text;
  // 1994 gives "M" and leaves 994, then "CM" leaves 94, "XC" leaves 4 and "IV" leaves 0.
  for (const auto& [worth, letters] : numerals) {
    for (; value >= worth; value -= worth) text += letters;
  }
  return text;
}

}  // namespace OrvikGames::Tamsic
