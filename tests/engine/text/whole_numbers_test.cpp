/*
 * Checks rounding, conversion to int and clamping at the points where plain C++ gives surprising
 * or undefined results. Every input has a defined answer here, including infinities and values
 * that are not a number.
 */
#include "engine/text/whole_numbers.h"

#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

constexpr int least = std::numeric_limits<int>::min(), greatest = std::numeric_limits<int>::max();
constexpr double infinity = std::numeric_limits<double>::infinity(),
                 no_number = std::numeric_limits<double>::quiet_NaN();

TEST(WholeNumbers, RoundHalvesToTheEvenNeighbour) {
  // Only exact halves go to the even neighbour: 2.5 gives 2, but 2.51 gives 3. For -0.4 a negative
  // zero passes as well, as it equals 0.
  for (const auto& [value, rounded] :
       {std::pair(2.5, 2.), {3.5, 4.}, {-2.5, -2.}, {2.51, 3.}, {-0.4, 0.}, {12.5, 12.}}) {
    EXPECT_EQ(RoundToEven(value), rounded) << value;
    EXPECT_EQ(RoundToEven(static_cast<float>(value)), static_cast<float>(rounded)) << value;
  }
}

TEST(WholeNumbers, AreDefinedForEveryNumber) {
  // The fraction is cut off before the range counts, so 2147483647.9 still fits. Beyond the range,
  // on either side, the result is the least int, where a plain cast would be undefined.
  const std::pair<double, int> cases[] = {{2.9, 2},
                                          {-2.9, -2},
                                          {2147483647.9, greatest},
                                          {-2147483648.9, least},
                                          {2147483648., least},
                                          {-2147483649., least},
                                          {infinity, least},
                                          {-infinity, least},
                                          {no_number, least}};
  for (const auto& [value, whole] : cases) EXPECT_EQ(ToInt(value), whole) << value;
}

TEST(Clamp, LetsTheLeastValueCountWhereTheRangeIsEmpty) {
  EXPECT_EQ(Clamp(7, 0, 5), 5);
  EXPECT_EQ(Clamp(-7, 0, 5), 0);
  // With a range from 0 to -1 both limits cannot hold, and the lower one wins; std::clamp leaves
  // this case undefined.
  for (const int index : {-3, 0, 3}) EXPECT_EQ(Clamp(index, 0, -1), 0) << index;
  // Comparisons with this value are all false, yet the result has to lie within the range.
  EXPECT_EQ(Clamp(no_number, 0, 1), 0);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
