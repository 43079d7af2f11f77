/*
 * Feeds a CollectionService with player profiles and filters, and checks the card lists, counts,
 * badge values and filter reports that come back. A test records one of the service's observables,
 * queues a profile with Arrive or sets a filter with Choose, and lets time go by with Pass where
 * the service waits before it answers. The dialog tests go one step further: they close a faked
 * dialog and read the request body that follows.
 */
#include "frontend/cards/collection/collection_service.h"

#include "frontend/cards/collection/card_collection_models.h"
#include "support/fake_dialogs.h"

#include "own_cards.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;
using testing::SizeIs;
using testing::UnorderedElementsAre;

class CollectionServiceTest : public CardListTest {
 protected:
  CollectionServiceTest() {
    // The base constructor has already filled texts_, so it can be handed on here, and the service
    // has all it needs before a test body runs.
    ContainerOf<GameStateRepository, IDialogService, IGameLogger, ITamsicApi, const CardTexts>(
        repository, dialogs_, client.log, client.api, texts_)
        .Inject(service_);
    const auto data = std::make_shared<CardData>();
    data->traits = {{"AIM1", {.group_id = "AIM", .group_title = "Aim"}},
                    {"AIM2", {.group_id = "AIM", .group_title = "Better aim"}},
                    {"LONE", {.title = "Of no group"}},
                    {"IDLE", {.group_id = "IDLE", .group_title = "Of no card"}}};
    repository.SetCardData(data);
  }

  // The profile holds the caller's own pointers, keyed by id, so passing warlord_ twice gives two
  // profiles with the very same object. A card left out of the list is missing from the new
  // profile.
  void Arrive(const std::vector<Shared<const Character>>& cards) {
    const auto profile = std::make_shared<PlayerProfile>();
    for (const Shared<const Character>& card : cards) profile->cards[card->id] = card;
    repository.QueuePlayerProfile(profile);
  }
  static Shared<const Character> Record(Character card) { return std::make_shared<Character>(std::move(card)); }

  // Replaces the whole filter: a field that is not named returns to its default, so Choose({})
  // clears an earlier faction.
  void Choose(FilterDefinition filter) { service_.SetFilter(std::make_shared<FilterDefinition>(std::move(filter))); }

  FakeDialogs dialogs_;
  CollectionService service_;
  // Has 100 wounds at its present level and 121 with the one upgrade, which it has not got yet.
  const Shared<const Character> warlord_ = Record({.id = "king",
                                                   .name = "King",
                                                   .faction = "Vharn",
                                                   .points = 12,
                                                   .wounds = 100,
                                                   .warlord = true,
                                                   .upgrades = {{.increases = {{"wounds", 21}}}},
                                                   .quantity = 1});
  // Has no quantity, so it is a card the player does not own, though lists and totals still
  // include it.
  const Shared<const Character> guard_ =
      Record({.id = "guard", .faction = "Vharn", .starting_traits = {"AIM1"}, .points = 5, .melee = 40});
  const Shared<const Character> mage_ = Record({.id = "mage", .faction = "Ossuan", .points = 3, .quantity = 2});
  const Shared<const Character> guest_ = Record({.id = "guest", .faction = "Ossuan", .is_event_card = true});
};

// The later changes start the wait again: 28 ms after the first profile there is still no list,
// and 16 ms after the last change there is exactly one.
TEST_F(CollectionServiceTest, MakesOneListOfABurstOfChanges) {
  const Recording models(service_.CreateCollectionScreenModel());
  Arrive({warlord_, guard_});
  Pass(14ms);
  Choose({.faction = Faction::Vharn});
  Arrive({warlord_, guard_, mage_, guest_});
  Pass(14ms);
  EXPECT_THAT(models.values, IsEmpty());
  Pass(2ms);
  ASSERT_THAT(models.values, SizeIs(1));

  // The checks after the search read this same object, so they hold only if the service updates
  // the model it has already handed out.
  const CardCollectionScreenModel& model = *models.values.front();
  EXPECT_THAT(IdsOf(model.warlords), ElementsAre("king"));
  EXPECT_THAT(IdsOf(model.bodyguards), ElementsAre("guard"));
  EXPECT_EQ(model.current_faction, Faction::Vharn);
  // Both factions are counted although the filter asks for Vharn. The event card guest_ has no
  // copies and is left out, so Ossuan has 1, not 2.
  EXPECT_THAT(model.faction_counts, UnorderedElementsAre(Pair(Faction::Vharn, 2), Pair(Faction::Ossuan, 1)));
  EXPECT_FALSE(model.filter_active);

  model.on_search_updated("KING");
  Pass(20ms);
  EXPECT_EQ(model.search_text, "KING");
  EXPECT_THAT(IdsOf(model.warlords), ElementsAre("king"));
  EXPECT_THAT(IdsOf(model.bodyguards), IsEmpty());
}

