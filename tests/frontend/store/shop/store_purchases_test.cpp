/*
 * Drives purchases from the first call to the last reply, with the test playing the backend. Each
 * test records what a purchase yields, checks which calls went out, and then answers, refuses or
 * loses them by hand. The order of replies matters, because a purchase sends its next call, or
 * gives its award, only after the one before has been dealt with. What one purchase leaves behind,
 * such as a call still open, holds up or alters the next one, and several tests rest on that.
 */
#include "api/records/player_events.h"
#include "support/message_of.h"

#include "store_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

constexpr char buy_call[] = "/items/v1/PACK/buy", card_call[] = "/store/v3/card-shop/purchase";
// Five GM, which the first test expects to find again in awarded_currency.
constexpr char award[] = R"({"t":"award-items","id":"e","currency":{"GM":5}})";
constexpr char shelf[] = R"({"storeItems":{"PACK":{"id":"PACK"},"CHEST":{"id":"CHEST"}}})";

class StorePurchasesTest : public StoreTest {
 protected:
  // The offer itself may cause calls. They are taken here, so that a test sees only those of its
  // own purchase.
  StorePurchasesTest() {
    Offer(shelf);
    TakeRequests();
  }

  // Searches from the newest request to the oldest and skips those that have had their reply, so a
  // call that was made twice gets its answer at the latest open one. The index is unsigned and is
  // compared before it is lowered, which ends the loop at once when nothing was sent. FAIL leaves
  // only this helper, not the test that called it.
  void Answer(const std::string& path, const std::string& body) {
    for (std::size_t i = http.sent.size(); i-- > 0;) {
      if (!http.sent[i].request.address.ends_with(path) || !http.sent[i].IsAwaited()) continue;
      http.sent[i].Answer(body);
      return Pass();
    }
    FAIL() << "Nobody has asked for " << path;
  }
};

// With return_reward the award comes as soon as the new store is there. Without it the purchase
// also asks for the profile and holds its value back until that has come.
TEST_F(StorePurchasesTest, APurchaseBringsTheNewStoreAndProfileAndThenItsAward) {
  for (const bool return_reward : {false, true}) {
    const Recording purchase(store_->PurchaseItem("PACK", return_reward));
    EXPECT_THAT(RequestsIn(1s), ElementsAre(buy_call));
    EXPECT_EQ(Last().request.body, Format(R"({"itemId":"PACK","count":1,"location":"Shop.ShopItemPreview",)"
                                          R"("returnReward":{0}})",
                                          return_reward ? "true" : "false"));
    Answer(buy_call, award);
    EXPECT_THAT(RequestsIn(1s), ElementsAre(store_call));
    Answer(store_call, shelf);
    if (!return_reward) {
      EXPECT_THAT(purchase.values, IsEmpty());
      EXPECT_THAT(RequestsIn(1s), ElementsAre(profile_call));
      Answer(profile_call, ProfileText());
    }
    ASSERT_THAT(purchase.values, SizeIs(1));
    EXPECT_EQ(purchase.values[0]->awarded_currency, (Amounts{{"GM", 5}}));
    EXPECT_TRUE(purchase.is_completed);
    // With return_reward no profile call follows, not even late. Without it the one above was
    // enough.
    EXPECT_THAT(RequestsIn(1min), IsEmpty());
  }
  // One "start" for each of the two rounds, and no "cancel" since both went through.
  EXPECT_THAT(metrics_.calls, ElementsAre("start", "start"));
}

TEST_F(StorePurchasesTest, APackIsRememberedUntilItsAwardIsShownButNotForLong) {
  Offer(R"({"storeItems":{"PACK":{"id":"PACK","assetId":"PICTURE"},
                          "HERO":{"id":"HERO","assetId":"HERO","layoutType":"Character"}}})");
  auto& pressed = *house_.Resolve<PressedPack>();
  // The recording ends with the lambda, so nobody listens to these purchases any more when the
  // pack is taken.
  const auto buy = [&](const char* item) { const Recording purchase(store_->PurchaseItem(item, true)); };
  buy("PACK");
  EXPECT_EQ(pressed.Take().value().picture, "PICTURE");
  // Taking the pack also forgets it, so a second Take finds nothing.
  EXPECT_FALSE(pressed.Take());
  buy("PACK");
  buy("HERO");
  EXPECT_FALSE(pressed.Take()) << "A pack that was refused does not bring what is bought next.";
  buy("PACK");
  // Ten seconds without a Take are enough to forget the pack.
  Pass(10s);
  EXPECT_FALSE(pressed.Take());
}

