/*
 * Checks which cards a FilterDefinition lets through, in what order it puts them, and when it
 * counts as active. The filter tests run one small set of cards through FilterCharacters, and the
 * sort tests build their own cards for SortCharacters; both compare plain lists of ids.
 * SortedCards, which keeps an order from one call to the next, is held against a full sort of the
 * same cards after each change.
 */
#include "frontend/cards/collection/sorted_cards.h"

#include "own_cards.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAreArray;

using Ids = std::vector<std::string>;

// AIM1 and AIM2 share a group, and filters ask for the group: "AIM" finds a card that has either
// of them.
const TraitTable traits = {{"AIM1", {.title = "Aim 1", .group_id = "AIM"}},
                           {"AIM2", {.title = "Aim 2", .group_id = "AIM"}},
                           {"HIDE", {.title = "Hide", .group_id = "HIDE"}}};

class FilterTest : public CardListTest {
 protected:
  // "The Spy" has no entry here, so that card must be found by its name as it stands, while the
  // other two are found through their texts.
  FilterTest() {
    live_texts_.texts.OnNext({{"wolf", "Grey Wolf"}, {"CHAR_SUBTITLE_wolf", "Of the Élite"}, {"monk", "Monk"}});
  }

  // The two predicates differ in rank: first can turn away a card that the event rules let in,
  // additional cannot.
  Ids Passing(const FilterDefinition& filter, const CardPredicate& additional = {}, const CardPredicate& first = {}) {
    return IdsOf(filter.FilterCharacters(cards_, traits, texts_, additional, first));
  }

  // Each card differs from the others in what the cases ask for. wolf has one upgrade, so its
  // wounds are 100 + 50 = 150, and it has HIDE through that upgrade alone. The 0 and -5 wounds of
  // the others test the low end of a range.
  const CharacterModels cards_ = {Own({.id = "wolf",
                                       .name = "wolf",
                                       .subtitle = "CHAR_SUBTITLE_wolf",
                                       .faction = "Vharn",
                                       .rarity = Rarity::Common,
                                       .starting_traits = {"AIM1"},
                                       .points = 10,
                                       .melee = 30,
                                       .wounds = 100,
                                       .allegiance = "Destroyer",
                                       .upgrades = {{.traits = {"AIM2", "HIDE"}, .increases = {{"wounds", 50}}}},
                                       .num_upgrades = 1,
                                       .keywords = {"beast", "veteran"}}),
                                  Own({.id = "monk",
                                       .name = "monk",
                                       .faction = "Aurelan",
                                       .rarity = Rarity::Epic,
                                       .points = 20,
                                       .psychic = 40,
                                       .wounds = 0,
                                       .allegiance = "Aurelan",
                                       .keywords = {"mystic"}}),
                                  Own({.id = "SPY",
                                       .name = "The Spy",
                                       .faction = "Vharn",
                                       .rarity = Rarity::Rare,
                                       .starting_traits = {"HIDE"},
                                       .points = 30,
                                       .ranged = 20,
                                       .wounds = -5,
                                       .allegiance = "Destroyer"})};
};

// All choices must hold at once, ranges include both ends, and the cards that pass keep the order
// of cards_. With a wounds maximum of 149 and no minimum, wolf is out with 150 and SPY with -5,
// since the open low end then stands at 0; monk with 0 stays. The search ignores case, even in
// accented letters, and looks at each text by itself, so "beastveteran" does not match two
// neighbouring keywords.
TEST_F(FilterTest, KeepsTheCardsThatTheChoiceAllows) {
  struct Case {
    const char* what;
    FilterDefinition filter;
    Ids passing;
  };
  const Case cases[] = {
      {"nothing", {}, {"wolf", "monk", "SPY"}},
      {"faction", {.faction = Faction::Vharn}, {"wolf", "SPY"}},
      {"allegiance", {.allegiance = Allegiance::Aurelan}, {"monk"}},
      {"both at odds", {.faction = Faction::Vharn, .allegiance = Allegiance::Aurelan}, {}},
      {"rarity", {.required_rarity = Rarity::Rare}, {"SPY"}},
      {"both ends of the cost", {.points = {10, 20}}, {"wolf", "monk"}},
      {"least wounds", {.wounds = {.min = 1}}, {"wolf"}},
      {"most wounds, at the present level", {.wounds = {.max = 149}}, {"monk"}},
      {"melee", {.melee = {30, 30}}, {"wolf"}},
      {"psychic", {.psychic = {.min = 1}}, {"monk"}},
      {"ranged", {.ranged = {.max = 19}}, {"wolf", "monk"}},
      {"first group of traits", {.required_trait = "AIM"}, {"wolf"}},
      {"second group of traits", {.required_trait = "HIDE"}, {"wolf", "SPY"}},
      {"name", {.keyword_search = "gREY w"}, {"wolf"}},
      {"finished text for a name", {.keyword_search = "the spy"}, {"SPY"}},
      {"subtitle with an accent", {.keyword_search = "ÉLITE"}, {"wolf"}},
      {"keyword", {.keyword_search = "Myst"}, {"monk"}},
      {"id as it is", {.keyword_search = "SPY"}, {"SPY"}},
      {"two texts at once", {.keyword_search = "beastveteran"}, {}},
  };
  for (const Case& test : cases) EXPECT_EQ(Passing(test.filter), test.passing) << test.what;
}

