/*
 * Checks Roman numerals at both ends of their range and just beyond.
 */
#include "engine/text/roman_numerals.h"

#include <gmock/gmock.h>

namespace OrvikGames::Tamsic {
namespace {

TEST(ConvertToNumeral, WritesWhatTheRomansCould) {
  // 1994 is M, CM, XC and IV, which covers the subtractive pairs; zero has no numeral and gives an
  // empty text.
  const std::pair<int, const char*> cases[] = {{0, ""}, {4, "IV"}, {1994, "MCMXCIV"}, {3999, "MMMCMXCIX"}};
  for (const auto& [value, numeral] : cases) EXPECT_EQ(ConvertToNumeral(value), numeral);
  for (const int value : {-1, 4000}) {
    EXPECT_THAT([=] { ConvertToNumeral(value); },
                testing::ThrowsMessage<std::out_of_range>("Only supports values between 0 and 3999"));
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
