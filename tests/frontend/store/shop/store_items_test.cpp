/*
 * Checks how records from the backend become the models that the shop draws. Store items first
 * turn into a StoreItemModel, while ad placements and card shop slots go straight into a
 * ShopItemModel. The cases are JSON texts or small records beside the expected price, picture and
 * flags, written as short strings for comparison. No stage or service is needed.
 */
#include "api/records/backend_settings.h"
#include "support/log_book.h"

#include "store_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// QUEEN is the only card known here. The card table and the log end with this call, so the model
// must have taken what it needs from them in its constructor.
StoreItemModel ItemOf(const std::string& json) {
  CardData cards;
  cards.characters["QUEEN"] = std::make_shared<Character>(Character{.id = "QUEEN", .rarity = Rarity::Legendary});
  LogBook log;
  return {FromJsonText<StoreItem>(json), cards, log};
}

std::string TextOf(const std::optional<Price>& price) {
  return price ? Format("{0} {1}", price->amount, price->currency_id) : "none";
}

// Amounts of zero are passed over, so CN 0 with GM 50 costs 50 GM. Among the others the order of
// the record decides and not the currency: GM 5 before CN 7 gives 5 GM.
TEST(StoreItemModelTest, TheFirstAmountIsThePrice) {
  const struct {
    const char *json, *price;
  } cases[] = {{R"({})", "none"},
               {R"({"currencyPrice":{"CN":0}})", "none"},
               {R"({"currencyPrice":{"CN":0,"GM":50}})", "50 GM"},
               {R"({"currencyPrice":{"GM":5,"CN":7}})", "5 GM"}};
  for (const auto& [json, price] : cases) EXPECT_EQ(TextOf(ItemOf(json).Price()), price) << json;
}

TEST(StoreItemModelTest, ItSaysWhatFollowsFromItsRecord) {
  // The mark for new items needs an isSeen that is present and false; a record without it counts
  // as seen. Awards of zero or null are dropped, yet asking for the amount of a dropped currency
  // gives 0.
  const StoreItemModel gems = ItemOf(R"({"isSeen":false,"purchaseConfirmation":"None",
      "awards":{"currency":{"GM":20,"CN":0,"XP":null}}})");
  EXPECT_TRUE(gems.ShowCTA() && gems.ExpressPurchase());
  EXPECT_EQ(gems.currency_awarded, (Amounts{{"GM", 20}}));
  EXPECT_EQ(gems.GetCurrencyAmountForType("CN"), 0);
  for (const char* const json : {"{}", R"({"isSeen":true})"}) EXPECT_FALSE(ItemOf(json).ShowCTA());

  LogBook log;
  // The card table is empty here, so "GONE" cannot be found. The item is left out with a line in
  // the log, and the model is still built.
  const StoreItem item = FromJsonText<StoreItem>(R"({"id":"a","awards":{"itemsGuaranteed":{"GONE":1}}})");
  EXPECT_THAT(StoreItemModel(item, {}, log).guaranteed_items, IsEmpty());
  EXPECT_THAT(log.Take(), ElementsAre(R"(Invalid guaranteed item in "a", card "GONE" not found in card data)"));
  // Building the model is enough to log the unknown layout, so the result is thrown away.
  StoreItemModel(FromJsonText<StoreItem>(R"({"layoutType":9})"), {}, log);
  EXPECT_THAT(log.Take(), ElementsAre("ShopItemModel() -  Unhandled type LayoutType 9"));
}

// What decides how a cell looks: its kind and picture, with a star for a card that is new.
std::string FaceOf(const ShopItemModel& cell) {
  return Format("{0} {1}{2}", NameOf(cell.large_item_type), cell.asset_id, cell.is_new_card ? "*" : "");
}

// Even with 0 queens the collection has an entry for the card. A quantity of 0, not a missing
// entry, is what makes it new in the cases below.
CharacterModels Owning(int queens) {
  return {std::make_shared<CharacterModel>(std::make_shared<Character>(Character{.id = "QUEEN", .quantity = queens}))};
}

