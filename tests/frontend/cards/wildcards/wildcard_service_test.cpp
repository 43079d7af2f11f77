/*
 * Checks WildcardService against a fake backend: what it offers to spend on a card, how a spend
 * request and the profile fetched after it fit together, and what its list and collection screens
 * hold. Profiles come in through Arrive or as answers to requests, and the tests read the latest
 * model that a Recording has caught. A spend is not settled by its own answer but by the profile
 * that follows, so both have to be answered, in that order.
 */
#include "frontend/cards/wildcards/wildcard_service.h"

#include "foundation/helpers/stream_helpers.h"
#include "frontend/cards/collection/own_cards.h"
#include "frontend/cards/wildcards/wildcard_models.h"
#include "frontend/tutorial/i_ftue_service.h"
#include "support/fake_collection.h"
#include "support/fake_dialogs.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Keeps the stages it is told of, so a test can see how often one was completed.
struct Tutorial final : IFtueService {
  void CompleteFtueStage(const std::string& stage, bool) override { completed.push_back(stage); }

  std::vector<std::string> completed;
};

struct Collection final : FakeCollection {
  Observable<CharacterModels> Items() const override { return items; }

  BehaviourSubject<CharacterModels> items{{}};
};

class WildcardServiceTest : public CardListTest {
 protected:
  WildcardServiceTest() {
    Bind<CardTexts>(texts_);
    Bind<ICollectionService>(collection_);
    Bind<IDialogService>(dialogs_);
    Bind<IFtueService>(tutorial_);
    Bind<IWildcardApi>(client.wildcards);
    services.Inject(service_);
    errors.is_silent = true;
    // A finished card and 20 wildcards are the starting point; tests without an Arrive of their
    // own count on the 20.
    Arrive(10, 20);
  }

  // An epic card that needs ten copies for its next level.
  static std::string ProfileOf(int copies, int wildcards) {
    constexpr const char* members = R"("cards":{"king":{"id":"king","rarity":3,"faction":"Vharn","quantity":@,)"
                                    R"("numSpent":1,"upgrades":[{"cardCost":10}]}},"wildcards":{"EPIC":)";
    // The quantity is one above the copies because one is already spent: 3 copies become a
    // quantity of 4, and 4 - 1 leaves 3 of the 10 needed.
    const std::string text = members;
    const std::size_t gap = text.find('@');
    return ProfileText(text.substr(0, gap) + std::to_string(copies + 1) + text.substr(gap + 1) +
                       R"({"currentAmount":)" + std::to_string(wildcards) + R"(,"maxAmount":50}})");
  }
  void Arrive(int copies, int wildcards) {
    const auto response = FromJsonText<Shared<const PlayerProfileResponse>>(ProfileOf(copies, wildcards));
    const Instant now = MainLoop::Current().Clock().Now();
    repository.QueuePlayerProfile(
        std::make_shared<PlayerProfile>(PlayerProfile::FromRaw(ProfileType::Fetched, response, now)));
  }
  Shared<CharacterModel> King() const {
    const auto profile = PresentValue(repository.LatestPlayerProfile());
    return std::make_shared<CharacterModel>(*(*profile)->cards.Find("king"));
  }
  // After the pause in which several calls become one.
  std::vector<std::string> NextRequests() {
    Pass(60ms);
    return TakeRequests();
  }
  Observable<Shared<SpendWildcardModel>> Offers() { return service_.GetWildcardSpendModel(King(), "EPIC", false); }

  FakeDialogs dialogs_;
  Tutorial tutorial_;
  Collection collection_;
  WildcardService service_;
};

TEST_F(WildcardServiceTest, OffersWhatTheCardLacksAndThePlayerHas) {
  // The offer is the smaller of what the card lacks and what is in hand, and not below 0: with 3
  // of 10 copies, 20 wildcards give 7 and 4 give 4. A card beyond its cost, a negative count of
  // wildcards and a quantity of 0, which is what -1 copies makes, get nothing.
  const struct {
    int copies, wildcards, offered;
  } cases[] = {{3, 20, 7}, {3, 4, 4}, {9, 1, 1}, {10, 20, 0}, {12, 20, 0}, {3, 0, 0}, {3, -2, 0}, {-1, 20, 0}};
  // Subscribed once before the loop, so the cases also show that an open offer follows new
  // profiles.
  const Recording offers(Offers());
  for (const auto& [copies, wildcards, offered] : cases) {
    Arrive(copies, wildcards);
    const SpendWildcardModel& offer = *offers.values.back();
    EXPECT_EQ(offer.number_to_spend, offered) << copies << ' ' << wildcards;
    EXPECT_EQ(offer.can_spend, offered > 0) << copies << ' ' << wildcards;
    EXPECT_EQ(offer.current_card_total, copies);
    EXPECT_EQ(offer.next_upgrade_total, 10);
  }
  EXPECT_EQ(offers.values.back()->character_name, "king") << "There is no text for it.";
}

