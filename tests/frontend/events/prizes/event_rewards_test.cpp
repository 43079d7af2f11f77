/*
 * Rewards and prizes are turned into streams of models, and the tests record what these streams
 * send. Cards and FakeStore supply what a model looks up, such as the copies of a card or the
 * picture of a pack, while the base fixture supplies the profile and the requests. A Recording has
 * the first value as soon as it subscribes, so it can be read without waiting; it has to be kept
 * alive where later values matter. Places count from 0 in a prize and from 1 in a row.
 */
#include "frontend/events/prizes/event_rewards.h"

#include "api/records/card_data.h"
#include "frontend/events/prizes/milestone_prize_model.h"
#include "frontend/events/prizes/prize_item_model.h"
#include "frontend/events/state/event_state_fixture.h"
#include "frontend/rewards/reward_model.h"
#include "support/fake_collection.h"
#include "support/fake_store.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using enum RewardType;

struct Cards final : FakeCollection {
  Observable<CharacterModels> Items() const override { return items; }
  // The only one, with so many copies.
  void Own(const char* id, int copies) {
    // Each call replaces the whole list with a new card and a new model, even when the number of
    // copies is the same. A test can thus send a change in which nothing differs.
    const auto card =
        std::make_shared<Tamsic::Character>(Tamsic::Character{.id = id, .name = "The Owl", .rarity = Rarity::Epic});
    card->quantity = copies;
    items.OnNext({std::make_shared<CharacterModel>(card)});
  }

  // Starts with an empty collection, so that a subscriber gets a value at once, before any card is
  // owned.
  BehaviourSubject<CharacterModels> items{{}};
};

class EventRewardsTest : public EventStateTest {
 protected:
  EventRewardsTest() {
    Bind<ICollectionService>(cards_);
    Bind<IStoreService>(store_);
    // Created last, when the fakes it asks for are already bound.
    rewards_ = house_.Create<EventRewards>();
  }

  RewardModel Create(const Reward& reward, RewardLook look = {}) {
    // The recording ends with this statement, so the model is returned by value, as it stands
    // after the latest value.
    return *Recording(rewards_->CreateRewardModel(reward, look)).values.back();
  }
  // What a band makes of a place: "Current 3..10", or "none".
  std::string RowOf(const LeaderboardPrize& prize, int position) {
    const auto rows = rewards_->CreatePrizeItemModel(prize, position);
    // A band without a row gives no stream at all, rather than a stream that sends nothing.
    if (!rows) return "none";
    const Shared<PrizeItemModel> row = Recording(*rows).values.at(0);
    // The names follow the numbers of the states, so a state put in between has to be added here
    // at the same position.
    const char* const states[] = {"Unlocked", "Locked", "Current"};
    return Format("{0} {1}..{2}", states[static_cast<int>(row->state)], row->position_min, row->position_max);
  }

  Cards cards_;
  FakeStore store_;
  Shared<EventRewards> rewards_;
};

