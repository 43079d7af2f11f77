/*
 * Checks what a model derives from a card's record. The record holds base values and a list of
 * upgrades, the model adds a level, and points, costs and traits follow from the two. The cards
 * are written as JSON, so the reading of the record is tested along with the model.
 */
#include "game/cards/character_model.h"

#include "engine/text/format.h"

namespace OrvikGames::Tamsic {
namespace {

Shared<const Character> Card(std::string_view json) {
  return FromJsonText<Shared<const Character>>(json);
}

const auto soldier =
    Card(R"({"id": "c", "melee": 4, "ranged": 1, "psychic": 2, "wounds": 10, "quantity": 5, "numSpent": 1,
    "faction": "vHARN", "bodyType": "Blob", "upgrades": [
      {"cardCost": 2, "coinCost": 20, "increases": {"melee": 1, "ranged": 10}},
      {"cardCost": 3, "coinCost": 30, "increases": {"melee": 2, "psychic": 20}, "cosmetic": true},
      {"cardCost": 4, "coinCost": 40, "increases": {"wounds": 30}}]})");

TEST(CharacterModel, SharesItsRecordAndReadsItsNames) {
  const CharacterModel model(soldier, /*deck_override=*/true, /*defeated=*/false);
  EXPECT_EQ(&model.Upgrades(), &soldier->upgrades);
  // Names are read without regard to case, so vHARN is Vharn. An unknown one such as Blob, or a
  // missing one, becomes Invalid.
  EXPECT_EQ(std::tie(model.faction, model.body_type, model.allegiance),
            std::tuple(Faction::Vharn, BodyType::Invalid, Allegiance::Invalid));
  EXPECT_EQ(std::tie(model.is_deck_override, model.is_defeated, model.hide_upgrade_progress),
            std::tuple(true, false, false));

  const CharacterModel empty;
  EXPECT_EQ(std::tuple(empty.points, empty.quantity, empty.Owned(), empty.NextTrait()), std::tuple(-1, 1, 0, ""));
}

// Each upgrade up to the level adds its increases: melee 4 becomes 5 at level 1 and 7 at level 2,
// and the third upgrade adds wounds instead. Level 9 counts as 3, with nothing left to pay. Level
// -5 counts as none, and as the level after it is still below the first upgrade, next_melee stays
// 4.
TEST(CharacterModel, AddsUpItsUpgradesAsFarAsThereAreAny) {
  const struct {
    int level, melee, next_melee, wounds, cards, coins;
    bool cosmetic;
  } cases[] = {{0, 4, 5, 10, 2, 20, false}, {1, 5, 7, 10, 3, 30, false}, {2, 7, 7, 10, 4, 40, true},
               {3, 7, 7, 40, 0, 0, true},   {9, 7, 7, 40, 0, 0, true},   {-5, 4, 4, 10, 2, 20, false}};
  for (const auto& [level, melee, next_melee, wounds, cards, coins, cosmetic] : cases) {
    const CharacterModel model(soldier, level, false, false);
    EXPECT_EQ(std::tuple(model.MeleeAttackPoints(), model.MeleeAttackPointsNextLevel(), model.UpgradedWounds(-1),
                         model.CardsNeededToUpgrade(), model.CoinsNeededToUpgrade(), model.Cosmetic()),
              std::tie(melee, next_melee, wounds, cards, coins, cosmetic))
        << level;
    // The level asked for belongs to the model alone; the record keeps its num_upgrades of 0.
    EXPECT_TRUE(model.hide_upgrade_progress && model.character->num_upgrades == 0);
  }
  const CharacterModel model(soldier);
  EXPECT_EQ(std::tuple(model.MeleeAttackPointsMax(), model.RangedAttackPointsMax(), model.PsychicAttackPointsMax(),
                       model.WoundsMax()),
            std::tuple(7, 11, 22, 40));
  EXPECT_TRUE(CharacterModel(Card(R"({"cosmetic": true})")).Cosmetic());
}

// The upgrades are paid for in turn, at 2, 3 and 4 cards. Four copies pay for the first and leave
// 2, too few for the second; nine pay for all three. Wildcards come in where the copies fall short
// and an upgrade is still left.
TEST(CharacterModel, KnowsWhatItsSpareCopiesPayFor) {
  const struct {
    int owned, level, available;
    bool has_enough, takes_wildcards;
  } cases[] = {{4, 0, 1, true, false}, {9, 0, 3, true, false}, {2, 1, 0, false, true}, {50, 3, 0, false, false}};
  for (const auto& [owned, level, available, has_enough, takes_wildcards] : cases) {
    CharacterModel model(soldier);
    model.Upgraded(owned, std::nullopt, level);
    EXPECT_EQ(std::tuple(model.quantity, model.NumAvailableUpgrades(), model.GotEnoughCardsForUpdate(),
                         model.IsWildcardUpgradeable()),
              std::tuple(owned + 1, available, has_enough, takes_wildcards));
  }
  CharacterModel unowned(soldier);
  unowned.Upgraded(0, 0, 0);
  EXPECT_FALSE(unowned.IsWildcardUpgradeable());
}

TEST(CharacterModel, FollowsItsTraitsOverallAndByGroup) {
  const TraitTable table = {
      {"a1", {.group_id = "A"}}, {"a2", {.group_id = "A"}}, {"b1", {.group_id = "B"}}, {"b2", {.group_id = "B"}}};
  const auto card =
      Card(R"({"upgrades": [{}, {"traits": ["a1", "unknown", "b1"]}, {"traits": ["b2"]}, {}, {"traits": ["a2"]}]})");
  // The one achieved, the next, and the level of the next.
  const std::pair<int, const char*> cases[] = {
      {0, "-a1@2 -a1@2 -b1@2"}, {2, "a1-b2@3 a1-a2@5 b1-b2@3"}, {3, "b2-a2@5 a1-a2@5 b2-@3"}, {5, "a2-@5 a2-@5 b2-@5"}};
  // At level 2 the card has a1 and b1; the trait called unknown is not in the table and so belongs
  // to neither group. Next is b2 at level 3 overall, but a2 at level 5 within group A. Where no
  // trait follows, the level given is the model's own, as in b2-@3 and b2-@5.
  for (const auto& [level, expected] : cases) {
    const CharacterModel m(card, level, false, false);
    EXPECT_EQ(Format("{0}-{1}@{2} {3}-{4}@{5} {6}-{7}@{8}", m.AchievedTrait(), m.NextTrait(), m.NextTraitLevel(),
                     m.PrimaryAchievedTrait(table), m.PrimaryNextTrait(table), m.PrimaryNextTraitLevel(table),
                     m.SecondaryAchievedTrait(table), m.SecondaryNextTrait(table), m.SecondaryNextTraitLevel(table)),
              expected);
    EXPECT_EQ(m.FirstTrait() + m.PrimaryFirstTrait(table) + m.SecondaryFirstTrait(table), "a1a1b1");
  }

  const CharacterModel gifted(Card(R"({"startingTraits": ["b1"], "upgrades": [{"traits": ["b2"]}]})"));
  EXPECT_EQ(gifted.NextTrait() + gifted.PrimaryNextTrait(table), "b1b1") << "a starting trait counts as the next";
  EXPECT_EQ(gifted.PrimaryTraitGroupId(table) + "/" + gifted.SecondaryTraitGroupId(table), "B/");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