TEST_F(CollectionServiceTest, MakesNoListAnewForAProfileWithTheSameCards) {
  const Recording models(service_.CreateCollectionScreenModel());
  // Returns the running total of lists, so an unchanged number means that the last profile made
  // none.
  const auto count_after = [&](const std::vector<Shared<const Character>>& cards) {
    Arrive(cards);
    Pass(20ms);
    return models.values.size();
  };
  EXPECT_EQ(count_after({warlord_, mage_}), 1u);
  EXPECT_EQ(count_after({warlord_, mage_}), 1u);
  // The copy of mage_ has equal content but is another object, and that is enough for a new list:
  // cards are compared by identity.
  EXPECT_EQ(count_after({warlord_, Record(*mage_)}), 2u);
  EXPECT_EQ(count_after({warlord_}), 3u);
}

TEST_F(CollectionServiceTest, CountsTheCardsThatPassAndThoseOwned) {
  const Recording models(service_.CreateCardsOwnedModel());
  const auto counts = [&] {
    Pass(20ms);
    return std::pair(models.values.back()->owned_cards, models.values.back()->total_cards);
  };
  EXPECT_EQ(counts(), std::pair(0, 0));
  Arrive({warlord_, guard_, mage_, guest_});
  // king and mage are owned and guard is not, which gives 2 of 3; guest_ is not even in the total.
  EXPECT_EQ(counts(), std::pair(2, 3));
  Choose({.faction = Faction::Vharn});
  EXPECT_EQ(counts(), std::pair(1, 2));
  Choose({});
  // With one copy owned, the event card does count. The empty filter before it matters, since this
  // record has no faction that Vharn could match.
  Arrive({Record({.id = "guest", .is_event_card = true, .quantity = 1})});
  EXPECT_EQ(counts(), std::pair(1, 1));
}

TEST_F(CollectionServiceTest, TellsOfACardOnlyWhenItHasChanged) {
  const Recording mages(service_.GetCharacterModelObservable("mage"));
  const Recording badges(service_.TabCTAValue());
  Arrive({warlord_, mage_});
  Arrive({guard_, mage_});
  // Both profiles hold the same mage_ object, so the second has nothing new to tell.
  EXPECT_THAT(mages.values, SizeIs(1));
  Arrive({guard_});
  Arrive(
      {Record({.id = "mage", .is_event_card = true, .upgrades = {{.card_cost = 2}}, .num_spent = 1, .quantity = 3})});
  Arrive({Record({.id = "mage", .upgrades = {{.card_cost = 2}}, .num_spent = 2, .quantity = 3})});
  EXPECT_THAT(mages.values, SizeIs(3));
  // With 3 copies and 1 spent, 2 are left and pay the card_cost of 2, so the badge shows 1. With 2
  // spent, 1 is left and it falls back to 0.
  EXPECT_THAT(badges.values, ElementsAre(0, 1, 0));
}

TEST_F(CollectionServiceTest, RefusesNoFilterAndIgnoresThePresentOne) {
  const Recording filters(*service_.Filter());
  service_.SetFilter(nullptr);
  EXPECT_THAT(client.log.Take(), ElementsAre("Unable to set the new collection filter. Parameter is null."));
  service_.SetFilter(service_.Filter()->Value());
  // The one value is the filter present at the subscription; neither call published another.
  EXPECT_THAT(filters.values, SizeIs(1));
}

class FilterDialogTest : public CollectionServiceTest {
 protected:
  // Clears the requests made so far, so call it before the changes whose report ReportAfter is to
  // read.
  void Open(const std::string& location = "card_collection") {
    service_.ShowCardFilterOptionsScreen(service_.Filter(), location, false);
    TakeRequests();
  }
  // What was reported of the filter since the dialog opened.
  std::string ReportAfter(DialogResult result) {
    dialogs_.requests.back()->Close(result, false);
    return TakeRequests().empty() ? "none" : Last().request.body;
  }
};

TEST_F(FilterDialogTest, ReportsTheFilterThatWasApplied) {
  Arrive({warlord_, guard_, mage_, guest_});
  Open();
  EXPECT_EQ(ReportAfter(DialogResult::Abort), "none");
  Open("edit_deck");
  Choose({.required_rarity = Rarity::Epic,
          .sort_type = SortType::Psychic,
          .points = {.min = 3},
          .melee = {.min = 5, .max = 30},
          .required_trait = "AIM"});
  // An end that was not chosen is filled from the player's cards: cost_max is king's 12, although
  // the trait alone would leave just guard with 5, and wounds_max is king's 121 with its upgrade.
  // Chosen ends stay as they are, so melee_max is 30 despite guard's 40.
  EXPECT_THAT(ReportAfter(DialogResult::Ok),
              HasSubstr(R"({"location":"edit_deck","sort_by":"physic","trait_filter":"AIM","rarity_filter":"epic",)"
                        R"("cost_min":3,"cost_max":12,"wounds_min":0,"wounds_max":121,"melee_min":5,"melee_max":30,)"
                        R"("psychic_min":0,"psychic_max":0,"ranged_min":0,"ranged_max":0})"));
  Last().Refuse("failed");
  // A report that the server refuses is dropped without an error report.
  EXPECT_THAT(errors.reports, IsEmpty());

  Open();
  Choose({.sort_type = SortType::Wildcards});
  EXPECT_THAT(ReportAfter(DialogResult::Ok), HasSubstr(R"("sort_by":"","trait_filter":"none","rarity_filter":"none")"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
