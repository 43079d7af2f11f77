/*
 * Drives the whole shop screen: its tabs, shelves and cells, how it scrolls, which items it
 * reports as seen, and how it leads to a place that someone asks for. Model() builds a known shop,
 * Open shows it and Update replaces it while the screen is up. Cells are found by their texts,
 * which are also their item ids. Reports of seen items land in seen_, and TurnTo gives the
 * distance to scroll.
 */
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "frontend/navigation/scroll_target.h"
#include "frontend/store/shop/shop_views.h"
#include "ui/lists/base_scroll_rect.h"
#include "ui/mappings/scroll_targets.h"

#include "shop_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

class ShopScreenTest : public ShopViewTest {
 protected:
  using Cells = std::vector<Observable<Shared<ShopItemModel>>>;

  // So many cells, of which these are new.
  static Shared<ShopScreenCategoryModel> Category(StoreCategoryId id, const std::string& title, const std::string& tab,
                                                  int cells, const std::vector<int>& news = {}) {
    ShopScreenCategoryModel category = {.id = id, .display_type = StoreCategoryDisplayType::Single, .tab_id = tab};
    category.heading_model = std::make_shared<StoreListHeadingModel>(StoreListHeadingModel{title});
    for (int i = 0; i < cells; ++i) {
      ShopItemModel item;
      // Id and title are the same text, such as "Offer 1", so that a cell on the stage and an
      // entry in seen_ can be matched directly.
      item.item_id = item.title = Format("{0} {1}", title, i);
      item.show_cta = std::ranges::count(news, i) > 0;
      category.item_models.push_back(Return(std::make_shared<ShopItemModel>(std::move(item))));
    }
    return std::make_shared<ShopScreenCategoryModel>(std::move(category));
  }
  static Shared<ShopSubTabModel> Tab(const std::string& id, bool is_new = false) {
    return std::make_shared<ShopSubTabModel>(ShopSubTabModel{id, "Tab " + id, Return(is_new)});
  }

  // Two tabs: offers and cards, then coins and many gems.
  Shared<ShopScreenModel> Model() {
    using enum StoreCategoryId;
    const auto model = std::make_shared<ShopScreenModel>();
    // The new items are Offer 1, Card 0, Card 29 and Gem 50. Cards 0 and 29 sit at both ends of
    // their shelf, so one comes into view at the top and the other only after scrolling down.
    model->categories = {Category(Offer, "Offer", "a", 2, {1}), Category(Cards, "Card", "a", 30, {0, 29}),
                         Category(Coins, "Coin", "b", 3), Category(Gems, "Gem", "b", 60, {50})};
    model->categories[1]->is_card_shop = true;
    model->tabs = {Tab("a", true), Tab("b", true)};
    model->card_shop_refresh_time = std::make_shared<TimerHeadingModel>(TimerHeadingModel{Get<Clock>().Now() + 1h});
    // Each report replaces the one before, so seen_ holds the latest look and not a total.
    model->on_shop_cta_visible += [this](const std::vector<std::string>& ids) { seen_ = ids; };
    return model;
  }

  // The model is published before the screen exists, so the screen finds it at the moment it
  // subscribes.
  void Open(const Shared<ShopScreenModel>& model) {
    services_.shop.OnNext(model);
    Show(R"(<include file="shop/screen" name="shop" anchor="fill" active="true"/>)");
  }
  void Update(const Shared<ShopScreenModel>& model) {
    services_.shop.OnNext(model);
    Client().Step();
  }

  // Returns how far to scroll, or nothing if the place is not found. The finder may change the tab
  // but does not scroll, and the frame drawn afterwards lets the new tab's cells appear.
  std::optional<float> TurnTo(const char* place) {
    const auto definition = Get<Assets>().Get<ScrollTargetDefinition>(Format("tables/targets/{0}", place));
    const auto way = The<IPlaceFinder>("shop").TurnTo(*definition);
    Client().Step();
    return way;
  }

  std::vector<std::string> seen_;
};

