/*
 * Checks the values that the upgrade screen derives from a card and the card database, without a
 * stage or services. CardWith builds a card with three upgrades, Cards the database, and ScreenOf
 * combines them; the tests then compare the panel for each focused level and the path of upgrade
 * items. Copies that count towards the next level are the quantity less those spent.
 */
#include "frontend/cards/viewer/upgrade_screen_model.h"

#include <gmock/gmock.h>

#include "foundation/types/constants.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

// Coins follow from copies, so a level for 4 copies costs 40.
CharacterUpgrade Level(int copies, Amounts increases, std::vector<std::string> traits = {}) {
  return {
      .card_cost = copies, .coin_cost = 10 * copies, .traits = std::move(traits), .increases = std::move(increases)};
}

// With three levels, for 2, 4 and 8 copies.
Shared<CharacterModel> CardWith(int level, int quantity, int spent = 0) {
  const auto card = std::make_shared<Character>();
  card->id = "ARCHER";
  card->rarity = Rarity::Epic;
  card->starting_traits = {"AIM_1"};
  // GONE has no entry in the database, so the second level shows its stat without a trait.
  card->upgrades = {Level(2, {{CharacterAttribute::ranged, 3}}), Level(4, {{CharacterAttribute::wounds, 5}}, {"GONE"}),
                    Level(8, {{CharacterAttribute::melee, 1}, {CharacterAttribute::ranged, 1}}, {"AIM_2"})};
  card->upgrades.back().is_omni = true;
  card->num_upgrades = level;
  card->num_spent = spent;
  card->quantity = quantity;
  return std::make_shared<CharacterModel>(card);
}

const CardData& Cards() {
  static const CardData cards = [] {
    CardData made;
    made.consts.upgrade_epic_xp = 30;
    // AIM_2 has no asset of its own, so its id stands in, which is why the path reads AIM_2/AIM_2.
    made.traits = {{"AIM_1", {.asset_id = "AIM", .group_id = "AIM"}}, {"AIM_2", {.group_id = "AIM"}}};
    return made;
  }();
  return cards;
}

UpgradeScreenModel ScreenOf(const Shared<CharacterModel>& card) {
  UpgradeScreenModel screen;
  screen.SetCharacterValues(card, Cards());
  return screen;
}

TEST(UpgradeScreenModelTest, ThePanelSaysWhatTheFocusedLevelIs) {
  using enum UpgradeStateType;
  const UpgradePanelModel preview = {"PREVIEW", CurrentFuture}, past = {"PAST_PREVIEW", CurrentPast};
  const UpgradePanelModel upgrade = {"UPGRADE", CurrentValid, /*can_upgrade=*/true, /*shows_costs=*/true};
  const UpgradePanelModel current = {"CURRENT", CurrentValid, false, true, /*shows_wildcards=*/true};
  const UpgradePanelModel complete = {"CURRENT", CurrentValid};
  // Each row lists the panel for focused levels 0 to 3. Halfway has 13 - 6 = 7 copies towards a
  // price of 8 and stays at current; one more copy turns both the present and the next level into
  // upgrade. Nine copies would pay for 2 and 4, but just one level is offered at a time. Level 9
  // is held to the last, 3, and spending more than the quantity counts as being short.
  const struct {
    const char* card;
    int level, quantity, spent;
    std::vector<UpgradePanelModel> by_level;
  } cases[] = {
      {"not found yet", 0, 0, 0, {preview, preview, preview, preview}},
      {"one copy short", 0, 1, 0, {current, preview, preview, preview}},
      {"ready for its first level", 0, 2, 0, {upgrade, upgrade, preview, preview}},
      {"ready for two", 0, 9, 0, {upgrade, upgrade, preview, preview}},
      {"halfway", 2, 13, 6, {past, past, current, preview}},
      {"ready for its last level", 2, 14, 6, {past, past, upgrade, upgrade}},
      {"complete, with copies to spare", 3, 40, 14, {past, past, past, complete}},
      {"beyond its last level", 9, 40, 14, {past, past, past, complete}},
      {"with more spent than there ever were", 1, 1, 6, {past, current, preview, preview}},
  };
  for (const auto& [card, level, quantity, spent, by_level] : cases) {
    const UpgradeScreenModel screen = ScreenOf(CardWith(level, quantity, spent));
    for (int focused = 0; focused < 4; ++focused) {
      EXPECT_EQ(screen.PanelFor(focused), by_level[static_cast<std::size_t>(focused)]) << card << ", level " << focused;
    }
  }
}

// A sign for each level: what it raises or its trait, whether it is applied, whether it pulses, and the way onwards.
std::vector<std::string> PathOf(const UpgradeScreenModel& screen) {
  std::vector<std::string> path;
  for (const Shared<UpgradeItemModel>& item : screen.upgrades) {
    // For example, "ranged x=" is an applied level that raises ranged, with a highlighted way
    // onwards. An omni level shows that word instead of its stat, "!" marks a pulse, "|" the end
    // of the path and "." a way without highlight.
    path.push_back(Format("{0}{1} {2}{3}{4}", item->omni ? "omni" : item->stat_to_increase,
                          item->trait_id.empty() ? "" : "+" + item->trait_id + "/" + item->trait_asset_id,
                          item->applied ? "x" : "-", item->pulse ? "!" : "",
                          item->path_type == UpgradePathType::None             ? "|"
                          : item->path_type == UpgradePathType::RightHighlight ? "="
                                                                               : "."));
  }
  return path;
}

TEST(UpgradeScreenModelTest, ThePathHasALevelForEachUpgradeAndOneToBeginWith) {
  // At level 0 without a copy even the starting item is not applied.
  EXPECT_THAT(PathOf(ScreenOf(CardWith(0, 0))),
              ElementsAre("+AIM_1/AIM -.", "ranged -.", "wounds -.", "omni+AIM_2/AIM_2 -|"));
  // 6 - 2 = 4 copies meet the price of the second level, so that item pulses. The highlight ends
  // at the level reached: the way from 0 to 1 has it, the way from 1 to 2 does not.
  EXPECT_THAT(PathOf(ScreenOf(CardWith(1, 6, 2))),
              ElementsAre("+AIM_1/AIM x=", "ranged x.", "wounds -!.", "omni+AIM_2/AIM_2 -|"));
  EXPECT_THAT(PathOf(ScreenOf(CardWith(3, 99, 14))),
              ElementsAre("+AIM_1/AIM x=", "ranged x=", "wounds x=", "omni+AIM_2/AIM_2 x|"));
}

TEST(UpgradeScreenModelTest, SomeCardsHaveNoPath) {
  UpgradeScreenModel screen = ScreenOf(CardWith(1, 5, 2));
  // Comes from the database's entry for epic cards, the rarity set in CardWith.
  EXPECT_EQ(screen.xp_reward, 30);
  EXPECT_EQ(screen.primary_trait_asset_id, "AIM");
  EXPECT_EQ(screen.secondary_trait_asset_id, "");
  EXPECT_TRUE(screen.ShowsPath());
  // The same screen loses its path in preview, so the mode is looked at when asked and not stored
  // with the values.
  screen.preview_mode = true;
  EXPECT_FALSE(screen.ShowsPath());
  EXPECT_FALSE(ScreenOf(std::make_shared<CharacterModel>()).ShowsPath());
  // A card with an overridden level has no path, although its character has upgrades.
  EXPECT_FALSE(ScreenOf(std::make_shared<CharacterModel>(CardWith(1, 5)->character, 3, true, false)).ShowsPath());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