TEST_F(WildcardServiceTest, SpendsNoMoreBeforeTheProfileTellsWhatIsLeft) {
  const Recording offers(Offers());
  Arrive(3, 20);
  TakeRequests();
  const Recording spending(service_.SpendWildcards("EPIC", 7, "king"));
  EXPECT_THAT(NextRequests(), ElementsAre("/wildcards/v1/spend"));
  // A profile that turns up while the request is under way still says 20, but it must not free the
  // button, or the same wildcards could be spent twice.
  Arrive(3, 20);
  EXPECT_FALSE(offers.values.back()->can_spend);
  const Recording second_press(service_.SpendWildcards("EPIC", 7, "king"));

  Last().Answer("{}");
  // The second press has sent nothing: after the answer there is just the fetch of the profile.
  EXPECT_THAT(NextRequests(), ElementsAre("/players/v4/me/?fields="));
  EXPECT_FALSE(offers.values.back()->can_spend);
  EXPECT_FALSE(spending.HasEnded());
  // The card now lacks 5, but 4 wildcards are left, so the next offer is 4.
  Last().Answer(ProfileOf(5, 4));
  Pass();
  EXPECT_TRUE(spending.is_completed);
  EXPECT_TRUE(second_press.is_completed && second_press.values.empty());
  EXPECT_TRUE(offers.values.back()->can_spend);
  EXPECT_EQ(offers.values.back()->number_to_spend, 4);
  EXPECT_THAT(errors.reports, IsEmpty());
}

TEST_F(WildcardServiceTest, BelievesTheProfileAfterAFailure) {
  // A refused spend may still have gone through, so the profile decides. If it shows 10 copies and
  // 13 wildcards, which is 3 + 7 and 20 - 7, nothing is reported; if it still shows 3 and 20, the
  // error is.
  for (const bool was_spent : {false, true}) {
    Arrive(3, 20);
    TakeRequests();
    // Nobody waits for the result.
    service_.SpendWildcards("EPIC", 7, "king").Subscribe([] {}).Dispose();
    Pass();
    Last().Refuse("nobody_knows");
    EXPECT_THAT(NextRequests(), ElementsAre("/wildcards/v1/spend", "/players/v4/me/?fields="));
    EXPECT_THAT(errors.reports, IsEmpty());
    was_spent ? Last().Answer(ProfileOf(10, 13)) : Last().Answer(ProfileOf(3, 20));
    Pass();
    EXPECT_THAT(std::exchange(errors.reports, {}), SizeIs(was_spent ? 0 : 1));
  }
}

TEST_F(WildcardServiceTest, DoesNotSayThatThePlayerStillHasThemBeforeAProfileDoes) {
  const Recording offers(Offers());
  Arrive(3, 20);
  // The answer to the spend is lost in both rounds. If the profile then comes, the offer closes
  // and the report has another code than network_error; if the profile is lost too, the offer
  // stays open and the code is network_error.
  for (const bool is_told : {true, false}) {
    const Recording spending(service_.SpendWildcards("EPIC", 7, "king"));
    Pass();
    Last().Lose();
    Pass(50ms);
    is_told ? Last().Answer(ProfileOf(3, 20)) : Last().Lose();
    Pass(10s);
    EXPECT_TRUE(spending.error);
    EXPECT_EQ(offers.values.back()->is_open, !is_told);
    EXPECT_TRUE(offers.values.back()->can_spend);
    ASSERT_THAT(errors.reports, SizeIs(1));
    EXPECT_EQ(errors.reports[0].code == "network_error", !is_told);
    errors.reports.clear();
  }
}

