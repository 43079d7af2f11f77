/*
 * Buys, opens and redeems through the store calls of real clients and checks what the players get,
 * what they are refused and when an offer or a video is to be had again. What is given shows up as
 * pending award events, which TakeAward also clears, or as currency in the profile. Waits are
 * tested by moving time_, since offsets in the answers count in seconds from now. The shortcuts
 * for developers go straight to the backend, and their effects are then looked at through the same
 * calls.
 */
#include "server/world/store.h"

#include "engine/localisation/text_tables.h"
#include "engine/reactive/combining.h"
#include "foundation/types/constants.h"
#include "server/world/cards.h"

#include "server_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class StoreTest : public ServerFixture {
 protected:
  Shared<const StoreItemsResponse> StoreOf(ITamsicApi& api) { return Await(api.Store().GetItems("googleplay")); }
  StoreItem ItemOf(ITamsicApi& api, std::string_view id) { return *StoreOf(api)->store_items.Find(id); }
  AdPlacement PlacementOf(ITamsicApi& api, std::string_view id) {
    const AdConfigResponse config = Await(api.GetAdConfig());
    return *std::ranges::find(config.placements, id, &AdPlacement::placement_id);
  }
  // As an ad network does. Returns the status of the answer.
  int TellOfVideo(std::string_view player, std::string_view placement, std::string_view showing) try {
    const std::string address =
        Format("{0}/data/v1/videos/{1}/{2}/{3}/watched", server_->Address(), player, placement, showing);
    // Send throws on a refusal such as 404, so the handler below turns both outcomes into one
    // status.
    return Await(http_.Send({.method = "POST", .address = address}))->response_code;
  } catch (const HttpError& error) {
    return error.response.response_code;
  }
};

TEST_F(StoreTest, AnOfferCountsDownWithinMinutesGoesAndComesBack) {
  ITamsicApi& api = As("past");
  const auto is_listed = [&] {
    const std::vector<std::string> offers = StoreOf(api)->categories[0].pack_ids;
    return std::ranges::count(offers, "OFFER_CRATE") > 0;
  };
  // Traced from the start of the test: at 3 minutes 5 are left, at 8 the offer is gone from the
  // list and can no longer be bought, at 10 it is back.
  time_->Advance(3min);
  EXPECT_EQ(ItemOf(api, "OFFER_CRATE").end_time_offset, 5 * 60);
  EXPECT_TRUE(is_listed());
  time_->Advance(5min);
  EXPECT_FALSE(is_listed());
  EXPECT_EQ(ErrorOf(api.Items().Buy({"OFFER_CRATE", 1})), "item_not_available");
  time_->Advance(2min);
  EXPECT_TRUE(is_listed());
}

TEST_F(StoreTest, WhatIsNewToAPlayerIsMarkedUntilItIsKnown) {
  EXPECT_TRUE(ItemOf(As("past"), "OFFER_CRATE").store_content_strip_items.at(0).is_new_card);

  ITamsicApi& api = As("new");
  const auto is_new = [&] { return ItemOf(api, "OFFER_VANGUARD").store_content_strip_items.back().is_new_card; };
  EXPECT_TRUE(is_new() && ItemOf(api, "OFFER_VANGUARD").is_focused);
  // Seeing the offer has to end its focus. The mark of a new card is checked again only after
  // FEAST, whose awards must therefore make the last card of the strip known.
  Await(api.Store().MarkItemsAsSeen({"OFFER_VANGUARD"}));
  EXPECT_FALSE(ItemOf(api, "OFFER_VANGUARD").is_focused) << "it would lead the player to the shop at every start";

  Await(api.Items().Redeem({"FEAST"}));
  EXPECT_FALSE(is_new());
  const AwardItemsEvent feast = TakeAward(api);
  EXPECT_GT(feast.awarded_items.size(), 2u);
  EXPECT_TRUE(feast.awarded_currency.size() == 2 && feast.awarded_wildcards.size() == 1 &&
              feast.awarded_customisations.size() == 2);
}

TEST_F(StoreTest, TheTextsAreInThePlayersLanguage) {
  ApiClient& client = ClientOf("past");
  // Set in the client alone, so the language has to travel with its calls: both texts below come
  // from the server's answers.
  client.services.Resolve<TextTables>()->SetLanguage("German");
  EXPECT_EQ(ItemOf(client.api, "PACK_VHARN").display_name, "Vharn-Packung");
  EXPECT_EQ(PlacementOf(client.api, "AD_PACK").title, "Mehr Nachschub");
}

TEST_F(StoreTest, AVideoPaysOnceAndThenItsPlacementWaits) {
  ITamsicApi& api = As("past");
  const int gems = ProfileOf(api).GetCurrency(CurrencyIds::gems);
  EXPECT_EQ(TellOfVideo("past", "AD_GEMS", "first"), 200);
  EXPECT_EQ(TellOfVideo("past", "AD_GEMS", "first"), 200) << "the network asks again if it has missed the answer";
  // The first video pays 5 gems and starts the wait, so a different one is refused until that is
  // over.
  EXPECT_EQ(TellOfVideo("past", "AD_GEMS", "second"), 400);
  EXPECT_EQ(TellOfVideo("past", "AD_NOTHING", "third"), 404);
  EXPECT_EQ(TellOfVideo("nobody", "AD_GEMS", "fourth"), 404);
  EXPECT_EQ(ProfileOf(api).GetCurrency(CurrencyIds::gems), gems + 5);
  EXPECT_EQ(TakeAward(api).reason, AwardReasons::rewarded_video);

  const int wait = PlacementOf(api, "AD_GEMS").next_available_offset;
  EXPECT_GT(wait, 0);
  EXPECT_EQ(PlacementOf(api, "AD_PACK").next_available_offset, 0);
  time_->Advance(std::chrono::seconds(wait));
  EXPECT_EQ(PlacementOf(api, "AD_GEMS").next_available_offset, 0);
  // The id of a paid video has to be remembered beyond the wait, whereas "second", which was
  // refused, has not been used up and pays now.
  EXPECT_EQ(TellOfVideo("past", "AD_GEMS", "first"), 200);
  EXPECT_EQ(ProfileOf(api).GetCurrency(CurrencyIds::gems), gems + 5) << "it was paid for long ago";
  EXPECT_EQ(TellOfVideo("past", "AD_GEMS", "second"), 200);
  EXPECT_EQ(ProfileOf(api).GetCurrency(CurrencyIds::gems), gems + 10);
}

