/*
 * Compares the payloads of the store's two tracking providers with the exact JSON they should
 * report. The first gets its items from a small fake store, which sends them only when the test
 * says so, and its cards from the repository. The second needs no services and reports what
 * InitialiseTrackingData was last given.
 */
#include "api/records/card_data.h"
#include "api/records/store.h"
#include "frontend/store/i_store_service.h"
#include "frontend/store/store_item_model.h"
#include "frontend/store/store_item_preview_data_provider.h"
#include "frontend/store/store_tracking_data_provider.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

std::string PayloadOf(const ITrackingDataProvider& provider) {
  return ToText(provider.GetPayload());
}

// Only the visible items carry data. The other methods hand back default observables, which is
// enough as long as the provider under test reads nothing else from the store.
struct Store final : IStoreService {
  Observable<int> TabCTAValue() const override { return {}; }
  Observable<Unit> RefreshStoreItems() override { return {}; }
  Observable<std::vector<Shared<const StoreCategoryModel>>> StoreCategories() const override { return {}; }
  Observable<std::vector<Shared<const StoreItemModel>>> StoreVisibleItems() const override { return items; }
  Observable<Shared<ShopItemModel>> CreateShopItemModel(const Shared<const StoreItemModel>&) override { return {}; }

  // The test pushes lists in here, and StoreVisibleItems passes them on. Until the first push
  // there is no list, not even an empty one.
  Subject<std::vector<Shared<const StoreItemModel>>> items;
};

using StoreTrackingTest = GameStateTest;

TEST_F(StoreTrackingTest, ItNamesAllThatIsOnOffer) {
  Store store;
  Bind<IStoreService>(store);
  StoreTrackingDataProvider provider;
  services.Inject(provider);
  // Hence null for the shop's products, which have not been heard of yet, while the card shop
  // already reports an empty list.
  EXPECT_EQ(PayloadOf(provider), R"({"shop_products":null,"card_shop_products":[]})");

  const auto item = [](const char* id) { return std::make_shared<const StoreItemModel>(StoreItemModel{.id = id}); };
  // Sent after the injection and after the first payload, so the provider has to pick up later
  // changes.
  store.items.OnNext({item("pack"), item("gems")});
  const auto character = std::make_shared<Character>();
  character->id = "CHAR_0001";
  repository.SetCardShopItems({.shop_items = {{.character = character, .slot_index = 4}}});
  // A card's product id is put together from a prefix, the character's id and the slot, here 4.
  EXPECT_EQ(PayloadOf(provider), R"({"shop_products":["pack","gems"],"card_shop_products":["card_shop_CHAR_0001_4"]})");
}

TEST(StoreItemPreviewDataProviderTest, ItReportsOnlyItemsOfTheStoreWithTheirPriceInEachCurrency) {
  StoreItemPreviewDataProvider provider;
  EXPECT_FALSE(provider.IsTrackingEventAllowed());
  provider.InitialiseTrackingData("CHAR_0001");
  // A lone id stands for a character outside the store, and its event stays forbidden although a
  // payload exists.
  EXPECT_FALSE(provider.IsTrackingEventAllowed());
  EXPECT_EQ(PayloadOf(provider), R"({"character_id":"CHAR_0001"})");

  const struct {
    std::optional<Price> price;
    int coins, gems;
  } cases[] = {{std::nullopt, 0, 0}, {{{"CN", 70}}, 70, 0}, {{{"GM", 8}}, 0, 8}, {{{"KL", 5}}, 0, 0}};
  // CN goes to coins_cost, so 70 CN gives 70 and 0, and GM goes to plasma_cost, so 8 GM gives 0
  // and 8. KL belongs to neither, and like a missing price it leaves both at 0. The same provider
  // runs through all cases, which shows that no cost is carried over.
  for (const auto& [price, coins, gems] : cases) {
    provider.InitialiseTrackingData("pack", true, price);
    EXPECT_TRUE(provider.IsTrackingEventAllowed());
    EXPECT_EQ(PayloadOf(provider),
              Format(R"({"item_id":"pack","call_to_action":true,"coins_cost":{0},"plasma_cost":{1}})", coins, gems));
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
