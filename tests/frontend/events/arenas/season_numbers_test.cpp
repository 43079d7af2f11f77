/*
 * Checks the arithmetic of a season without any screen or backend: which arena a number of
 * trophies reaches, how many trophies are carried into the next season, and which factions count
 * towards the total. Each part is a plain calculation on values given in the test.
 */
#include <limits>

#include <gmock/gmock.h>

#include "frontend/events/arenas/arena_screens.h"
#include "frontend/events/arenas/season_trophy_count_view_model.h"
#include "frontend/events/arenas/season_trophy_reset_model.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

TEST(SeasonNumbersTest, TheHighestReachedArenaIsThePlayers) {
  const Season season = {
      .arenas = {{.asset_id = "low", .unlock_value = 100}, {.asset_id = "high", .unlock_value = 300}}};
  // The last arena whose unlock value is reached wins: 299 stays at index 0 and 300 gives 1. Fewer
  // trophies than the first arena asks for still give index 0.
  const struct {
    int trophies, index;
    const char* picture;
  } cases[] = {{0, 0, "low"}, {100, 0, "low"}, {299, 0, "low"}, {300, 1, "high"}, {9000, 1, "high"}};
  for (const auto& [trophies, index, picture] : cases) {
    EXPECT_EQ(ArenaIndexFor(season, trophies), index) << trophies;
    EXPECT_EQ(ArenaPictureFor(season, trophies), picture) << trophies;
  }
  // Without arenas there is no index to give, so it is -1 and the picture is empty.
  EXPECT_EQ(ArenaIndexFor({}, 100), -1);
  EXPECT_EQ(ArenaPictureFor({}, 100), "");
}

TEST(SeasonNumbersTest, TheNextSeasonKeepsAPartOfTheTrophies) {
  constexpr int greatest = std::numeric_limits<int>::max();
  // Scores below 300 are raised to it, and up to 1000 they are kept. Beyond that the excess is
  // multiplied, rounded up and capped at 2000: 2001 gives 1000 + 1001 * 0.5 = 1500.5, so 1501. The
  // last column is where the cap is reached: 1000 + 1000 / 0.5 = 3000. For a tiny multiplier that
  // would not fit an int, so it stops at the greatest one.
  const struct {
    float multiplier;
    int trophies, score, max, absolute_max;
  } cases[] = {
      {0.5f, 200, 300, 2000, 3000},
      {0.5f, 800, 800, 2000, 3000},
      {0.5f, 1000, 1000, 2000, 3000},
      {0.5f, 2001, 1501, 2000, 3000},
      {0.5f, 2999, 2000, 2000, 3000},
      {0.5f, 3000, 2000, 2000, 3000},
      {0.5f, 3500, 2000, 2000, 3000},
      {0.3f, 1500, 1150, 2000, 4334},
      // What lies above the minimum is lost.
      {0, 200, 300, 1000, 1000},
      {0, 999, 999, 1000, 1000},
      {0, 5000, 1000, 1000, 1000},
      {1e-30f, 5000, 1001, 2000, greatest},
  };
  // Both methods must give the same numbers, with a start of 3 factions * 100 = 300.
  for (const TrophyMigrationMethod method : {TrophyMigrationMethod::Weighted, TrophyMigrationMethod::Flat}) {
    for (const auto& [multiplier, trophies, score, max, absolute_max] : cases) {
      const SeasonTrophyResetModel reset({.trophy_migration_method = method,
                                          .contributing_faction_count = 3,
                                          .trophy_reset_multiplier = multiplier,
                                          .trophy_starting_minimum = 100,
                                          .trophy_reset_minimum = 1000,
                                          .trophy_reset_maximum = 2000},
                                         trophies);
      EXPECT_THAT((std::vector{reset.score, reset.starting, reset.min, reset.max, reset.absolute_max}),
                  ElementsAre(score, 300, 1000, max, absolute_max))
          << multiplier << " of " << trophies;
      EXPECT_EQ(reset.current_arena_index, -1);
    }
  }
}

TEST(SeasonNumbersTest, TheBestFactionsCount) {
  // A plus marks a faction that counts. Rows go from most to fewest trophies and equal ones by
  // name, which puts Gr before Sy.
  const auto told = [](const SeasonTrophyCountModel& model) {
    std::string text;
    for (const auto& row : FactionsOf(model)) {
      text += NameOf(row->faction).substr(0, 2) + (row->active ? "+" : "") + std::to_string(row->trophy_count) + ' ';
    }
    return text;
  };
  const OrderedMap<Faction, int> counts = {{Faction::Sylith, 300}, {Faction::Vharn, 120}, {Faction::Grukk, 300}};
  EXPECT_EQ(told({counts, 3}), "Gr+300 Sy+300 Vh+120 Au0 De0 Hi0 Ke0 Os0 Vi0 ");
  EXPECT_EQ(told({counts, 0}), "Gr300 Sy300 Vh120 Au0 De0 Hi0 Ke0 Os0 Vi0 ");
  // A limit above the nine factions marks all of them, and factions without an entry are listed
  // with 0.
  EXPECT_EQ(told({{}, 12}), "Au+0 De+0 Gr+0 Hi+0 Ke+0 Os+0 Sy+0 Vh+0 Vi+0 ");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
