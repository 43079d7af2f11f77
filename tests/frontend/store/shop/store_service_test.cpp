/*
 * Checks what the store service makes of one backend answer: lists of items, categories, tabs,
 * cells for the shop screen and previews. Most tests offer the same shelves and then change one
 * thing, such as rank, configuration, ads or time, to see which models are sent anew. Since
 * recordings keep every value they receive, the tests can tell an update that was needed from one
 * that was not. The last tests follow taps and videos on to dialogs, buy calls and the loading
 * screen.
 */
#include "api/records/backend_settings.h"

#include "store_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Two tabs. "loose" is on no shelf.
constexpr char shelves[] = R"({"storeItems":{
    "late":{"id":"late","rankUnlock":5,"assetId":"LATE"},
    "loose":{"id":"loose"},
    "pack":{"id":"pack","purchaseConfirmation":"MiniPreview","isSeen":false,"rewards":[{"type":"Pack","id":"P"}],
            "contentStripAssetOverrides":{"QUEEN":"OTHER"},
            "storeContentStripItems":[{"rewardType":"Character","assetID":"QUEEN","amount":2}],
            "awards":{"currencyRanges":{"GM":[{"min":1,"max":2},{"min":3,"max":4}],"CN":[]}}},
    "now":{"id":"now","purchaseConfirmation":"None"}},
  "categories":[{"id":"Offer","title":"Offers","packIds":["pack","late"],"tabId":"one"},
                {"id":"Cards","title":"Cards","isCardShop":true,"tabId":"two"},
                {"id":"Gems","title":"Gems","packIds":["now","gone"],"isAdPlacement":true,"tabId":"two"}],
  "tabs":[{"id":"one","title":"One"},{"id":"two","title":"Two"}],"callToActionTotal":1})";

// Keeps the order of the models, as the tests compare it too.
std::vector<std::string> IdsOf(const StoreItemModels& items) {
  std::vector<std::string> ids;
  for (const auto& item : items) ids.push_back(item->id);
  return ids;
}

class StoreServiceTest : public StoreTest {
 protected:
  // Reads the value that is there on subscribing; at(0) throws if none has come by then. An id
  // that the store lacks gives an empty pointer rather than nothing at all.
  Shared<const StoreItemModel> Item(const std::string& id) {
    return Recording(store_->GetModelOrDefault(id)).values.at(0);
  }
  // A placement that may be shown. Tests switch it off or move it elsewhere to get one that must
  // be left out.
  static AdPlacement Video(const std::string& id) {
    return {.enabled = true, .placement_id = id, .rewards = {{.type = RewardType::Currency, .id = "GM", .count = 5}}};
  }
};

TEST_F(StoreServiceTest, ItListsWhatTheAnswerLaysOut) {
  const Recording items(store_->Items()), visible(store_->StoreVisibleItems());
  const Recording categories(store_->StoreCategories());
  EXPECT_THAT(items.values, ElementsAre(IsEmpty()));
  Offer(shelves);
  EXPECT_THAT(IdsOf(items.values.back()), ElementsAre("late", "loose", "pack", "now"));
  // "loose" is missing here because no category names it, though it can still be found by its id.
  EXPECT_THAT(IdsOf(visible.values.back()), ElementsAre("late", "pack", "now"));
  ASSERT_THAT(categories.values.back(), SizeIs(3));
  // The category's own packIds set the order, not the answer's list of items, where "late" comes
  // before "pack".
  EXPECT_THAT(IdsOf(categories.values.back()[0]->visible_items), ElementsAre("pack", "late"));
  EXPECT_FALSE(Item("gone"));
  EXPECT_TRUE(Item("loose"));
}

TEST_F(StoreServiceTest, AnOfferEndsWhenItsAnswerHasSaid) {
  // Taken before the offer, as the offset of 60 seconds counts from the moment the answer arrives.
  const Instant end = time_->Now() + 60s;
  Offer(R"({"storeItems":{"pack":{"id":"pack","endTimeOffset":60}}})");
  Pass(20s);
  // New card data after 20 seconds must not start the offset again, or the end would move to 80
  // seconds after the offer.
  repository.SetCardData(std::make_shared<CardData>(*Recording(repository.CardData()).values.at(0)));
  EXPECT_EQ(Item("pack")->end_date, end);
}