TEST_F(StoreTest, ADedicatedClanFindsOneMoreOfItsFactionWhereItCanBe) {
  const auto dedicated = [this](ITamsicApi& api, const std::string& pack) {
    Await(api.Items().Buy({pack, 1}));
    const AwardItemsEvent award = TakeAward(api);
    int count = 0;
    for (const AwardEventInventoryItem& item : award.awarded_items) {
      count += item.dedication_quantity;
      // The cards from the dedication are counted within the quantity and not on top of it.
      EXPECT_TRUE(item.dedication_quantity <= item.quantity);
      EXPECT_TRUE(item.dedication_quantity == 0 || World::Card(item.id).faction == "Aurelan");
    }
    return std::pair(count, award.dedication);
  };
  EXPECT_EQ(dedicated(As("past"), "PACK_SIEGE"), std::pair(1, std::string("DEDICATION_AURELAN")));
  EXPECT_EQ(dedicated(As("past"), "PACK_VHARN"), std::pair(0, std::string()));
  EXPECT_EQ(dedicated(As("solo"), "PACK_TIMED_FREE"), std::pair(0, std::string()));
}

TEST_F(StoreTest, NothingIsGivenTwice) {
  ITamsicApi& api = As("past");
  const auto twice = [&](const AnyObservable& call, const char* refusal) {
    // Each ErrorOf has to send the call anew; if the call kept its first result, the refusal would
    // never come.
    EXPECT_EQ(ErrorOf(WhenAll({call})), "none");
    const int gems = ProfileOf(api).GetCurrency(CurrencyIds::gems);
    EXPECT_EQ(ErrorOf(WhenAll({call})), refusal);
    EXPECT_EQ(ProfileOf(api).GetCurrency(CurrencyIds::gems), gems);
  };
  twice(api.Gacha().OpenUserCardPack({"0", true}), "pack_not_found");
  // No refusal here: skipping a wait that is already skipped succeeds, and the count of gems shows
  // that it costs nothing.
  twice(api.Gacha().SkipUnlockTimer({"1"}), "none");
  twice(api.Gacha().UnlockCardPack({"2"}), "pack_already_unlocking");
  twice(api.Items().Buy({"OFFER_MUSTER", 1}), "item_not_available");
  twice(api.Items().Buy({"PACK_TIMED_FREE", 1}), "item_not_available");
}

TEST_F(StoreTest, DevelopersNeedNotWait) {
  ITamsicApi& api = As("past");
  Await(api.Items().Buy({"PACK_TIMED_FREE", 1}));
  server_->GetBackend().Take(Shortcut::GivePacks);
  EXPECT_EQ(ProfileOf(api).gacha_slots[3]->pack_id, World::supply_pack);
  // Without this the second purchase of the free pack would be refused with item_not_available, as
  // in the test above.
  server_->GetBackend().Take(Shortcut::EndWaits);
  Await(api.Gacha().OpenUserCardPack({"1", true}));
  Await(api.Items().Buy({"PACK_TIMED_FREE", 1}));
}

TEST_F(StoreTest, DevelopersSeeEveryAwardAndHowOffersEnd) {
  ITamsicApi& api = As("past");
  TakeEvents(api);
  // Two turns have to leave six awards in all, so taking the shortcut again must add to what is
  // pending.
  for (int i = 0; i < 2; ++i) server_->GetBackend().Take(Shortcut::GiveAwards);
  EXPECT_EQ(TakeEvents(api).size(), 6u);
  server_->GetBackend().Take(Shortcut::GiveFeast);
  EXPECT_EQ(TakeAward(api).dedication, "DEDICATION_AURELAN");

  const auto offer_and_card = [&] {
    return std::pair(StoreOf(api)->store_items.Find("OFFER_QUEEN")->end_time_offset,
                     Await(api.Store().GetCardShopItems()).shop_items.at(0).character->id);
  };
  const auto [end, card] = offer_and_card();
  for (int i = 0; i < 2; ++i) {
    server_->GetBackend().Take(Shortcut::EndOffers);
    EXPECT_EQ(Await(api.Store().GetCardShopItems()).refresh_at_offset, 60);
    EXPECT_EQ(offer_and_card().first, 60);
    time_->Advance(1min);
    EXPECT_EQ(ErrorOf(api.Items().Buy({"OFFER_QUEEN", 1})), "item_not_available");
    EXPECT_NE(offer_and_card().second, card);
  }
  time_->Advance(1min);
  // Two minutes passed in the loop and one just now, 180 seconds together. An end that was 3600
  // seconds away is now 3420 away, so the shortcuts have left the usual times as they were.
  EXPECT_EQ(offer_and_card().first, *end - 180);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