TEST_F(EventRewardsTest, EachKindHasItsTitleAndItsPicture) {
  // The owl is known but has no copies, which makes it new. The unknown card is not new, has no
  // title and keeps its id as the picture.
  cards_.Own("owl", 0);
  StoreItemModel pack;
  pack.id = "PACK";
  pack.asset_id = "PACK_ART";
  store_.Offer({pack});
  // The store gives a pack its picture: PACK is offered with PACK_ART, and the unknown pack has
  // none. A title in the reward itself goes before the common one. The kinds at the end, such as
  // the tables, get neither title nor picture.
  const struct {
    Reward reward;
    const char *title, *picture;
  } cases[] = {{{Currency, "CN", 5}, "COIN_NAME", "CN"},
               {{Currency, "GM", 5}, "PLASMA_NAME", "GM"},
               {{Character, "owl", 2}, "The Owl", "owl"},
               {{Character, "unknown", 2}, "", "unknown"},
               {{Pack, "PACK", 1}, "SHOP_CATEGORY_CARDS", "PACK_ART"},
               {{Pack, "PACK", 1, "PACK_TITLE"}, "PACK_TITLE", "PACK_ART"},
               {{Pack, "unknown", 1}, "SHOP_CATEGORY_CARDS", ""},
               {{Avatar, "A"}, "CUSTOMISATION_AVATAR", "A"},
               {{Banner, "B"}, "CUSTOMISATION_BANNER", "B"},
               {{Border, "C"}, "CUSTOMISATION_BORDER", "C"},
               {{Title, "D"}, "CUSTOMISATION_PLAYER_TITLE", "D"},
               {{CardSleeve, "E"}, "CUSTOMISATION_CARD_SLEEVE", "E"},
               {{WarlordFrame, "F"}, "CUSTOMISATION_WARLORD_FRAME", "F"},
               {{Wildcard, "G", 1}, "", "G"},
               {{Battlepass, "H"}, "", ""},
               {{CharacterTable, "I"}, "", ""},
               {{CurrencyTable, "J"}, "", ""},
               {{None, "K"}, "", ""}};
  for (const auto& [reward, title, picture] : cases) {
    const RewardModel model = Create(reward);
    EXPECT_EQ(model.reward_title, title) << NameOf(reward.type) << ' ' << reward.id;
    EXPECT_EQ(model.asset_id, picture) << NameOf(reward.type) << ' ' << reward.id;
    EXPECT_EQ(model.amount, reward.count);
    EXPECT_EQ(model.is_new_card, reward.id == "owl");
  }
}

TEST_F(EventRewardsTest, AFrameIsShownAroundWhatThePlayerHas) {
  // A border is drawn around the player's avatar, and a warlord's frame around the warlord of the
  // deck in deck_war. An avatar is no frame, so framed stays empty for it.
  Play(R"("customisation":{"avatar":"AVATAR_OWL"},"decks":{"deck_war":{"decks":[{"warlord":"lord"}]}})");
  EXPECT_EQ(Create({Border, "C"}).framed, "AVATAR_OWL");
  EXPECT_EQ(Create({WarlordFrame, "F"}).framed, "lord");
  EXPECT_EQ(Create({Avatar, "A"}).framed, "");
}

TEST_F(EventRewardsTest, AnAmountThatIsHiddenStaysSo) {
  EXPECT_TRUE(Create({Wildcard, "G", 1}, {.always_show_amount = true}).always_show_amount);
  EXPECT_FALSE(Create({None}, {.always_show_amount = true}).always_show_amount);
  // Hiding wins when both are asked for. A reward of the kind None ignores the wish to show its
  // amount.
  const RewardModel model = Create({Wildcard, "G", 1}, {.always_hide_amount = true, .always_show_amount = true});
  EXPECT_FALSE(model.always_show_amount);
  EXPECT_TRUE(model.always_hide_amount);
}

// Subscribing brings the first value, while the card is still missing, and owning it with no
// copies brings the second. The same card again sends nothing; three copies send the third. The
// values point to one model, so is_new_card has to be read between the steps: afterwards the first
// value shows the latest state too.
TEST_F(EventRewardsTest, ACardTellsAgainOnlyWhenItHasChangedItself) {
  const Recording models(rewards_->CreateRewardModel({Character, "owl", 2}));
  cards_.Own("owl", 0);
  EXPECT_TRUE(models.values.back()->is_new_card);
  cards_.Own("owl", 0);
  EXPECT_EQ(models.values.size(), 2U);
  cards_.Own("owl", 3);
  EXPECT_EQ(models.values.size(), 3U);
  EXPECT_FALSE(models.values.back()->is_new_card);
  EXPECT_EQ(models.values.back()->rarity, Rarity::Epic);
  EXPECT_EQ(models.values.front(), models.values.back()) << "It is the same model all along.";
}

// A place better than the band makes it "Unlocked", a worse one "Locked", and so does -1, which is
// no place. Both ends belong to the band: 5 and 9 are "Current" in 5 to 9. Bounds are shown one
// higher, so the open end -1 becomes 0. A band from -1 to -1 has no row.
TEST_F(EventRewardsTest, ARowTellsWhereAPlaceStandsAgainstItsBand) {
  const struct {
    int first, last, position;
    const char* row;
  } cases[] = {{5, 9, 0, "Unlocked 6..10"},   {5, 9, 7, "Current 6..10"}, {5, 9, 5, "Current 6..10"},
               {5, 9, 9, "Current 6..10"},    {5, 9, 12, "Locked 6..10"}, {5, 9, -1, "Locked 6..10"},
               {20, -1, 50, "Current 21..0"}, {0, 0, 0, "Current 1..1"},  {-1, -1, 0, "none"}};
  for (const auto& [first, last, position, row] : cases) {
    const LeaderboardPrize prize = {{.position_min = first, .position_max = last}, Currency, "CN", 1};
    EXPECT_EQ(RowOf(prize, position), row) << position;
  }
}

