/*
 * Checks a map that iterates in the order of insertion while still finding entries by key. The
 * tests cover order under overwriting and erasing, lookups that miss, arguments that lie inside
 * the map itself, and correct lookup across sizes.
 */
#include "engine/records/ordered_map.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

using ::testing::ElementsAre;
using ::testing::FieldsAre;

TEST(OrderedMap, KeepsTheOrderInWhichKeysCame) {
  OrderedMap<std::string, int> prices{{"GM", 3}, {"CN", 100}};
  prices["AA"] = 7;
  // Overwriting keeps the place of a key; only erasing and adding it again, as below, moves it to
  // the end.
  prices["GM"] = 4;
  EXPECT_THAT(prices, ElementsAre(FieldsAre("GM", 4), FieldsAre("CN", 100), FieldsAre("AA", 7)));

  EXPECT_TRUE(prices.Erase("GM"));
  EXPECT_FALSE(prices.Erase("GM"));
  prices["GM"] = 5;
  EXPECT_THAT(prices, ElementsAre(FieldsAre("CN", 100), FieldsAre("AA", 7), FieldsAre("GM", 5)));
}

TEST(OrderedMap, TellsWhatIsMissing) {
  const OrderedMap<std::string, int> prices{{"CN", 0}};
  EXPECT_EQ(prices.Find("GM"), nullptr);
  EXPECT_FALSE(prices.Contains("GM"));
  EXPECT_EQ(prices.ValueOr("GM", 9), 9);
  EXPECT_EQ(prices.ValueOr("CN", 9), 0);
}

TEST(OrderedMap, IsEqualOnlyInTheSameOrder) {
  using Map = OrderedMap<int, std::string>;
  EXPECT_EQ((Map{{1, "a"}, {2, "b"}}), (Map{{1, "a"}, {2, "b"}}));
  EXPECT_NE((Map{{1, "a"}, {2, "b"}}), (Map{{2, "b"}, {1, "a"}}));
}

TEST(OrderedMap, TakesItsOwnContentAsKeyAndAsValue) {
  OrderedMap<std::string, std::string> chain{{"a", "b"}};
  // The key refers to a value inside the map, which adding an entry may move in memory. Each step
  // links on: "b" to link0, link0 to link1, up to link38 to link39.
  for (int i = 0; i < 40; ++i) chain[(chain.end() - 1)->GetValue()] = "link" + std::to_string(i);
  EXPECT_EQ(chain.size(), 41u);
  EXPECT_EQ(chain.ValueOr("link38", ""), "link39");

  struct Branch {
    OrderedMap<int, Branch> branches;
  };
  Branch root;
  for (int i = 0; i < 40; ++i) root.branches[7].branches[i] = {};
  // The new content belongs to an entry of the map being replaced, so it must be taken out before
  // that entry dies.
  root.branches = std::move(root.branches[7].branches);
  EXPECT_EQ(root.branches.size(), 40u);
  EXPECT_TRUE(root.branches.Contains(39));
}

// Small maps compare keys, large ones hash them.
class OrderedMapOfSize : public ::testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(, OrderedMapOfSize, ::testing::Values(1, 16, 17, 18, 1000));

TEST_P(OrderedMapOfSize, FindsEveryKeyThroughAllChanges) {
  OrderedMap<std::string, int> map;
  for (int i = 0; i < GetParam(); ++i) map["CHAR_" + std::to_string(i)] = i;
  // Taken before the erasing, so the copy must keep finding all keys by itself.
  const auto copy = map;
  for (int i = 0; i < GetParam(); i += 2) map.Erase("CHAR_" + std::to_string(i));
  map["late"] = -1;

  for (int i = 0; i < GetParam(); ++i) {
    const std::string key = "CHAR_" + std::to_string(i);
    EXPECT_EQ(copy.ValueOr(key, -2), i);
    EXPECT_EQ(map.ValueOr(key, -2), i % 2 == 0 ? -2 : i);
  }
  EXPECT_EQ(map.ValueOr("late", -2), -1);
  // The odd numbers remain, and "late" is added: of 17 keys 8 stay, which makes 9.
  EXPECT_EQ(map.size(), static_cast<std::size_t>(GetParam() / 2 + 1));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