// A card needs one keyword from each inner group: wolf has "beast" and "veteran", while monk has
// "mystic" but nothing from the second group. Of the attack types it needs every known one, and
// "song" is passed over. Unlike the search, factions must match letter for letter. A card in
// include_chars passes despite the other rules, even when exclude_chars names it too, and the list
// does not shut out cards that it leaves unnamed.
TEST_F(FilterTest, KeepsTheRulesOfAnEvent) {
  struct Case {
    const char* what;
    DeckConfig rules;
    Ids passing;
  };
  const Case cases[] = {
      {"faction", {.faction = {"Aurelan", "Grukk"}}, {"monk"}},
      {"faction in its exact letters", {.faction = {"vharn"}}, {}},
      {"one keyword of each group", {.keyword = {{"beast", "mystic"}, {"veteran"}}}, {"wolf"}},
      {"every attack, and none that is unknown", {.attack_type = {"melee", "song"}}, {"wolf"}},
      {"attacks that no card has together", {.attack_type = {"ranged", "psychic"}}, {}},
      {"cost", {.min_points_cost = 11, .max_points_cost = 20}, {"monk"}},
      {"a card left out", {.exclude_chars = {"wolf"}}, {"monk", "SPY"}},
      {"a card let in against all rules", {.faction = {"Aurelan"}, .include_chars = {"SPY"}}, {"monk", "SPY"}},
      {"a card let in and left out", {.include_chars = {"SPY"}, .exclude_chars = {"SPY"}}, {"wolf", "monk", "SPY"}},
  };
  for (const Case& test : cases) {
    EXPECT_EQ(Passing({.deck_config = std::make_shared<DeckConfig>(test.rules)}), test.passing) << test.what;
  }
}

TEST_F(FilterTest, LetsInACardOfTheRulesUnlessTheCallerForbidsItFirst) {
  // The search text matches no card, so whatever passes under this filter owes it to
  // include_chars.
  const FilterDefinition filter = {
      .keyword_search = "nobody",
      .deck_config = std::make_shared<DeckConfig>(DeckConfig{.include_chars = {"SPY", "monk"}})};
  const auto no_card = [](const CharacterModel&) { return false; };
  const auto no_spy = [](const CharacterModel& card) { return card.id != "SPY"; };
  // The additional predicate refuses everything, yet both included cards pass. They come in the
  // order of cards_, not in that of include_chars.
  EXPECT_THAT(Passing(filter, no_card), ElementsAre("monk", "SPY"));
  EXPECT_THAT(Passing(filter, {}, no_spy), ElementsAre("monk"));
  EXPECT_THAT(Passing({}, no_spy), ElementsAre("wolf", "monk"));
  // Without the rules nothing overrides the search any more, and it finds nobody.
  EXPECT_THAT(Passing(filter.WithoutDeckConfig()), IsEmpty());
}

TEST_F(FilterTest, SearchesInTheLanguageThatIsSpoken) {
  EXPECT_THAT(Passing({.keyword_search = "wolf"}), ElementsAre("wolf"));
  EXPECT_THAT(Passing({.keyword_search = "beast"}), ElementsAre("wolf"));
  // Replaces the whole table, so wolf loses its text and from here on is found by its untranslated
  // name or id.
  live_texts_.texts.OnNext({{"monk", "Mönch, kein Wolf"}});
  Texts().SetLanguage("German");
  EXPECT_THAT(Passing({.keyword_search = "mÖnch"}), ElementsAre("monk"));
  EXPECT_THAT(Passing({.keyword_search = "wolf"}), ElementsAre("wolf", "monk"));
  // Keywords are searched in their translation: "beast" is found as "bestie" in German, and the
  // English word no longer matches.
  EXPECT_THAT(Passing({.keyword_search = "bestie"}), ElementsAre("wolf"));
  EXPECT_THAT(Passing({.keyword_search = "beast"}), IsEmpty());
}