TEST_F(ShopScreenTest, ATapOnATabShowsItsShelvesInTheSameFrame) {
  Open(Model());
  EXPECT_THAT(Client().Texts(), testing::IsSupersetOf({"Tab a", "Tab b", "Offer", "Offer 0", "Card", "Card 0"}));
  EXPECT_THAT(Client().Texts(), Not(Contains("Coin 0")));
  Client().Click("Tab b");
  EXPECT_THAT(Client().Texts(), testing::IsSupersetOf({"Coin", "Coin 0", "Gem", "Gem 0"}));
  EXPECT_THAT(Client().Texts(), Not(Contains("Offer 0")));
  EXPECT_THAT(Client().Texts(), Not(Contains("Gem 59"))) << "only cells in sight exist";

  Update(Model());
  EXPECT_THAT(Client().Texts(), Contains("Coin 0")) << "a new model keeps the tab";
  const auto without_tab = Model();
  // Coins and gems go, so tab "b" is still listed but has no shelf left. The screen must then fall
  // back to the first tab instead of staying on an empty one.
  without_tab->categories.resize(2);
  Update(without_tab);
  EXPECT_THAT(Client().Texts(), Contains("Offer 0"));
}

TEST_F(ShopScreenTest, CoinsAndGemsStandTwoByTwoAndSideBySideInAWideWindow) {
  Open(Model());
  Client().Click("Tab b");
  const auto place = [this](const char* text) { return Client().PlaceOf(text); };
  // The first window is upright and the second wide. In both, coins 0 and 1 share a row and coin 2
  // lies in the row below, with y growing upwards. The two headings are level only in the wide
  // window.
  for (const Vec2 window : {Vec2{540, 960}, Vec2{960, 540}}) {
    Client().SetWindowSize(window);
    Client().StepFor(1s);
    EXPECT_EQ(place("Coin 0").y, place("Coin 1").y);
    EXPECT_GT(place("Coin 0").y, place("Coin 2").y);
    EXPECT_EQ(place("Coin").y == place("Gem").y, window.x > window.y);
  }
  // Although these are drawn larger than the window that they lie in, each is there when its turn comes.
  EXPECT_GT(TurnTo("newOffer"), 4000);
  // The distance from TurnTo can be passed to ScrollTo as it is. The window is still the wide one
  // here, and Gem 50 is the new item of this tab.
  The<BaseScrollRect>("shopWindow").ScrollTo(*TurnTo("newOffer"));
  Client().StepFor(1s);
  EXPECT_THAT(Client().Texts(), Contains("Gem 50"));
  EXPECT_THAT(Client().Texts(), Not(Contains("Gem 0")));
}

TEST_F(ShopScreenTest, AnEmptyShopIsYetToOpen) {
  // A model without categories counts as a shop that is not ready, so the loading content stays
  // until shelves arrive.
  Open(std::make_shared<ShopScreenModel>());
  EXPECT_TRUE(Client().IsShown("loadingContent"));
  Update(Model());
  EXPECT_FALSE(Client().IsShown("loadingContent"));
}

TEST_F(ShopScreenTest, AShelfOfAnUnknownKindHasOnlyItsHeading) {
  const auto model = Model();
  // The unknown kind costs this shelf its cells and logs one error, but the heading and the card
  // shop's timer do not depend on the kind.
  model->categories[1]->display_type = StoreCategoryDisplayType::Invalid;
  Open(model);
  EXPECT_THAT(Client().TakeErrors(),
              ElementsAre(testing::HasSubstr("Unhandled display type: Invalid for store category: Card!")));
  EXPECT_THAT(Client().Texts(), Contains("Card"));
  EXPECT_THAT(Client().Texts(), Not(Contains("Card 0")));
  EXPECT_TRUE(Client().IsShown("timerHeading"));
}

TEST_F(ShopScreenTest, WhatIsWhollyInViewCountsAsSeenOnceTheShopRests) {
  services_.is_at_rest.OnNext(false);
  Open(Model());
  Client().StepFor(1s);
  EXPECT_THAT(seen_, IsEmpty());
  services_.is_at_rest.OnNext(true);
  Client().StepFor(100ms);
  EXPECT_THAT(seen_, IsEmpty()) << "nobody reads that fast";
  Client().StepFor(1s);
  EXPECT_THAT(seen_, ElementsAre("Offer 1", "Card 0"));
  // The wheel goes far enough to reach the end of the tab. Only Card 29 is reported, because the
  // earlier items are no longer in view.
  Client().TurnWheel("shopWindow", -100);
  Client().StepFor(1s);
  EXPECT_THAT(seen_, ElementsAre("Card 29"));
}