TEST_F(StorePurchasesTest, WhatHasBeenPaidForDoesNotFailWithTheRefresh) {
  const Recording purchase(store_->PurchaseItem("PACK", true));
  Answer(buy_call, award);
  TakeRequests();
  // The purchase has its award by now, and only the store call behind it is refused. The value
  // still arrives, and the store is asked for once more within a second.
  Last().Refuse("server-maintenance");
  EXPECT_THAT(purchase.values, SizeIs(1));
  EXPECT_THAT(RequestsIn(1s), ElementsAre(store_call));
}

// The count of bought items decides. It goes from none to 1 in the second case, which proves the
// payment. In the third it rises again, from 1 to 2, but the caller wanted the reward itself
// returned, and the purchase ends with an error. The cases build on each other's counts, so their
// order must stay.
TEST_F(StorePurchasesTest, AfterALostAnswerANewProfileTellsWhetherItWasPaidFor) {
  const struct {
    bool return_reward;
    const char* profile;
    bool is_paid;
  } cases[] = {
      {false, "", false}, {false, R"("itemsBought":{"PACK":1})", true}, {true, R"("itemsBought":{"PACK":2})", false}};
  for (const auto& [return_reward, profile, is_paid] : cases) {
    metrics_.calls.clear();
    const Recording lost(store_->PurchaseItem("PACK", return_reward));
    // Pressing again while the first purchase is open sends no second buy call. This one later
    // completes without a value and without an error of its own.
    const Recording second_press(store_->PurchaseItem("PACK", return_reward));
    EXPECT_THAT(TakeRequests(), ElementsAre(buy_call));
    Last().Lose();
    EXPECT_THAT(metrics_.calls, ElementsAre("start", "cancel"));
    EXPECT_THAT(RequestsIn(1s), testing::UnorderedElementsAre(store_call, card_shop_call, profile_call));
    // Neither may end before the profile has told how things stand.
    EXPECT_FALSE(lost.HasEnded() || second_press.HasEnded());

    Answer(profile_call, ProfileText(profile));
    EXPECT_EQ(lost.values.size(), is_paid ? 1 : 0) << profile;
    EXPECT_EQ(lost.error == nullptr, is_paid) << profile;
    EXPECT_TRUE(second_press.is_completed);
    EXPECT_THAT(second_press.values, IsEmpty());
    EXPECT_THAT(TakeRequests(), IsEmpty());
  }
}

TEST_F(StorePurchasesTest, AnotherItemWaitsForItsTurn) {
  const Recording pack(store_->PurchaseItem("PACK", true));
  // The first CHEST has to wait for PACK. The second is a repeated press on an item that waits
  // already, so it ends empty.
  const Recording chest(store_->PurchaseItem("CHEST", true)), again(store_->PurchaseItem("CHEST", true));
  EXPECT_THAT(RequestsIn(1s), ElementsAre(buy_call));
  Answer(buy_call, award);
  Answer(store_call, shelf);
  EXPECT_TRUE(pack.is_completed);
  // Answer does not take requests, so the store call that belongs to PACK is still in this list,
  // ahead of the buy call for CHEST.
  EXPECT_THAT(RequestsIn(1s), ElementsAre(store_call, "/items/v1/CHEST/buy"));
  Answer("/items/v1/CHEST/buy", award);
  Answer(store_call, shelf);
  EXPECT_THAT(chest.values, SizeIs(1));
  EXPECT_THAT(again.values, IsEmpty());
  EXPECT_TRUE(again.is_completed);
}

