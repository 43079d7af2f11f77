/*
 * Checks the message that appears when a currency runs short: which packs it offers, how it lays
 * them out, when it closes and where its button leads. Report puts an error with the balance and
 * the required amount into the fake handler; the view reads it, picks packs from the fake store
 * and hands them to Row, which notes their ids. The view closes by dismissing the error, so
 * IsShown asks whether one still stands. Open must come first in a test, as it fills state_ and
 * the container.
 */
#include "engine/layout/layout_groups.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/template.h"
#include "foundation/install.h"
#include "frontend/menu/install.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/navigation/main_screen_definition.h"
#include "frontend/store/install.h"
#include "frontend/store/shop/shop_views.h"
#include "support/fake_dialogs.h"
#include "support/fake_store.h"
#include "support/game_state.h"
#include "support/stage_test.h"
#include "ui/errors/error_code_mapping.h"
#include "ui/mappings/scroll_targets.h"

namespace OrvikGames::Tamsic {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Writes down what it shows.
struct Row final : ItemRowContainerViewModel {
  void SetModels(const std::vector<Observable<Shared<ShopItemModel>>>& models, StoreCategoryDisplayType) override {
    ids.clear();
    for (const auto& model : models) ids.push_back(Recording(model).values.at(0)->item_id);
  }
  void DespawnAllItems() override { ids.clear(); }

  std::vector<std::string> ids;
};

struct CurrencyServices final : IErrorHandler, FakeStore, ITabProvider {
  Observable<std::optional<ErrorDisplay>> CurrentError() const override { return current; }
  Observable<Unit> ReportException(const ErrorDisplay&) override { return {}; }
  bool DismissError(const ErrorDisplay&, std::chrono::milliseconds) override {
    current.OnNext(std::nullopt);
    return true;
  }
  void DismissAllErrors() override { current.OnNext(std::nullopt); }

  Observable<std::vector<TabDefinition>> TabDefinitions() const override { return {}; }
  Observable<int> ActiveTab() const override { return {}; }
  void ActivateTab(const MainScreenDefinition*, int, bool) override {}
  void ActivateTabAndSetContentScrollPosition(const MainScreenDefinition* definition,
                                              const ScrollTargetDefinition* target, int, std::optional<float>,
                                              bool) override {
    // Noted here and not in ActivateTab, so a plain change of tab without a scroll position leaves
    // opened empty.
    opened = Format("{0} {1}", definition->scene_name, target->offset);
  }

  bool IsShown() const { return current.Value().has_value(); }

  BehaviourSubject<std::optional<ErrorDisplay>> current{std::nullopt};
  std::string opened;
};

class NotEnoughCurrencyTest : public StageTest {
 protected:
  NotEnoughCurrencyTest() {
    install_ = [](Installation& game) {
      InstallFoundation(game);
      InstallMenu(game);  // the definition of the shop's screen names its tab
      game.ComponentsOf(InstallStore);
      game.Components<Row>();
      game.Single(FromFile<ErrorCodeMapping>("tables/errorCodes"));
    };
    // GM alone leads to a scroll target, with offset 7, which the test of the shop button expects
    // to see again.
    Write("gems.xml", "<ScrollTargetDefinition offset='7'/>");
    Write("places.xml",
          "<IdToScrollTargetMapping><idToScrollTarget id='GM' scrollTarget='gems'/></IdToScrollTargetMapping>");
    Write("content.xml", R"(
        <object>
          <NotEnoughCurrencyViewModel maxPacks="3" minDynamicWidth="300" maxDynamicWidth="900" minDynamicSpacing="10"
              maxDynamicSpacing="50" notEnoughCurrencyMapping="tables/notEnoughCurrency"
              currencyToScrollTargetMapping="places" shopScreenDefinition="tables/menuScreens/shop"
              dynamicWidthRect="itemContainer" dynamicSpacingGridLayout="itemContainer"/>
          <label name="titleLabel"/><label name="missingLabel"><LocalizeParams/></label>
          <grid name="itemContainer"><Row/></grid>
          <button name="shopButton" text="Shop"/>
        </object>)");
    Show("");
  }

  void Open(bool in_menu = true) {
    Container& container = Object("canvas").GetContainer();
    GameState& state = state_.emplace();
    // More than the 200 required in the test of closing. The view must not take this older wallet
    // for a refill.
    SetWallet(500);
    // The services have to be bound before the content is added, since its components ask the
    // container for them.
    bound_.Add(container.Bind(&state.repository));
    bound_.Add(container.Bind<IDialogService>(&dialogs_));
    bound_.Add(container.Bind<IErrorHandler>(&services_, ErrorHandlerType::Dialog));
    bound_.Add(container.Bind<IStoreService>(&services_));
    if (in_menu) bound_.Add(container.Bind<ITabProvider>(&services_));
    Object("canvas").AddCopy(*Get<Assets>().Get<Template>("content"));
    Client().Step();
  }

