/*
 * Checks what a shop cell, its price label and a row of cells show for a given item. A test
 * changes a fresh model, gives it to the cell and steps the client, then reads texts, sprites and
 * active parts from the scene. StateOf sums up a cell as the names of its active parts followed by
 * on or off, which lets one table cover many states. Later tests look at what changes without a
 * new model, through the clock or a stream that delivers late.
 */
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/scene_names.h"
#include "frontend/store/shop/price_label.h"
#include "frontend/store/shop/shop_views.h"

#include "shop_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::IsEmpty;

using Change = std::function<void(ShopItemModel& item)>;

class ShopCellTest : public ShopViewTest {
 protected:
  void ShowItem(const Change& change) {
    // A new model each time, so nothing set for an earlier case is left over.
    const auto item = std::make_shared<ShopItemModel>();
    change(*item);
    The<IViewModel<ShopItemModel>>("cell").SetModel(item);
    Client().Step();
  }
  // The parts that tell of the item's state, and whether it can be pressed.
  std::string StateOf(const Change& change) {
    ShowItem(change);
    std::string state;
    // The names come out in this order, so the expected strings must follow it.
    for (const char* const part : {"badgeLayout", "additionalTextLayout", "ctaNotification", "showPromotionButton",
                                   "lockedPanel", "countDownPanel", "itemNumberPanel", "storeContentStrip"}) {
      if (Object("cell").Find(part)->IsActive()) state.append(part).append(" ");
    }
    return state + (Client().IsUsable("cell") ? "on" : "off");
  }

  Instant Now() { return Get<Clock>().Now(); }
};

TEST_F(ShopCellTest, ThePriceIsAnAmountOfACurrencyOrAWord) {
  Show(R"(<label name="price" markup="true"/>)");
  // An amount above zero wins over the key, even over WATCH_NOW. With zero or no price the key's
  // word is shown, and without a key the item is free.
  const struct {
    const char* key;
    std::optional<Price> price;
    const char* text;
  } cases[] = {{"", Price{"GM", 1250}, "1,250 [currencyIcon_GM]"},
               {"WATCH_NOW", Price{"CN", 5}, "5 [currencyIcon_CN]"},
               {"WATCH_NOW", Price{"", 0}, "Watch"},
               {"WATCH_NOW", {}, "Watch"},
               {"", Price{"CN", 0}, "Free"},
               {"", {}, "Free"}};
  Object("price").AddComponent<LocalisedText>();
  for (const auto& [key, price, text] : cases) {
    StorePriceHelper::SetLabel(The<LocalisedText>("price"), key, price);
    EXPECT_EQ(Client().TextOf("price"), text);
  }
}

TEST_F(ShopCellTest, ACellTellsItsStateAndCanBePressedOnlyWhenThatMakesSense) {
  Show(R"(<include file="shop/largeItem" name="cell"/>)");
  // Taken once for the whole table; the dates lie an hour away, so the steps in between do not
  // turn a case.
  const Instant now = Now();
  const Change be_loud = [](ShopItemModel& item) {
    item.badge_text = "Best";
    item.additional_text = "More";
    item.show_promotion_button = item.show_cta = true;
  };
  // be_loud turns on four parts, and the lock hides them all. A countdown runs to the start, with
  // the cell off, or else to the end, and an end already past shows none. One awarded currency has
  // an amount to show, two have not, and a strip takes the place of the number.
  const std::pair<Change, const char*> cases[] = {
      {[](auto&) {}, "on"},
      {be_loud, "badgeLayout additionalTextLayout ctaNotification showPromotionButton on"},
      {[&](auto& item) { be_loud(item), item.is_locked = true; }, "lockedPanel off"},
      {[&](auto& item) { item.end_date = now + 1h; }, "countDownPanel on"},
      {[&](auto& item) { item.end_date = now - 1h; }, "on"},
      {[&](auto& item) { item.start_date = now + 1h; }, "countDownPanel off"},
      {[&](auto& item) { item.start_date = now - 1h, item.end_date = now + 1h; }, "countDownPanel on"},
      {[](auto& item) { item.is_disabled = true; }, "off"},
      {[](auto& item) { item.sold_out = true; }, "off"},
      {[](auto& item) { item.maxed_out = true; }, "off"},
      {[](auto& item) { item.num_items_awarded = 3; }, "itemNumberPanel on"},
      {[](auto& item) {
         item.currency_awarded = {{"GM", 5}};
       },
       "itemNumberPanel on"},
      {[](auto& item) {
         item.currency_awarded = {{"GM", 5}, {"CN", 5}};
       },
       "on"},
      {[](auto& item) { item.num_items_awarded = 3, item.content_strip.items.resize(2); }, "storeContentStrip on"},
  };
  for (const auto& [change, state] : cases) EXPECT_EQ(StateOf(change), state) << &change - &cases[0].first;
}

