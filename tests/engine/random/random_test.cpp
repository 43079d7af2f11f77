/*
 * Pins down the random numbers: a fixed seed must give the same sequence on any machine, while
 * unseeded generators must differ. Longer runs check that choices come up about equally often, and
 * the last test tries the ends of the int range and requests that cannot be met.
 */
#include "engine/random/random.h"

#include <limits>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

// The first numbers are those that are published for SplitMix64; the rest was worked out from them by hand.
TEST(Random, GivesTheSameSequenceEverywhere) {
  Random numbers(1234567);
  EXPECT_EQ(numbers.Next(), 6457827717110365317u);
  EXPECT_EQ(numbers.Next(), 3203168211198807973u);
  EXPECT_EQ(numbers.Next(), 9817491932198370423u);

  Random dice(1234567);
  std::vector<int> thrown(8);
  // A throw is a remainder: the first number above leaves 3 when divided by 6, and 1 + 3 = 4.
  for (int& number : thrown) number = dice.Whole(1, 6);
  EXPECT_THAT(thrown, ElementsAre(4, 2, 4, 2, 6, 1, 4, 2));

  // The first number above divided by 2^64.
  EXPECT_EQ(Random(1234567).Fraction(), 0.3500795420214081);

  std::string letters = "abcdef";
  Random(1234567).Shuffle(letters);
  EXPECT_EQ(letters, "acbefd");
}

TEST(Random, DiffersFromRunToRun) {
  EXPECT_NE(Random().Next(), Random().Next());
}

TEST(Random, ReachesEveryChoiceAboutAsOften) {
  Random random(1);
  const std::vector<std::string> tips = {"a", "b", "c"};
  std::map<std::string, int> picked;
  std::map<int, int> whole;
  for (int i = 0; i < 30'000; ++i) {
    ++picked[random.Pick(tips)];
    ++whole[random.Whole(-1, 1)];
  }
  // Chance strays by about 82 here, so 300 leaves room, and the fixed seed makes the outcome
  // repeatable.
  for (const std::string& tip : tips) EXPECT_NEAR(picked[tip], 10'000, 300) << tip;
  for (const int number : {-1, 0, 1}) EXPECT_NEAR(whole[number], 10'000, 300) << number;
  EXPECT_EQ(whole.size(), 3u);
}

TEST(Random, CopesWithTheLimitsOfARange) {
  using Limits = std::numeric_limits<int>;
  Random random(1);
  EXPECT_EQ(random.Whole(Limits::max(), Limits::max()), Limits::max());
  EXPECT_EQ(random.Whole(Limits::min(), Limits::min()), Limits::min());
  bool has_negative = false, has_positive = false;
  // The full range holds 2^32 numbers, a count that does not fit in 32 bits. The condition selects
  // which flag is set.
  for (int i = 0; i < 100; ++i) (random.Whole(Limits::min(), Limits::max()) < 0 ? has_negative : has_positive) = true;
  EXPECT_TRUE(has_negative && has_positive);

  const std::vector<int> empty;
  EXPECT_THROW(random.Pick(empty), std::invalid_argument);
  EXPECT_THROW(random.Whole(1, 0), std::invalid_argument);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