TEST_F(WildcardServiceTest, ListsTheCardsThatAKindFits) {
  const auto card = [](std::string id, Rarity rarity, const char* faction, int quantity, bool is_event = false) {
    return Own({.id = std::move(id),
                .faction = faction,
                .rarity = rarity,
                .is_event_card = is_event,
                .upgrades = {{.card_cost = 5}},
                .quantity = quantity});
  };
  collection_.items.OnNext({card("full", Rarity::Epic, "Vharn", 5), card("new", Rarity::Epic, "Vharn", 0),
                            card("rare", Rarity::Rare, "Vharn", 1), card("near", Rarity::Epic, "Ossuan", 4),
                            card("far", Rarity::Epic, "Vharn", 1), card("guest", Rarity::Epic, "Vharn", 0, true),
                            card("friend", Rarity::Epic, "Grukk", 2, true)});
  const auto cards_for = [&](const char* id, const std::string& search) {
    const Recording models(service_.GetWildcardChooseCardScreenModel(id));
    Pass(20ms);
    models.values.back()->on_search_updated(search);
    Pass(20ms);
    return IdsOf(models.values.back()->cards);
  };
  // Cards under way come first, the closest leading (4, 2 and 1 of 5), then the finished one, then
  // the one not owned. "rare" has the wrong rarity, and "guest" is an event card without copies,
  // whereas "friend" has 2 and stays.
  EXPECT_THAT(cards_for("EPIC", ""), ElementsAre("near", "friend", "far", "full", "new"));
  // The faction drops "near" and "friend", and the search drops "new", which has no f.
  EXPECT_THAT(cards_for("EPIC_VHARN", "f"), ElementsAre("far", "full"));
  const Recording again(service_.GetWildcardChooseCardScreenModel("EPIC"));
  Pass(20ms);
  EXPECT_EQ(again.values.back()->search_text, "f") << "The search stays.";
  EXPECT_EQ(again.values.back()->number_to_spend, 20);
  // A search text alone does not count as a filter.
  EXPECT_FALSE(again.values.back()->filter_active);
  again.values.back()->on_sort_clicked();
  FilterDefinition filter = *collection_.offered_filter_->Value();
  filter.wounds.min = 10;
  collection_.offered_filter_->OnNext(std::make_shared<FilterDefinition>(filter));
  Pass(20ms);
  EXPECT_TRUE(again.values.back()->filter_active) << "or the player would look for the cards that it hides";
}

TEST_F(WildcardServiceTest, SaysWhenAPreciousKindIsFull) {
  // Epic and legendary kinds count, and a count above the maximum is full too; a full rare kind
  // raises no sign.
  const struct {
    const char* wildcards;
    bool is_full;
  } cases[] = {{R"("EPIC":{"currentAmount":5,"maxAmount":5})", true},
               {R"("EPIC":{"currentAmount":4,"maxAmount":5})", false},
               {R"("RARE":{"currentAmount":5,"maxAmount":5})", false},
               {R"("LEGENDARY_VHARN":{"currentAmount":6,"maxAmount":5})", true},
               {"", false}};
  const Recording signs(service_.GetWildcardCollectionCTAObservable());
  for (const auto& [wildcards, is_full] : cases) {
    repository.QueuePlayerProfile(ProfileWith(R"("wildcards":{)" + std::string(wildcards) + "}"));
    EXPECT_EQ(signs.values.back(), is_full) << wildcards;
  }
}

TEST_F(WildcardServiceTest, TheFirstLookAtTheCollectionCountsForTheTutorial) {
  const Recording models(service_.GetWildcardCollectionScreenModel());
  EXPECT_THAT(tutorial_.completed, ElementsAre("WildcardInventoryOpened"));
  // The override says that the collection has been opened before, so the next call must not add a
  // second stage.
  layers.SetOverrides({R"({"frontend":{"openedWildcardCollection":true}})"});
  service_.GetWildcardCollectionScreenModel();
  EXPECT_THAT(tutorial_.completed, SizeIs(1));
  const WildcardCollectionScreenModel& model = *models.values.back();
  EXPECT_THAT(model.faction_wildcard_sets, SizeIs(9));
  const WildcardListItemModel& epic = *model.true_wildcard_set->wildcard_list_items.at(2);
  EXPECT_EQ(epic.wildcard_id, "EPIC");
  EXPECT_EQ(epic.current_amount, 20);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
