/*
 * Puts the store under stress below its screens, by calling the store service directly and by
 * replacing the answers in the repository. The first test buys the same item under one network
 * fault after another and compares purchases with gems spent. The second feeds malformed store
 * data to the open shop, opens the previews it yields and then restores the original data.
 * Failures that are part of the plan have to be tolerated by name beforehand.
 */
#include <gmock/gmock.h>

#include "api/records/backend_settings.h"
#include "api/records/player_events.h"
#include "api/records/player_profile.h"
#include "api/records/store.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/constants.h"
#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/store_item_model.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char purse[] = "COINS_HANDFUL";
constexpr int purse_price = 5;

// Whatever goes wrong with the store, nobody pays twice or finds it shut.
class StoreTroubleTest : public GameTest {
 protected:
  GameStateRepository& Repository() const { return client_->Get<GameStateRepository>(); }
  // Goes past the buttons, so that a second purchase can follow the first within a few steps.
  Observable<Shared<const AwardItemsEvent>> Purchase() const {
    return client_->Get<IStoreService>().PurchaseItem(purse, /*return_reward=*/false);
  }
  // Of the purse, with what it has cost.
  int CountBought() const {
    // Each count also checks the wallet: with three bought, 15 gems must be gone. That requires
    // gems_ to be set from the profile before the first call.
    const auto profile = Profile();
    const int count = profile->items_bought.ValueOr(purse, 0);
    EXPECT_EQ(profile->wallet.ValueOr(CurrencyIds::gems, 0), gems_ - purse_price * count);
    return count;
  }
  void ReachMenu() {
    LaunchIntoMenu();
    for (const char* const failure : {"RequestException", "JsonError"}) client_->Tolerate(failure);
  }

  int gems_ = 0;
};

TEST_F(StoreTroubleTest, NobodyPaysTwiceWhateverTheNetworkDoes) {
  using enum Fault::Kind;
  ReachMenu();
  // No player could buy again before he has seen what he has bought, which ends the measurement.
  client_->Tolerate("already running timer: PurchaseItem");
  gems_ = Profile()->wallet.ValueOr(CurrencyIds::gems, 0);
  // Enough for one purchase per fault, 8 times 5 or 40 gems, so that a lack of gems cannot pass
  // for a fault.
  ASSERT_GE(gems_, 8 * purse_price);
  // The flag says whether the purchase goes through in spite of the fault. Where it does, the
  // caller must get its one value even if the first answer never reached him.
  const std::pair<Fault::Kind, bool> faults[] = {{Slow, true},      {LateAnswer, true}, {Refused, false},
                                                 {Error, false},    {CutOff, true},     {Lost, true},
                                                 {Nonsense, false}, {ErrorPage, false}};
  for (const auto& [kind, is_bought] : faults) {
    SCOPED_TRACE(kind);
    const int before = CountBought();
    const Subscription fault = SwitchOn({.kind = kind, .path = "/buy", .times = 1});
    const Recording purchase(Purchase());
    // The first purchase is under way by now but not finished. The second must end without a value
    // and without costing anything.
    client_->Step(3);
    const Recording second_press(Purchase());
    client_->StepUntil([&] { return purchase.HasEnded() && second_press.HasEnded(); });
    EXPECT_EQ(CountBought() - before, is_bought ? 1 : 0);
    EXPECT_EQ(purchase.values.size(), is_bought ? 1 : 0);
    EXPECT_TRUE(second_press.values.empty());
  }

  // The game ends before it hears of the answer.
  const int before = CountBought();
  {
    // An answer delayed by an hour will not come within the test. The block ends the recording and
    // the fault before the client is launched again.
    const Subscription fault = SwitchOn({.kind = Fault::LateAnswer, .path = "/buy", .delay = 1h});
    const Recording purchase(Purchase());
    client_->StepUntil([&] { return CountBought() > before; });  // as the feed of changes tells
  }
  // After the restart the purchase must be neither lost nor made a second time.
  ReachMenu();
  EXPECT_EQ(CountBought() - before, 1);
}

// Answers that no sound backend would send.
constexpr const char* stores[] = {
    "{}", R"({"storeItems":{"a":{}},"categories":[{}],"tabs":[{}],"callToActionTotal":-9})",
    R"({"storeItems":{"a":{"id":"b"},"b":{"id":"a","isSeen":false}},"tabs":[{"id":"t"},{"id":"t"}],
        "categories":[{"id":99,"displayType":-7,"packIds":["a","a","b","","gone"],"tabId":"nowhere"},
                      {"id":"Offer","displayType":"Large","packIds":["a","a","b"],"tabId":"t"}]})",
    R"({"storeItems":{"a":{"id":"a","layoutType":"Character","purchaseConfirmation":9,"rankUnlock":-4,
            "currencyPrice":{"":-7},"startTimeOffset":-2000000000,"endTimeOffset":-2000000000,"rarity":77,
            "awards":{"items":-3,"bonusCount":-3,"currency":{"XX":-1},"currencyRanges":{"GM":[]},
                      "itemsGuaranteed":{"NOBODY":-1}},
            "storeContentStripItems":[{},{"rewardType":"Character","assetID":"NOBODY","amount":-8}],
            "rewards":[{},{"type":"Pack"}],"contentStripAssetOverrides":{"":""}}},
        "categories":[{"id":"Offer","displayType":"Single","packIds":["a"],"tabId":"t","isAdPlacement":true}],
        "tabs":[{"id":"t","title":"T"}]})"};

TEST_F(StoreTroubleTest, NoAnswerShutsTheShop) {
  ReachMenu();
  for (const char* const expected : {"Unhandled display type", "Invalid guaranteed item"}) client_->Tolerate(expected);
  // The original answers are kept, to be put back after each broken one.
  const auto store = *PresentValue(Repository().StoreItems());
  const auto card_shop = *PresentValue(Repository().CardShopItems());
  client_->Click("tabs/MainShopControl");
  for (const char* const answer : stores) {
    SCOPED_TRACE(answer);
    Repository().SetStoreItems(FromJsonText<Shared<const StoreItemsResponse>>(answer));
    // The card shop gets its own broken answer, the same in each round: an offer without a
    // character, and negative numbers.
    Repository().SetCardShopItems(FromJsonText<CardShopItemsResponse>(
        R"({"shopItems":[{"character":null},{"quantity":-1,"slotIndex":-1,"cost":{"CN":-1}}],"refreshAtOffset":-1})"));
    Repository().SetAdConfig({{{.enabled = true}, {.enabled = true, .rewards = {{}}}}});
    client_->StepFor(1s);
    auto& service = client_->Get<IStoreService>();
    const auto items = *PresentValue(service.Items());
    for (const auto& item : items) {
      // Broken items may still reach the list, so their previews are opened too, except for those
      // with an express purchase.
      if (!item->ExpressPurchase()) Recording(service.PreviewItemForPurchase(item));
      client_->StepFor(300ms);
      // Closed without animation, so that the next preview does not meet a dialog that is still
      // leaving.
      client_->Get<IDialogService>().HideAllDialogs(DialogResult::Abort, /*skip_animation=*/true);
    }
    Repository().SetStoreItems(store);
    Repository().SetCardShopItems(*card_shop);
    client_->StepFor(500ms);
    // With the original data restored the usual offer must show again: a broken answer may not
    // leave the shop damaged for good.
    EXPECT_TRUE(Shows("The Grand Muster"));
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