  void TearDown() override {
    // The views go first, then the bindings, then the state that the bindings point into. The loop
    // walks a copy, as Destroy may change the list of children.
    for (SceneObject* const child : std::vector(Object("canvas").Children())) child->Destroy();
    bound_.Clear();
    state_.reset();
    StageTest::TearDown();
  }

  void Report(int balance, int required, const char* currency = "GM") {
    services_.current.OnNext(ErrorDisplay{
        .code = "insufficient_currency",
        .params = Format(R"({"currencyType":"{0}","balance":{1},"required":{2}})", currency, balance, required)});
    Client().Step();
  }
  void SetWallet(int gems) {
    state_->repository.QueuePlayerProfile(ProfileWith(Format(R"("wallet":{"GM":{0}})", gems)));
  }

  CurrencyServices services_;
  FakeDialogs dialogs_;
  std::optional<GameState> state_;
  Subscriptions bound_;
};

TEST_F(NotEnoughCurrencyTest, ItOffersTheSmallestPacksThatAreEnoughOrElseTheLargest) {
  Open();
  const auto purse = [](const char* id, int amount, StoreCategoryId category = StoreCategoryId::Gems,
                        const char* currency = "GM") {
    StoreItemModel item;
    item.id = id;
    item.store_category = category;
    item.currency_awarded = {{currency, amount}};
    return item;
  };
  Report(1, 200);
  // With 199 gems missing, exact, twin and large are the three smallest that cover it, equal
  // amounts in the store's order. small is one short, hidden would come before large but its
  // category is left out, and huge falls to the limit of three.
  services_.Offer({purse("huge", 2000), purse("exact", 199), purse("small", 198), purse("twin", 199),
                   purse("large", 900), purse("hidden", 250, StoreCategoryId::Hidden),
                   purse("coins", 999, StoreCategoryId::Coins, "CN")});
  const struct {
    int balance, required;
    const char* currency;
    std::vector<std::string> offered;
    float width, spacing;
  } cases[] = {{1, 200, "GM", {"exact", "twin", "large"}, 900, 10},
               {0, 901, "GM", {"huge"}, 300, 50},
               {0, 9999, "GM", {"huge"}, 300, 50},
               {0, 300, "GM", {"large", "huge"}, 600, 30},
               {0, 5, "CN", {"coins"}, 300, 50},
               {0, 5, "XX", {}, 300, 50}};
  // Width and spacing run between the limits in content.xml: one pack takes 300 with a spacing of
  // 50, two take 600 with 30, three take 900 with 10. Without a pack the lowest width stays.
  for (const auto& [balance, required, currency, offered, width, spacing] : cases) {
    Report(balance, required, currency);
    EXPECT_EQ(The<Row>("itemContainer").ids, offered) << required << currency;
    EXPECT_EQ(Object("itemContainer").GetRect().size.x, width) << required << currency;
    EXPECT_EQ(The<GridLayoutGroup>("itemContainer").Spacing().x, spacing) << required << currency;
  }
  // Details that cannot be read leave no packs to offer, but the title still appears.
  services_.current.OnNext(ErrorDisplay{.code = "insufficient_currency", .params = "nonsense"});
  EXPECT_THAT(The<Row>("itemContainer").ids, IsEmpty());
  EXPECT_EQ(Client().TextOf("titleLabel"), "Not enough");
}

TEST_F(NotEnoughCurrencyTest, ItClosesOnceTheWalletHasFilledButNotForWhatTheClientKnewBefore) {
  Open();
  Report(1, 200);
  Client().Step(5);
  EXPECT_TRUE(services_.IsShown());
  // 199 is what was missing when the error came, but 200 are required, so the wallet itself has to
  // reach the full amount.
  SetWallet(199);
  Client().Step(5);
  EXPECT_TRUE(services_.IsShown());
  SetWallet(200);
  Client().Step();
  EXPECT_TRUE(services_.IsShown());
  Client().Step(2);
  EXPECT_FALSE(services_.IsShown());
}

TEST_F(NotEnoughCurrencyTest, TheShopButtonLeadsToWhereTheCurrencyIsSold) {
  Open();
  // KL has no entry in places.xml, so there is nowhere to lead to.
  Report(1, 200, "KL");
  EXPECT_FALSE(Client().IsShown("shopButton"));
  Report(1, 200);
  // A dialog that stays open could cover the shop, so the click must close it as well.
  dialogs_.ShowDialog({});
  Client().Click("shopButton");
  EXPECT_EQ(services_.opened, "MainShopControl 7");
  EXPECT_THAT(dialogs_.requests, IsEmpty());
  EXPECT_FALSE(services_.IsShown());
}

TEST_F(NotEnoughCurrencyTest, OutsideOfTheMenuThereIsNoShopToGoTo) {
  // GM does have a scroll target, so the button is hidden for lack of an ITabProvider alone.
  Open(/*in_menu=*/false);
  Report(1, 200);
  EXPECT_FALSE(Client().IsShown("shopButton"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