// Faction, allegiance, sorting and search text do not count as a filter of the dialog, even all
// together. A trait, a rarity or one end of a range is enough by itself.
TEST(FilterDefinition, TellsWhetherTheDialogHidesCards) {
  EXPECT_FALSE((FilterDefinition{.faction = Faction::Vharn,
                                 .allegiance = Allegiance::Destroyer,
                                 .sort_order = SortOrder::Descending,
                                 .sort_type = SortType::Name,
                                 .keyword_search = "wolf"})
                   .DisplayFilterActive());
  EXPECT_TRUE((FilterDefinition{.required_trait = "AIM"}).DisplayFilterActive());
  EXPECT_TRUE((FilterDefinition{.required_rarity = Rarity::Rare}).DisplayFilterActive());
  EXPECT_TRUE((FilterDefinition{.ranged = {.max = 10}}).DisplayFilterActive());
}

class SortTest : public CardListTest {
 protected:
  // Trait order comes from the file's own table, and all other fields of the filter keep their
  // defaults, so nothing but type and order affects the result.
  Ids Sorted(SortType type, SortOrder order, const CharacterModels& cards) {
    const FilterDefinition filter = {.sort_order = order, .sort_type = type};
    return IdsOf(filter.SortCharacters(cards, traits, texts_));
  }
};

// Upgrades cost two cards each.
Character Upgradeable(const char* id, int level, int copies) {
  const CharacterUpgrade upgrade = {.card_cost = 2};
  // Nothing is spent, so all copies are free: 4 copies pay for two upgrades, 2 for one, and 1 for
  // none.
  return {.id = id, .upgrades = {upgrade, upgrade, upgrade}, .num_upgrades = level, .quantity = copies};
}

// Ascending order puts owned cards first and descending order usually reverses that, so "new" with
// cost 1 comes after "dear" with 9 and then before it. Names compare by character code, which sets
// "B" before "a". For melee, psychic and ranged, a card without the attack stays behind those that
// have it in both directions, within its group of owned or unowned cards.
TEST_F(SortTest, PutsCardsInOrderInBothDirections) {
  const auto named = [](const char* id, const char* name) { return Character{.id = id, .name = name, .quantity = 1}; };
  const auto with_trait = [](const char* id, const char* trait) {
    return Character{.id = id, .starting_traits = {trait}, .quantity = 1};
  };
  struct Case {
    SortType type;
    std::vector<Character> cards;
    Ids ascending, descending;
  };
  // By Upgrade, cards that can be upgraded lead in both directions; the direction turns their
  // levels around, but "two" with 4 copies stays ahead of "one" with 2. By Wildcards, ascending
  // order starts with the fewest missing copies: 2 - 1 = 1, then 4 - 1 = 3, then cards that lack
  // none, then those not owned.
  const Case cases[] = {
      {SortType::Cost,
       {{.id = "new", .points = 1}, {.id = "dear", .points = 9, .quantity = 1}, {.id = "cheap", .quantity = 1}},
       {"cheap", "dear", "new"},
       {"new", "dear", "cheap"}},
      {SortType::Name, {named("1", "b"), named("2", "a"), named("3", "B")}, {"3", "2", "1"}, {"1", "2", "3"}},
      {SortType::Trait,
       {with_trait("1", "HIDE"), with_trait("2", "AIM2"), with_trait("3", "AIM1")},
       {"3", "2", "1"},
       {"1", "2", "3"}},
      {SortType::Wounds,
       {{.id = "1", .wounds = 9, .quantity = 1}, {.id = "2", .wounds = 5, .quantity = 1}},
       {"2", "1"},
       {"1", "2"}},
      {SortType::Melee,
       {{.id = "none", .quantity = 1}, {.id = "9", .melee = 9, .quantity = 1}, {.id = "5", .melee = 5, .quantity = 1}},
       {"5", "9", "none"},
       {"9", "5", "none"}},
      {SortType::Psychic,
       {{.id = "none"}, {.id = "9", .psychic = 9}, {.id = "5", .psychic = 5}, {.id = "mine", .quantity = 1}},
       {"mine", "5", "9", "none"},
       {"9", "5", "none", "mine"}},
      {SortType::Ranged, {{.id = "none"}, {.id = "9", .ranged = 9}}, {"9", "none"}, {"9", "none"}},
      {SortType::Upgrade,
       {Upgradeable("not owned", 0, 0), Upgradeable("none", 0, 1), Upgradeable("one", 1, 2), Upgradeable("two", 1, 4),
        Upgradeable("new", 0, 2)},
       {"new", "two", "one", "none", "not owned"},
       {"two", "one", "new", "none", "not owned"}},
      {SortType::Wildcards,
       {Upgradeable("not owned", 0, 0),
        Upgradeable("ready", 0, 5),
        Upgradeable("one short", 0, 1),
        {.id = "three short", .upgrades = {{.card_cost = 4}}, .quantity = 1}},
       {"one short", "three short", "ready", "not owned"},
       {"not owned", "ready", "three short", "one short"}},
  };
  for (const Case& test : cases) {
    CharacterModels cards;
    for (const Character& card : test.cards) cards.push_back(Own(card));
    const auto type = static_cast<int>(test.type);
    // The message gives the type as its number, because the table has no name for a case.
    EXPECT_EQ(Sorted(test.type, SortOrder::Ascending, cards), test.ascending) << "ascending by " << type;
    EXPECT_EQ(Sorted(test.type, SortOrder::Descending, cards), test.descending) << "descending by " << type;
  }
}