TEST_F(StoreServiceTest, ACellIsMadeOnceForAllAndAgainOnlyWhenItChanges) {
  Offer(shelves);
  const auto cells = store_->CreateShopItemModel(Item("late"));
  const Recording first(cells), second(cells);
  // Both listeners hold the very same cell, not two equal ones.
  EXPECT_EQ(first.values, second.values);
  EXPECT_TRUE(first.values.at(0)->is_locked);
  // Rank 4 is still below the 5 that "late" asks for. Neither this, nor the new wallet, nor the
  // new card changes anything on the cell, so no second one may be sent.
  Play(R"("rank":4,"wallet":{"CN":1})");
  collection_.Deal({{"QUEEN", 1}});
  EXPECT_THAT(first.values, SizeIs(1));
  Play(R"("rank":5)");
  ASSERT_THAT(first.values, SizeIs(2));
  EXPECT_EQ(first.values, second.values);
  EXPECT_FALSE(first.values[1]->is_locked);
}

TEST_F(StoreServiceTest, TheScreenHasARowForEachCategoryWithSomethingToShow) {
  const Recording screens(store_->CreateShopScreenModel());
  // Title and number of cells for each row of the newest screen, such as "Gems 1".
  const auto rows = [&] {
    std::vector<std::string> texts;
    for (const auto& row : screens.values.back()->categories) {
      texts.push_back(Format("{0} {1}", row->heading_model->title, row->item_models.size()));
    }
    return texts;
  };
  EXPECT_THAT(rows(), IsEmpty());
  Offer(shelves);
  // "Cards" has no row while the card shop is switched off, and "gone" adds no cell to "Gems"
  // because the store has no such item.
  EXPECT_THAT(rows(), ElementsAre("Offers 2", "Gems 1"));
  layers.SetOverrides({R"({"cardShop":{"isEnabled":true}})"});
  // Once enabled, the card shop keeps its row even with no cards in it, at its place between the
  // others.
  EXPECT_THAT(rows(), ElementsAre("Offers 2", "Cards 0", "Gems 1"));
  repository.SetCardShopItems({.shop_items = {{}, {}}, .refresh_at_offset = 60});
  AdPlacement closed = Video("closed"), elsewhere = Video("elsewhere");
  closed.enabled = false;
  elsewhere.location = AdPlacementLocation::Objectives;
  repository.SetAdConfig({{closed, Video("video"), elsewhere}});
  // Of the three placements only "video" adds a cell, which takes "Gems" from 1 to 2. The closed
  // one and the one for another location do not count.
  EXPECT_THAT(rows(), ElementsAre("Offers 2", "Cards 2", "Gems 2"));
  EXPECT_EQ(screens.values.back()->card_shop_refresh_time->refresh_time, time_->Now() + 60s);
}

TEST_F(StoreServiceTest, TabsAndTheBadgeCountWhatIsNew) {
  Offer(shelves);
  repository.SetAdConfig({{Video("video")}});
  const Recording count(store_->TabCTAValue());
  const Recording screens(store_->CreateShopScreenModel());
  const Recording one(screens.values.back()->tabs.at(0)->show_cta), two(screens.values.back()->tabs.at(1)->show_cta);
  // The unseen "pack" lies on the first tab. The second has nothing new until a video is ready.
  EXPECT_THAT(one.values, ElementsAre(true));
  publisher.has_video.OnNext(true);
  EXPECT_THAT(two.values, ElementsAre(false, true));
  // The ready video marks its tab at once, but the badge counts it only when the profile says that
  // the shop is unlocked.
  EXPECT_THAT(count.values, ElementsAre(1));
  Play(R"("ftueStagesComplete":["ShopUnlocked"])");
  EXPECT_THAT(count.values, ElementsAre(1, 2));
}

TEST_F(StoreServiceTest, ATapBuysAtOnceOrOpensThePreviewThatTheItemAsksFor) {
  Offer(shelves);
  TakeRequests();
  // "late" names no confirmation and gets the whole preview, "pack" asks for the small one, and
  // "now" wants none, so its tap sends the buy call straight away.
  for (const char* const id : {"late", "pack", "now"}) {
    Recording(store_->CreateShopItemModel(Item(id))).values.at(0)->on_item_clicked();
  }
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("ShopItemPreview", "ShopItemPreviewMini"));
  EXPECT_THAT(TakeRequests(), ElementsAre("/items/v1/now/buy"));
  Last().Refuse("not_enough_currency");
  // A refused purchase fetches the profile again, and the player hears of the failure once.
  EXPECT_THAT(RequestsIn(1s), testing::Contains(profile_call));
  Last().Answer(ProfileText());
  EXPECT_THAT(errors.reports, SizeIs(1));
}