TEST_F(StorePurchasesTest, WhoTriesAgainAfterALostAnswerGetsTheItemOnce) {
  int bought = 0;
  for (const bool was_paid : {false, true}) {
    const Recording lost(store_->PurchaseItem("PACK", false));
    Last().Lose();
    // The profile call stays unanswered all this time, and the lost purchase gives up with an
    // error.
    RequestsIn(11s);
    ASSERT_TRUE(lost.error);

    const Recording again(store_->PurchaseItem("PACK", false));
    RequestsIn(50ms);
    // Adds 1 only if the lost purchase was paid for. The first round reports 0 and buys anew,
    // which makes it 1 below; the second reports 2, so the item is there already and no buy call
    // may follow.
    Answer(profile_call, ProfileText(Format(R"("itemsBought":{{"PACK":{0}}})", bought += was_paid)));
    const std::vector<std::string> calls = RequestsIn(1s);
    EXPECT_EQ(std::ranges::count(calls, buy_call), was_paid ? 0 : 1);
    if (!was_paid) {
      Answer(buy_call, award);
      Answer(store_call, shelf);
      RequestsIn(1s);
      Answer(profile_call, ProfileText(Format(R"("itemsBought":{{"PACK":{0}}})", ++bought)));
    }
    EXPECT_THAT(again.values, SizeIs(1));
    EXPECT_FALSE(again.error);
  }
  TakeRequests();
  const Recording another(store_->PurchaseItem("PACK", false));
  // Nothing is in doubt now, so the buy call goes out at once without a look at the profile.
  EXPECT_THAT(TakeRequests(), ElementsAre(buy_call)) << "By now he knows what he has.";
}

// Its dialog was closed, perhaps. The backend may have heard of it all the same.
TEST_F(StorePurchasesTest, APurchaseGoesOnWhenItsPlayerHasLeft) {
  { const Recording left(store_->PurchaseItem("PACK", true)); }
  Answer(buy_call, award);
  TakeRequests();
  const Recording next(store_->PurchaseItem("CHEST", true));
  // The purchase of PACK still waits for its store, and CHEST has to queue behind it although
  // nobody listens to PACK.
  EXPECT_THAT(TakeRequests(), IsEmpty());
  Answer(store_call, shelf);
  EXPECT_THAT(TakeRequests(), ElementsAre("/items/v1/CHEST/buy"));
}

TEST_F(StorePurchasesTest, WhatTheStoreDoesNotHaveIsNotAskedFor) {
  const Recording purchase(store_->PurchaseItem("GONE", false));
  // PurchaseItem does not throw. The error reaches whoever listens, and is thrown again here only
  // to read its type and message.
  EXPECT_EQ(MessageOf<std::invalid_argument>([&] { std::rethrow_exception(purchase.error); }),
            "No such store item GONE");
  EXPECT_THAT(RequestsIn(1min), IsEmpty());
}

TEST_F(StorePurchasesTest, ACardOfTheCardShopReportsItsOwnFailure) {
  const CardShopItem slot = {
      .character = std::make_shared<Character>(Character{.id = "ARCHER"}), .quantity = 2, .slot_index = 4};
  const auto purchases = house_.Resolve<StorePurchases>();
  // The refused round comes first, and the single report at the end shows that the second round
  // added none.
  for (const bool is_refused : {true, false}) {
    const Recording purchase(purchases->BuyFromCardShop(slot));
    EXPECT_TRUE(IsLoading());
    EXPECT_THAT(TakeRequests(), ElementsAre(card_call));
    EXPECT_EQ(Last().request.body, R"({"characterId":"ARCHER","quantity":2,"slotIndex":4})");
    if (is_refused) {
      Last().Refuse("card_shop_refresh_required");
    } else {
      Answer(card_call, "{}");
    }
    RequestsIn(1s);
    Answer(profile_call, ProfileText());
    Answer(card_shop_call, "{}");
    // A refusal is no error to the listener: the purchase completes without a value, and the
    // failure goes to the error service instead.
    EXPECT_TRUE(purchase.is_completed);
    EXPECT_EQ(purchase.values.size(), is_refused ? 0 : 1);
    EXPECT_FALSE(IsLoading());
    // Clears the calls that followed, or the next round would not find card_call alone.
    TakeRequests();
  }
  ASSERT_THAT(errors.reports, SizeIs(1));
  EXPECT_EQ(errors.reports[0].code, "card_shop_refresh_required");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