TEST_F(ShopCellTest, ItSaysHowMuchItGivesAndWhatThatCosts) {
  Show(R"(<include file="shop/smallItem" name="cell"/>)");
  ShowItem([](ShopItemModel& item) {
    item.title = "Pouch";
    item.award_bonus_count = 200;
    item.currency_awarded = {{"CN", 2200}};
    item.price = Price{"GM", 100};
  });
  EXPECT_EQ(Client().TextOf("titleText"), "Pouch");
  // The 2,200 coins include the bonus of 200, so the cell names the 2,000 without it.
  EXPECT_EQ(Client().TextOf("amountText"), "x2,000");
  EXPECT_EQ(Client().SpriteOf("typeImage"), "art/icons/coin");
  EXPECT_EQ(Client().TextOf("priceText"), "100 [currencyIcon_GM]");
  // Sold out goes before MAX when both are set.
  ShowItem([](ShopItemModel& item) { item.sold_out = item.maxed_out = true; });
  EXPECT_EQ(Client().TextOf("priceText"), "Sold out");
  ShowItem([](ShopItemModel& item) { item.maxed_out = true; });
  EXPECT_EQ(Client().TextOf("priceText"), "MAX");
}

TEST_F(ShopCellTest, WithoutRoomForAStripItTellsTheFirstOfSeveralThings) {
  Show(R"(<include file="shop/smallItem" name="cell"/>)");
  // A null icon marks a reward for which the number panel must stay hidden. The empty second entry
  // is there to make it several things; the 5 in the text comes from the first entry and not from
  // num_items_awarded, which is 1.
  const std::tuple<RewardType, const char*, const char*> cases[] = {
      {RewardType::Currency, "GM", "art/icons/gem"},
      {RewardType::Character, "QUEEN", "art/unlocks/cards"},
      {RewardType::Pack, "CHEST", nullptr}};
  for (const auto& [type, id, icon] : cases) {
    ShowItem([&](ShopItemModel& item) {
      item.num_items_awarded = 1;
      item.content_strip.items = {{.reward_type = type, .asset_id = id, .amount = 5}, {}};
    });
    EXPECT_EQ(Client().IsShown("itemNumberPanel"), icon != nullptr) << id;
    if (!icon) continue;
    EXPECT_EQ(Client().TextOf("amountText"), "x5");
    EXPECT_EQ(Client().SpriteOf("typeImage"), icon);
  }
}

TEST_F(ShopCellTest, ItOpensByItselfWhenItsTimeHasCome) {
  Show(R"(<include file="shop/largeItem" name="cell"/>)");
  EXPECT_EQ(StateOf([&](ShopItemModel& item) { item.start_date = Now() + 10s; }), "countDownPanel off");
  // No model is set again, so the cell has to follow the clock by itself. The step inside ShowItem
  // has already used a little of the 10 s.
  Client().StepFor(10s);
  EXPECT_TRUE(Client().IsUsable("cell"));
  EXPECT_FALSE(Client().IsShown("countDownPanel"));
}

TEST_F(ShopCellTest, APressCountsOnlyWhereThePlayerSeesWhatHePresses) {
  Show(R"(<include file="shop/smallItem" name="cell"/>)");
  int presses = 0;
  const auto press = [&](bool is_locked, const char* dialog) {
    ShowItem([&](ShopItemModel& item) {
      item.is_locked = is_locked;
      item.on_item_clicked += [&] { ++presses; };
    });
    dialogs_.visible.OnNext(dialog);
    // An empty name stands for no dialog at all.
    dialogs_.is_visible.OnNext(*dialog != 0);
    Client().Click("cell");
    return std::exchange(presses, 0);
  };
  EXPECT_EQ(press(false, ""), 1);
  // The message about missing currency does not block the cells, while another dialog does, even
  // though the click still reaches the client.
  EXPECT_EQ(press(false, ContentSceneNames::not_enough_currency), 1);
  EXPECT_EQ(press(false, "ShopItemPreview"), 0) << "the second tap of two";
  EXPECT_EQ(press(true, ""), 0);
}

TEST_F(ShopCellTest, ARowShowsNoCellUntilItKnowsWhatIsInIt) {
  Show(R"(<object name="row" size="1000 0"><GridLayoutGroupOptimised cellSize="320 440"/><ShopItemRow/></object>)");
  auto& row = The<ItemRowContainerViewModel>("row");
  const auto named = [](const char* title) {
    const auto item = std::make_shared<ShopItemModel>();
    item->title = title;
    return item;
  };
  row.SetModels({Return(named("First")), Return(named("Second"))}, StoreCategoryDisplayType::Single);
  Client().Step();
  EXPECT_THAT(Client().Texts(), testing::IsSupersetOf({"First", "Second"}));

  Subject<Shared<ShopItemModel>> late;
  row.SetModels({late}, StoreCategoryDisplayType::Single);
  Client().Step();
  // Setting new models takes the two old cells away, and the new one stays out of sight until late
  // gives its item, so no blank cell is seen.
  EXPECT_THAT(Client().Texts(), IsEmpty());
  late.OnNext(named("Third"));
  Client().Step();
  EXPECT_THAT(Client().Texts(), testing::Contains("Third"));
  row.DespawnAllItems();
  Client().Step(2);
  EXPECT_THAT(Client().Texts(), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