TEST(ShopItemModelTest, AStoreItemShowsWhatItsLayoutAsksFor) {
  // A layout that finds nothing to show falls back to the pack: Character without a guaranteed
  // card, or Customisation with only currency among its rewards. In the last case the currency is
  // skipped and the title behind it is shown. The star goes as soon as one queen is owned.
  const struct {
    const char* json;
    int queens;
    const char* face;
  } cases[] = {
      {R"({"assetId":"PACK"})", 0, "Pack PACK"},
      {R"({"assetId":"PACK","awards":{"itemsGuaranteed":{"QUEEN":2}}})", 0, "Pack PACK"},
      {R"({"assetId":"PACK","layoutType":"Character"})", 0, "Pack PACK"},
      {R"({"layoutType":"Character","awards":{"itemsGuaranteed":{"QUEEN":2}}})", 0, "Character QUEEN*"},
      {R"({"layoutType":"Character","awards":{"itemsGuaranteed":{"QUEEN":2}}})", 1, "Character QUEEN"},
      {R"({"assetId":"PACK","layoutType":"Customisation","rewards":[{"type":"Currency","id":"CN"}]})", 0, "Pack PACK"},
      {R"({"layoutType":"Customisation","rewards":[{"type":"Currency","id":"CN"},{"type":"Title","id":"HERO"}]})", 0,
       "Title HERO"},
  };
  for (const auto& [json, queens, face] : cases) {
    EXPECT_EQ(FaceOf(ShopItemModel(ItemOf(json), {}, Owning(queens))), face) << json;
  }
}

TEST(ShopItemModelTest, AVideoShowsItsMainRewardAndWhenItCanBeWatched) {
  const Instant now = Instant::Parse("2026-01-01T00:00:00Z");
  const std::string queen = R"("rewards":[{"type":"Character","id":"QUEEN","count":1}])";
  const std::string purse = R"("rewards":[{"type":"Currency","id":"CN","count":5},
                                          {"type":"CharacterTable","id":"T","count":3},
                                          {"type":"Currency","id":"CN","count":2}])";
  // A video is marked new only if it is ready, unseen and available now. An offset of 9 puts its
  // time after now, so it is neither new nor available. A placement that is not ready is not
  // available either, even without an offset. Without rewards the kind is None and the picture is
  // empty, which leaves the trailing space in "None ".
  const struct {
    std::string members;
    bool is_ready;
    const char* face;
    bool is_new, is_available;
  } cases[] = {
      {queen, true, "Character QUEEN*", true, true},
      {queen + R"(,"seen":true)", true, "Character QUEEN*", false, true},
      {queen + R"(,"nextAvailableOffset":9)", true, "Character QUEEN*", false, false},
      {purse + R"(,"packAssetId":"CHEST")", false, "Pack CHEST", false, false},
      {R"("title":"Nothing")", true, "None ", true, true},
  };
  for (const auto& [members, is_ready, face, is_new, is_available] : cases) {
    AdPlacement placement = FromJsonText<AdPlacement>('{' + members + '}');
    // This turns the offset into a time counted from now, so it has to run before the cell is
    // built from the placement.
    placement.CalculateTimes(now);
    const ShopItemModel cell(placement, is_ready, Owning(0), now);
    EXPECT_EQ(FaceOf(cell), face) << members;
    EXPECT_EQ(cell.show_cta, is_new) << members;
    EXPECT_EQ(cell.IsAvailableAt(now), is_available) << members;
    EXPECT_EQ(cell.content_strip.items.back().asset_id, "ITEM") << members;
  }
  const ShopItemModel cell(FromJsonText<AdPlacement>('{' + purse + '}'), true, {}, now);
  // Rewards in the same currency are added up, 5 and 2 making 7. The 3 cards from the table are
  // not currency and become the last entry of the strip.
  EXPECT_EQ(cell.currency_awarded, (Amounts{{"CN", 7}}));
  EXPECT_EQ(cell.content_strip.items.back().amount, 3);
}

TEST(ShopItemModelTest, ASlotOfTheCardShopIsSoldOutWhenNothingIsLeft) {
  const auto queen = [](int owned) { return std::make_shared<Character>(Character{.id = "QUEEN", .quantity = owned}); };
  const struct {
    CardShopItem slot;
    const char *price, *face;
    // A slot holds the card, the copies left and the price. With none left the cell gives up its
    // price of 40 CN for an amount of 0 without a currency, hence "0 " with a trailing space.
    // Progress towards the next level appears only for a card that is owned, and it stays when the
    // slot is sold out.
    bool shows_progress;
  } cases[] = {{{queen(0), 2, {{"CN", 40}}}, "40 CN", "Character QUEEN*", false},
               {{queen(3), 2, {{"CN", 40}}}, "40 CN", "Character QUEEN", true},
               {{queen(3), 0, {{"CN", 40}}}, "0 ", "Character QUEEN", true}};
  for (const auto& [slot, price, face, shows_progress] : cases) {
    const ShopItemModel cell(slot, "en");
    EXPECT_EQ(TextOf(cell.price), price);
    EXPECT_EQ(FaceOf(cell), face);
    EXPECT_EQ(cell.show_character_upgrade_stats, shows_progress);
    EXPECT_EQ(cell.sold_out, slot.quantity == 0);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
