/*
 * Checks when the store and the card shop are fetched again without the player asking: at the end
 * of an offer, after a failure, after sleep or absence, and on a new rank or player. The tests
 * move the fake clock and look at which calls went out, so a quiet stretch proves as much as a
 * call does.
 */
#include "store_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class StoreUpdatesTest : public StoreTest {
 protected:
  // Steps by half a second until a request is out that no test has taken, so measured pauses are
  // exact to that step. After ten minutes it gives up, and the caller's own check then fails.
  void AwaitRequest() {
    for (Duration passed = 0s; passed < 10min && http.sent.size() == taken; passed += 500ms) Pass(500ms);
  }
  // At most one of each is heard: a newer one takes its place.
  void Answer(const char* path, const std::string& body) {
    ASSERT_TRUE(Last().request.address.ends_with(path));
    Last().Answer(body);
    Pass();
  }
};

TEST_F(StoreUpdatesTest, TheFirstOfferToEndBringsANewStore) {
  // The end at 60 seconds counts, although "a" with 90 comes first. "c" never ends, and "d" with 0
  // causes no call.
  Offer(R"({"storeItems":{"a":{"id":"a","endTimeOffset":90},"b":{"id":"b","endTimeOffset":60},"c":{"id":"c"},
                          "d":{"id":"d","endTimeOffset":0}}})");
  EXPECT_THAT(RequestsIn(59s), IsEmpty());
  EXPECT_THAT(RequestsIn(3s), ElementsAre(store_call));
  Answer(store_call, R"({"storeItems":{"c":{"id":"c"}}})");
  // The new store no longer holds "a", so its end at 90 seconds must not bring another call.
  EXPECT_THAT(RequestsIn(10min), IsEmpty());
}

TEST_F(StoreUpdatesTest, TheCardShopRenewsItselfHoweverOftenThatFails) {
  repository.SetCardShopItems({.refresh_at_offset = 60});
  EXPECT_THAT(RequestsIn(59s), IsEmpty());
  std::vector<Duration> pauses;
  for (int failures = 0; failures < 10; ++failures) {
    const Instant began = time_->Now();
    AwaitRequest();
    pauses.push_back(time_->Now() - began);
    EXPECT_THAT(TakeRequests(), ElementsAre(card_shop_call));
    Last().Lose();
  }
  // The first pause only waits out the offer; the second is the first retry. Retries start quickly
  // and grow to about half a minute, but do not stop.
  EXPECT_LE(pauses[1], 3s);
  EXPECT_GE(pauses.back(), 29s);
  AwaitRequest();
  TakeRequests();
  // A success ends the retries, and the new offset of 100 seconds sets the next call.
  Answer(card_shop_call, R"({"refreshAtOffset":100})");
  EXPECT_THAT(RequestsIn(99s), IsEmpty());
  EXPECT_THAT(RequestsIn(3s), ElementsAre(card_shop_call));
}

TEST_F(StoreUpdatesTest, WhatHasEndedWhileTheDeviceSleptIsRenewedWhenItWakes) {
  Offer(R"({"storeItems":{"a":{"id":"a","endTimeOffset":3600}}})");
  repository.SetCardShopItems({.refresh_at_offset = 3600});
  EXPECT_THAT(RequestsIn(2s), IsEmpty());
  // The clock jumps without time passing in steps. A timer that only counted steps would still
  // have almost an hour to go.
  time_->SetNow(time_->Now() + 1h);
  EXPECT_THAT(RequestsIn(2s), testing::UnorderedElementsAre(store_call, card_shop_call));
}

// Its cards cannot be bought any more.
TEST_F(StoreUpdatesTest, ACardShopThatHasEndedAlreadyIsAskedForAgain) {
  repository.SetCardShopItems({.refresh_at_offset = -5});
  // There are no cards in this one, so nothing needs renewing. The next has a card and is asked
  // for again.
  EXPECT_THAT(RequestsIn(1h), IsEmpty());
  repository.SetCardShopItems({.shop_items = {{}}, .refresh_at_offset = 0});
  EXPECT_THAT(RequestsIn(2min), ElementsAre(card_shop_call));
}

TEST_F(StoreUpdatesTest, AnotherRankPlayerOrALongAbsenceBringANewStore) {
  const auto both = testing::UnorderedElementsAre(store_call, card_shop_call);
  const auto leave_for = [&](Duration span) {
    lifecycle_.SetFocused(false);
    Pass(span);
    lifecycle_.SetFocused(true);
    return TakeRequests();
  };
  Play(R"("rank":3,"wallet":{"CN":1})");
  EXPECT_THAT(TakeRequests(), IsEmpty());
  Play(R"("rank":4)");
  // A new rank changes the store only, whereas a new player or a long absence renews the card shop
  // as well.
  EXPECT_THAT(TakeRequests(), ElementsAre(store_call));
  Play(R"("rank":4)", "another");
  EXPECT_THAT(TakeRequests(), both);
  // The absence counts from 15 minutes on; a second less brings nothing.
  EXPECT_THAT(leave_for(15min - 1s), IsEmpty());
  EXPECT_THAT(leave_for(15min), both);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