TEST_F(StoreServiceTest, TheStripShowsPacksFirstAndTakesOtherPictures) {
  Offer(shelves);
  const Recording cells(store_->CreateShopItemModel(Item("pack")));
  const auto& strip = cells.values.at(0)->content_strip.items;
  ASSERT_THAT(strip, SizeIs(2));
  // The pack comes from the item's rewards and stands before the listed content.
  EXPECT_EQ(strip[0].asset_id, "P");
  EXPECT_EQ(strip[1].asset_id, "OTHER");
  // The override for QUEEN changes more than the picture: a Character in the answer becomes a Pack
  // in the strip.
  EXPECT_EQ(strip[1].reward_type, RewardType::Pack);
}

TEST_F(StoreServiceTest, ThePreviewOfAPackTellsWhatThePlayerOfThisRankGets) {
  Offer(shelves);
  const Recording previews(house_.Resolve<StorePreviews>()->ModelsOf(Item("pack")));
  // The rank picks one of the two ranges and is held within them: -3 and 0 take the first, with a
  // least of 1, while 1 and 30 take the second, with a least of 3. CN has no ranges and so does
  // not appear at all.
  const std::pair<int, int> least_by_rank[] = {{-3, 1}, {0, 1}, {1, 3}, {30, 3}};
  for (const auto& [rank, least] : least_by_rank) {
    Play(Format(R"("rank":{0})", rank));
    const auto& ranges = previews.values.back()->currency_ranges;
    ASSERT_THAT(ranges, SizeIs(1));
    EXPECT_EQ(ranges.Find("GM")->min, least) << rank;
  }
  // A small preview begins with the packs inside, a whole one does not.
  EXPECT_THAT(previews.values.back()->content_strip.items, SizeIs(2));
  // The shared model is const, so a copy is changed instead.
  StoreItemModel pack = *Item("pack");
  pack.purchase_confirmation = StoreItem::PurchaseConfirmation::FullPreview;
  const Recording whole(house_.Resolve<StorePreviews>()->ModelsOf(std::make_shared<StoreItemModel>(pack)));
  EXPECT_THAT(whole.values.back()->content_strip.items, SizeIs(1));
}

TEST_F(StoreServiceTest, ACardOfTheCardShopIsSoldUntilThatChanges) {
  layers.SetOverrides({R"({"cardShop":{"isEnabled":true}})"});
  Offer(shelves);
  collection_.Deal({{"QUEEN", 3}});
  const auto queen = std::make_shared<Character>(Character{.id = "QUEEN", .rarity = Rarity::Epic});
  repository.SetCardShopItems({.shop_items = {{queen, 2, {{"CN", 9}}}}, .refresh_at_offset = 60});
  const Recording screens(store_->CreateShopScreenModel());
  // Cards are the second row, between Offers and Gems.
  const Recording cells(screens.values.back()->categories.at(1)->item_models.at(0));
  const ShopItemModel& cell = *cells.values.at(0);
  // Three is what the player owns after the deal, not the two that are for sale.
  EXPECT_EQ(cell.character->quantity, 3);
  cell.on_item_clicked();
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("ShopItemPreview"));
  // The offer runs out after 60 seconds. The old cell may still be on screen, but its tap must
  // open nothing, so the one earlier dialog request remains the only one.
  Pass(60s);
  cell.on_item_clicked();
  EXPECT_THAT(dialogs_.requests, SizeIs(1));
}

TEST_F(StoreServiceTest, AfterAVideoThePlayerWaitsForItsAwardButNotForEver) {
  repository.SetAdConfig({{Video("video")}});
  // No placement of that name is configured, so nothing is waited for.
  publisher.rewarded.OnNext({.placement_name = "elsewhere"});
  EXPECT_FALSE(IsLoading());
  publisher.rewarded.OnNext({.placement_name = "video"});
  EXPECT_TRUE(IsLoading());
  publisher.reward_fetched.OnNext(true);
  EXPECT_FALSE(IsLoading());
  // Back to false, so that the second wait starts without an award and has to end by time alone.
  publisher.reward_fetched.OnNext(false);
  publisher.rewarded.OnNext({.placement_name = "video"});
  // The wait lasts longer than 5 seconds but is over by 15.
  Pass(5s);
  EXPECT_TRUE(IsLoading());
  Pass(10s);
  EXPECT_FALSE(IsLoading());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