TEST_F(ShopScreenTest, WhatBecomesNewUnderThePlayersEyesIsSeenToo) {
  const auto model = Model();
  // The cell's stream starts with an item that is not new, and it replaces both offers. So Offer 1
  // is gone and the first report has only Card 0.
  BehaviourSubject<Shared<ShopItemModel>> video(std::make_shared<ShopItemModel>());
  model->categories[0]->item_models = {video};
  Open(model);
  Client().StepFor(1s);
  EXPECT_THAT(seen_, ElementsAre("Card 0"));
  const auto ready = std::make_shared<ShopItemModel>();
  ready->item_id = "Video";
  ready->show_cta = true;
  video.OnNext(ready);
  // The item changes first and the news count after it, so when the count makes the screen look
  // again it finds the video already marked as new. The report names everything new in view,
  // including Card 0 a second time.
  services_.news.OnNext(1);
  Client().StepFor(1s);
  EXPECT_THAT(seen_, ElementsAre("Video", "Card 0"));
}

TEST_F(ShopScreenTest, WhoeverIsLedToATabSeesItAmongTheOthers) {
  const auto model = Model();
  // Four more tabs make six, and the place asked for lies on the last, so the row of tabs has to
  // scroll as well as the shelves.
  for (const char* const id : {"c", "d", "e", "f"}) {
    model->tabs.push_back(Tab(id));
    model->categories.push_back(Category(StoreCategoryId::Event, id, id, 1));
  }
  Open(model);
  ScrollTargetDefinition place;
  place.thing = "f 0";
  The<IPlaceFinder>("shop").TurnTo(place);
  Client().Step();
  const float tabs_end = Client().PlaceOf("Tab f").x;
  // Twice the x of the tab window serves as its right end, and the tab must lie before it.
  EXPECT_LT(tabs_end, Client().PlaceOf("subTabWindow").x * 2);
}

TEST_F(ShopScreenTest, ItTurnsToWhateverSomebodyLooksFor) {
  Open(Model());
  const auto turn_to = [&](const char* place) { return TurnTo(place); };
  // An empty optional compares less than any number, so this also proves that a place was found.
  // The gems lie on tab "b" below the coins, hence the change of tab and the distance.
  EXPECT_GT(turn_to("gems"), 400);
  EXPECT_THAT(Client().Texts(), Contains("Coin 0"));
  EXPECT_GT(turn_to("newOffer"), 4000) << "that of this tab";
  // No shelf of the model matches this target, so there is no distance to give.
  EXPECT_FALSE(turn_to("factionPacks"));
  EXPECT_LT(turn_to("offers"), 20);
  EXPECT_THAT(Client().Texts(), Contains("Offer 0"));
  // The same target now means Offer 1, since the step before turned to tab "a". A new item on the
  // open tab goes before those elsewhere.
  EXPECT_LT(turn_to("newOffer"), 200);

  ScrollTargetDefinition gem;
  gem.thing = "Gem 30";
  EXPECT_GT(The<IPlaceFinder>("shop").TurnTo(gem), 2000);
  Client().Step();
  // Coin 0 is still in sight: the tab has changed, but the scrolling is left to the caller.
  EXPECT_THAT(Client().Texts(), Contains("Coin 0"));
  // The gems run from 0 to 59, so this is the first id past the end.
  gem.thing = "Gem 60";
  EXPECT_FALSE(The<IPlaceFinder>("shop").TurnTo(gem));
}

TEST_F(ShopScreenTest, WhoeverComesBeforeItOpensIsLedOnceItDoes) {
  Open(std::make_shared<ShopScreenModel>());
  // There is nothing to find yet, but the wish is kept and carried out by the first model that has
  // shelves.
  EXPECT_FALSE(TurnTo("gems"));
  Update(Model());
  const Vec2 found = Client().PlaceOf("Gem");
  // The wish must be used up by now. If it were kept, the second update would lead to the gems
  // again and the heading would stand where it did before.
  Client().Click("Tab b");
  Update(Model());
  EXPECT_NE(Client().PlaceOf("Gem"), found) << "the top of the tab, where nobody leads now";
}

TEST_F(ShopScreenTest, WhatIsLookedAtStaysWhereverItIsWhenTheShopChanges) {
  Open(Model());
  Client().TurnWheel("shopWindow", -20);
  Client().StepFor(1s);
  const Vec2 before = Client().PlaceOf("Card 10");
  const auto without_offers = Model();
  without_offers->categories.erase(without_offers->categories.begin());
  // A whole shelf above the cards is removed, so the scroll position has to shrink by its height
  // to keep Card 10 at the same y.
  Update(without_offers);
  // Several frames pass so that a later layout pass which moved the card would be noticed too.
  Client().Step(5);
  EXPECT_EQ(Client().PlaceOf("Card 10").y, before.y);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
