/*
 * Checks the edit distance between words, including empty ones and differences of case.
 */
#include "engine/text/edit_distance.h"

#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

TEST(LevenshteinDistance, CountsLettersAndNotBytes) {
  // From Bär to Bar is 1; ä takes two bytes in UTF-8, so counting bytes would give 2.
  const std::tuple<const char*, const char*, int> cases[] = {
      {"kitten", "sitting", 3}, {"", "abc", 3}, {"abc", "", 3}, {"", "", 0}, {"Rank", "rank", 1}, {"Bär", "Bar", 1}};
  for (const auto& [from, to, distance] : cases) EXPECT_EQ(LevenshteinDistance(from, to), distance) << from;
}

}  // namespace
}  // namespace OrvikGames::Tamsic
