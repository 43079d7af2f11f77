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
#include "game/state/game_state_repository.h"
#include "platform/i_metrics_service.h"

#include "store_updates.h"

namespace OrvikGames::Tamsic {

template <class T>
Observable<T> StorePurchases::InTurn(const std::string& item, const Observable<T>& purchase) {
  return Defer([=, this]() -> Observable<T> {
    const std::string other = under_way_.Value();
    if (!other.empty()) {
      const auto go_on = [=, this](const auto&) {
        return other == item || purchases_.IsDisposed() ? Empty<T>() : InTurn(item, purchase);
      };
      return under_way_ | Filter([](const std::string& present) { return present.empty(); }) | First() | FlatMap(go_on);
    }
    under_way_.Set(item);
    return purchase | Finally([this] { under_way_.Set({}); }) | PublishLast() | Connect(purchases_);
  });
}

auto StorePurchases::Buy(const std::string& store_item_id, bool return_reward) -> Observable<Award> {
  const auto buy = [=, this](const Shared<const StoreItemsResponse>& store) {
    if (!store->store_items.Contains(store_item_id)) {
      throw std::invalid_argument(Format("No such store item {0}", store_item_id));
    }
    return InTurn<Award>(store_item_id, Defer([=, this] { return Purchase(store_item_id, return_reward); }));
  };
  return repository_->StoreItems() | First() | FlatMap(buy);
}

auto StorePurchases::Purchase(const std::string& store_item_id, bool return_reward) -> Observable<Award> {
  const auto settle = [=, this](const Award& award) { return Settle(award, return_reward); };
  // An award that was to come with the profile has done so, if the item was paid for.
  const auto explain = [=, this, before = CountBought(store_item_id)](const std::exception_ptr& error) {
    metrics_->CancelTimer(Metric::PurchaseItem);
    return LookWhatCameOfIt() | Map([=, this](Unit) -> Award {
             if (return_reward || CountBought(store_item_id) <= before) std::rethrow_exception(error);
             return std::make_shared<AwardItemsEvent>();
           });
  };
  return Send(store_item_id, return_reward) | FlatMap(settle) | Catch(explain);
}

auto StorePurchases::Send(const std::string& store_item_id, bool return_reward) -> Observable<Award> {
  metrics_->StartTimer(Metric::PurchaseItem);
  return api_->Items().Buy({.item_id = store_item_id,
                            .count = 1,
                            .location = location_->GetCurrentUILocation(),
                            .return_reward = return_reward}) |
         Map([](const AwardItemsEvent& award) -> Award { return std::make_shared<AwardItemsEvent>(award); });
}

auto StorePurchases::Settle(const Award& award, bool return_reward) -> Observable<Award> {
  const auto fetch_profile = [=, this](Unit) {
    return return_reward ? Return(Unit()) : repository_->RefreshPlayerProfile();
  };
  return Refresh(updates_->RefreshStoreItems(), &StoreUpdates::UpdateStoreItems) | FlatMap(fetch_profile) |
         Map([award](Unit) { return award; });
}

Observable<Unit> StorePurchases::BuyFromCardShop(const CardShopItem& item) {
  const CardShopItemPurchaseRequest request = {item.character->id, item.quantity, item.slot_index};
  const auto settle = [this](Unit) { return repository_->RefreshPlayerProfile(); };
  const auto renew = [this](Unit) {
    return Refresh(updates_->RefreshCardShopItems(), &StoreUpdates::UpdateCardShopItems);
  };
  const auto explain = [this](const std::exception_ptr& error) {
    return LookWhatCameOfIt() | Do([error](Unit) { std::rethrow_exception(error); });
  };
  const Observable<Unit> purchase = Defer([=, this] { return api_->Store().PurchaseCardShopItem(request); }) |
                                    FlatMap(settle) | FlatMap(renew) | Catch(explain);
  return InTurn(Format("card shop {0}", item.slot_index), purchase) | UseLoadingCounter(*loading_) |
         UseErrorService(*errors_);
}

Observable<Unit> StorePurchases::Refresh(const Observable<Unit>& refresh, void (StoreUpdates::*go_on)()) {
  return refresh | Catch([=, this](const std::exception_ptr& error) {
           logger_->Exception(error);
           (*updates_.*go_on)();
           return Return(Unit());
         });
}

// What was refused may have been out of date.
Observable<Unit> StorePurchases::LookWhatCameOfIt() {
  updates_->UpdateStoreItems();
  updates_->UpdateCardShopItems();
  return repository_->RefreshPlayerProfile();
}

int StorePurchases::CountBought(const std::string& store_item_id) const {
  const auto profile = PresentValue(repository_->LatestPlayerProfile());
  return profile ? (*profile)->items_bought.ValueOr(store_item_id, 0) : 0;
}

}  // namespace OrvikGames::Tamsic
