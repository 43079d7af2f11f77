/*
 * Sends purchases to the backend and brings the game up to date afterwards. Buy checks the item
 * against the present store, then Purchase queues the request with PlayerRequests, and Send and
 * Settle run within that turn. BuyFromCardShop queues in the same way but handles loading and
 * errors itself. The profile's count of items bought tells whether a try that seemed to fail was
 * paid for after all.
 */
#include "store_purchases.h"

#include <stdexcept>

#include "api/i_items_api.h"
#include "api/i_store_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "engine/text/format.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "frontend/navigation/i_ui_location_service.h"
#include "frontend/store/shop/pressed_pack.h"
#include "game/state/game_state_repository.h"
#include "platform/i_metrics_service.h"

#include "store_updates.h"

namespace OrvikGames::Tamsic {
namespace {

// The longest that a finished purchase waits for the new offers.
constexpr Duration patience_with_offers = 4s;

}  // namespace

auto StorePurchases::Buy(const std::string& store_item_id, bool return_reward) -> Observable<Award> {
  const auto buy = [=, this](const Shared<const StoreItemsResponse>& store) {
    const StoreItem* const item = store->store_items.Find(store_item_id);
    if (!item) throw std::invalid_argument(Format("No such store item {0}", store_item_id));
    // The last pack is forgotten first, so buying something that is no pack does not leave it
    // noted.
    pressed_pack_->Forget();
    if (item->layout_type == StoreItem::LayoutType::Pack) pressed_pack_->Note(item->asset_id);
    return Purchase(store_item_id, return_reward);
  };
  // First() takes a single store response. Without it each later update of the store would run the
  // purchase again.
  return repository_->StoreItems() | First() | FlatMap(buy);
}

auto StorePurchases::Purchase(const std::string& store_item_id, bool return_reward) -> Observable<Award> {
  // Filled when the answer comes. If the purchase turns out to have been made by an earlier try,
  // it stays as constructed, and the caller gets it like that.
  const auto award = std::make_shared<AwardItemsEvent>();
  const auto settle = [=, this](const AwardItemsEvent& answer) {
    *award = answer;
    return Settle(return_reward);
  };
  const auto cancel = [this](const std::exception_ptr&) {
    metrics_->CancelTimer(Metric::PurchaseItem);
    UpdateOffers();
  };
  // Counted at the press, not when the turn comes, so that anything bought while waiting shows as
  // a rise.
  const int before = CountBought(store_item_id);
  // Whoever presses again without knowing what has become of the last try gets what that has brought, if anything.
  const auto buy = [=, this, was_open = PresentValue(requests_->IsProfileDue()).value()] {
    if (was_open && CountBought(store_item_id) > before) return Return(Unit());
    return Send(store_item_id, return_reward) | FlatMap(settle) | DoOnError(cancel);
  };
  // An award that was to come with the profile has done so, if the item was paid for.
  const auto explain = [=, this](const std::exception_ptr& error) {
    requests_->Forget(store_item_id);
    // A caller who wants the reward needs the answer itself, so the error goes on even if the item
    // was paid for. For others, a count risen from 2 to 3 turns the error into success.
    if (return_reward || CountBought(store_item_id) <= before) std::rethrow_exception(error);
    return Return(Unit());
  };
  return requests_->SendInTurn(store_item_id, Defer(buy)) | Catch(explain) |
         Map([award](Unit) -> Award { return award; });
}

Observable<AwardItemsEvent> StorePurchases::Send(const std::string& store_item_id, bool return_reward) {
  metrics_->StartTimer(Metric::PurchaseItem);
  return api_->Items().Buy({.item_id = store_item_id,
                            .count = 1,
                            .location = location_->GetCurrentUILocation(),
                            .return_reward = return_reward});
}

// The offers are refreshed first. The profile is awaited only when the reward does not come with
// the answer.
Observable<Unit> StorePurchases::Settle(bool return_reward) {
  const auto fetch_profile = [=, this](Unit) { return return_reward ? Return(Unit()) : requests_->AwaitProfile(); };
  return Refresh(updates_->RefreshStoreItems(), &StoreUpdates::UpdateStoreItems) | FlatMap(fetch_profile);
}

Observable<Unit> StorePurchases::BuyFromCardShop(const CardShopItem& item) {
  const CardShopItemPurchaseRequest request = {item.character->id, item.quantity, item.slot_index};
  const auto settle = [this](Unit) { return requests_->AwaitProfile(); };
  // The refresh is made inside the lambda, so it is asked for only after the profile has come.
  const auto renew = [this](Unit) {
    return Refresh(updates_->RefreshCardShopItems(), &StoreUpdates::UpdateCardShopItems);
  };
  const Observable<Unit> purchase = Defer([=, this] { return api_->Store().PurchaseCardShopItem(request); }) |
                                    FlatMap(settle) | FlatMap(renew) |
                                    DoOnError([this](const std::exception_ptr&) { UpdateOffers(); });
  // The key is the slot, not the card, so purchases from one slot share it whatever card lies
  // there.
  return requests_->SendInTurn(Format("card shop {0}", item.slot_index), purchase) | UseLoadingCounter(*loading_) |
         UseErrorService(*errors_);
}

Observable<Unit> StorePurchases::Refresh(const Observable<Unit>& refresh, void (StoreUpdates::*go_on)()) {
  // A refresh that fails or takes longer than the limit is logged, and go_on asks for the update
  // again without anyone waiting for it. The purchase then goes on as if the refresh had
  // succeeded.
  return refresh | TimeLimit(patience_with_offers) | Catch([=, this](const std::exception_ptr& error) {
           logger_->Exception(error);
           (*updates_.*go_on)();
           return Return(Unit());
         });
}

void StorePurchases::UpdateOffers() {
  updates_->UpdateStoreItems();
  updates_->UpdateCardShopItems();
}

int StorePurchases::CountBought(const std::string& store_item_id) const {
  const auto profile = PresentValue(repository_->LatestPlayerProfile());
  // Without a profile, or for an item never bought, the count is 0, so the comparisons in Purchase
  // need no special case.
  return profile ? (*profile)->items_bought.ValueOr(store_item_id, 0) : 0;
}

}  // namespace OrvikGames::Tamsic
