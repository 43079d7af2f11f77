/*
 * Compares the payloads of two tracking providers with the exact JSON they should report. One
 * draws on the store and the card shop and reads them afresh at each call, the other reports what
 * InitialiseTrackingData was last given.
 */
#include "api/records/card_data.h"
#include "api/records/store.h"
#include "frontend/store/shop/store_item_preview_data_provider.h"
#include "frontend/store/shop/store_tracking_data_provider.h"
#include "support/fake_store.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

std::string PayloadOf(const ITrackingDataProvider& provider) {
  return ToText(provider.GetPayload());
}

using StoreTrackingTest = GameStateTest;

TEST_F(StoreTrackingTest, ItNamesAllThatIsOnOffer) {
  FakeStore store;
  Bind<IStoreService>(store);
  StoreTrackingDataProvider provider;
  services.Inject(provider);
  // Before anything is offered both lists are present but empty.
  EXPECT_EQ(PayloadOf(provider), R"({"shop_products":[],"card_shop_products":[]})");

  StoreItemModel pack, gems;
  pack.id = "pack";
  gems.id = "gems";
  store.Offer({pack, gems});
  const auto character = std::make_shared<Character>();
  character->id = "CHAR_0001";
  repository.SetCardShopItems({.shop_items = {{.character = character, .slot_index = 4}}});
  // A card has no product id of its own. It is built from a prefix, the character's id and the
  // slot, here 4.
  EXPECT_EQ(PayloadOf(provider), R"({"shop_products":["pack","gems"],"card_shop_products":["card_shop_CHAR_0001_4"]})");
}

TEST(StoreItemPreviewDataProviderTest, ItReportsOnlyItemsOfTheStoreWithTheirPriceInEachCurrency) {
  StoreItemPreviewDataProvider provider;
  EXPECT_FALSE(provider.IsTrackingEventAllowed());
  provider.InitialiseTrackingData("CHAR_0001");
  // An id alone describes a character outside the store, and no event may be sent for it.
  EXPECT_FALSE(provider.IsTrackingEventAllowed());
  EXPECT_EQ(PayloadOf(provider), R"({"character_id":"CHAR_0001"})");

  const struct {
    std::optional<Price> price;
    int coins, gems;
  } cases[] = {{std::nullopt, 0, 0}, {{{"CN", 70}}, 70, 0}, {{{"GM", 8}}, 0, 8}, {{{"KL", 5}}, 0, 0}};
  // CN fills coins_cost and GM fills plasma_cost. Another currency, such as KL, leaves both at 0,
  // just as no price does. One provider serves all cases, so a cost left over from the case before
  // would show up here.
  for (const auto& [price, coins, gems] : cases) {
    provider.InitialiseTrackingData("pack", true, price);
    EXPECT_TRUE(provider.IsTrackingEventAllowed());
    EXPECT_EQ(PayloadOf(provider),
              Format(R"({"item_id":"pack","call_to_action":true,"coins_cost":{0},"plasma_cost":{1}})", coins, gems));
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