// The first form that is filled in wins, in the order leaderboard prize, card, pack, gems, coins.
// So gems with a pack give the pack, and gems with coins give the gems. An empty prize ends as
// coins with an amount of 0.
TEST_F(EventRewardsTest, PrizesOfTheOlderFormAreKnownToo) {
  const struct {
    Prize prize;
    const char* reward;
  } cases[] = {{{.card_id = "owl", .card_amount = 2, .pack = "PACK"}, "Character owl 2"},
               {{.gems = 5, .pack = "PACK"}, "Pack PACK 1"},
               {{.gems = 5, .coins = 100}, "Currency GM 5"},
               {{.coins = 100}, "Currency CN 100"},
               {{}, "Currency CN 0"},
               {{LeaderboardPrize{{}, Avatar, "A", 1}, "owl", 2}, "Avatar A 1"}};
  for (const auto& [prize, reward] : cases) {
    const Shared<PrizeItemModel> row = Recording(*rewards_->CreatePrizeItemModel(prize, -1)).values.at(0);
    const Shared<RewardModel> model = Recording(row->reward).values.at(0);
    // The store offers no pack in this test, so the model of a pack has no picture to be known by,
    // and the id is taken from the prize.
    const std::string id = model->reward_type == Pack ? prize.pack : model->asset_id;
    EXPECT_EQ(Format("{0} {1} {2}", NameOf(model->reward_type), id, model->amount), reward);
  }
}

TEST_F(EventRewardsTest, OnePreviewIsOpenAtATimeAndAPressClosesItAgain) {
  // Both models share this subject, and through it each learns that the other was pressed: opening
  // 1 while 0 is open closes 0.
  const BehaviourSubject<int> previews(no_preview);
  const MilestonePrize prize = {{Currency, "CN", 5}, 3};
  const auto create = [&](int index) {
    return rewards_->CreateMilestonePrizeModel(prize, {.wins_required = 2}, index, previews, "war", {});
  };
  const Recording first(create(0)), second(create(1));
  const Shared<MilestonePrizeModel> one = first.values.at(0), other = second.values.at(0);
  EXPECT_EQ(one->reward_model->amount, 5);
  const auto press = [&](const Shared<MilestonePrizeModel>& pressed) {
    pressed->on_preview_clicked();
    return Format("{0} {1}", one->show_preview, other->show_preview);
  };
  EXPECT_EQ(press(one), "True False");
  EXPECT_EQ(press(one), "False False");
  EXPECT_EQ(press(one), "True False");
  EXPECT_EQ(press(other), "False True");
}

TEST_F(EventRewardsTest, AMilestoneIsClaimedForItsStage) {
  const BehaviourSubject<int> previews(no_preview);
  const MilestonePrize prize = {{Character, "owl", 5}, 3};
  {
    // The block ends the recording before the observers are counted again. Inside it the card is
    // seen to be watched, which proves that the later checks do not hold merely because nobody
    // ever subscribed.
    const Recording models(
        rewards_->CreateMilestonePrizeModel(prize, {.prize_claimable = true}, 0, previews, "war", 1));
    // Drops what was sent before, so that the claim stands alone in the next list.
    TakeRequests();
    models.values.at(0)->on_claim_clicked();
    EXPECT_THAT(TakeRequests(), ElementsAre("/live-events/v3/war/claim-milestone"));
    EXPECT_EQ(Last().request.body, R"({"stageIndex":1})");
    EXPECT_TRUE(cards_.items.HasObservers());
  }
  EXPECT_FALSE(previews.HasObservers()) << "Nothing outlives the models.";
  EXPECT_FALSE(cards_.items.HasObservers());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