// No card here has a trait, so the tie rules decide everything. Among owned cards the warlord
// leads, then the higher cost, then the faction, then the id without regard to case, which puts
// "C" after "b". Cards not owned come last and go by tier first: "early" of tier 2 precedes "late"
// of tier 5 although that one costs 9. Descending order is the exact reverse.
TEST_F(SortTest, BreaksTiesByOwnershipThenWarlordsThenCostThenFactionThenId) {
  const CharacterModels cards = {
      Own({.id = "late", .tier = 5, .points = 9}),         Own({.id = "early", .tier = 2}),
      Own({.id = "b", .faction = "Vharn", .quantity = 1}), Own({.id = "C", .faction = "Vharn", .quantity = 1}),
      Own({.id = "a", .faction = "Vharn", .quantity = 1}), Own({.id = "grukk", .faction = "Grukk", .quantity = 1}),
      Own({.id = "dear", .points = 4, .quantity = 1}),     Own({.id = "warlord", .warlord = true, .quantity = 1}),
  };
  Ids order = {"warlord", "dear", "grukk", "a", "b", "C", "early", "late"};
  EXPECT_EQ(Sorted(SortType::Trait, SortOrder::Ascending, cards), order);
  std::ranges::reverse(order);
  EXPECT_EQ(Sorted(SortType::Trait, SortOrder::Descending, cards), order);
}

TEST_F(SortTest, KeepsTheOrderThatSortingAnewWouldGive) {
  const auto data = std::make_shared<CardData>();
  data->traits = traits;
  const Shared<CharacterModel> first = Own({.id = "a", .starting_traits = {"AIM2"}, .points = 5, .quantity = 1});
  const Shared<CharacterModel> last = Own({.id = "c", .starting_traits = {"HIDE"}, .points = 7, .quantity = 1});
  for (const SortType type : {SortType::Cost, SortType::Name, SortType::Trait, SortType::Upgrade}) {
    const FilterDefinition filter = {.sort_type = type};
    // Made anew for each sort type but kept through all the changes below, so that each call
    // starts from the order of the call before.
    SortedCards kept;
    Character card = {.id = "b", .points = 6, .upgrades = {{.card_cost = 9}}, .quantity = 1};
    const auto expect_order = [&](const char* change) {
      // first and last are the same objects in each call and b is a new one, even when its values
      // are unchanged. Both sorts get the same list, so the pointers themselves can be compared.
      const CharacterModels cards = {last, Own(card), first};
      EXPECT_EQ(kept.Sort(cards, filter, data, texts_), filter.SortCharacters(cards, traits, texts_))
          << "by " << static_cast<int>(type) << " after " << change;
    };
    expect_order("nothing");
    expect_order("another object");
    // Nine copies now pay the card_cost of 9, which can move the card when sorting by Upgrade.
    card.quantity = 9;
    expect_order("more copies");
    card.starting_traits = {"AIM1"};
    expect_order("a first trait");
    // Moves b from between 5 and 7 to above both, so the sort by cost has to give it another
    // place.
    card.points = 9;
    expect_order("another cost");
    card.quantity = 0;
    expect_order("a loss");
    // Two cards vanish at once; the kept order must drop them and not hand back what it remembers.
    EXPECT_EQ(kept.Sort({last}, filter, data, texts_), CharacterModels{last});
  }
}

// By its trait "aim" is before "hide", but by their costs "hide" is before "none", and "none" before "aim".
TEST_F(SortTest, LosesNoCardToAnOrderThatContradictsItself) {
  // The three kinds form a circle, so no order is right and std::sort would have undefined
  // behaviour with such a comparison. The test therefore asks only that all 300 cards come back,
  // each id 100 times, in whatever order.
  CharacterModels cards;
  for (int i = 0; i < 100; ++i) {
    cards.push_back(Own({.id = "aim", .starting_traits = {"AIM1"}, .points = 1, .quantity = 1}));
    cards.push_back(Own({.id = "none", .points = 2, .quantity = 1}));
    cards.push_back(Own({.id = "hide", .starting_traits = {"HIDE"}, .points = 3, .quantity = 1}));
  }
  EXPECT_THAT(Sorted(SortType::Trait, SortOrder::Ascending, cards), UnorderedElementsAreArray(IdsOf(cards)));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
