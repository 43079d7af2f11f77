#include "store_purchases.h"

#include <stdexcept>

#include "api/i_items_api.h"
#include "api/i_store_api.h"
#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "engine/text/format.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "frontend/menu/i_ui_location_service.h"
#include "game/state/game_state_repository.h"
#include "platform/i_metrics_service.h"

#include "store_updates.h"

namespace OrvikGames::Tamsic {

template <class T>
Observable<T> StorePurchases::OneAtATime(std::function<Observable<T>()> buy, std::function<Observable<Unit>()> settle) {
  return Defer([=, this] {
    if (!is_free_.Value()) {
      return is_free_ | Filter(std::identity()) | First() | FlatMap([](bool) { return Empty<T>(); });
    }
    is_free_.Set(false);
    const auto is_settled = std::make_shared<bool>(false);
    const auto go_on = [=](const T& award) {
      return settle() | Map([=](Unit) {
               *is_settled = true;
               return award;
             });
    };
    return buy() | FlatMap(go_on) | Finally([=, this] { Finish(*is_settled); });
  });
}

Observable<Shared<const AwardItemsEvent>> StorePurchases::Buy(const std::string& store_item_id, bool return_reward) {
  const auto buy = [=, this]() -> Observable<Shared<const AwardItemsEvent>> {
    metrics_->StartTimer(Metric::PurchaseItem);
    return api_->Items().Buy({.item_id = store_item_id,
                              .count = 1,
                              .location = location_->GetCurrentUILocation(),
                              .return_reward = return_reward}) |
           Map([](const AwardItemsEvent& award) -> Shared<const AwardItemsEvent> {
             return std::make_shared<AwardItemsEvent>(award);
           });
  };
  const auto settle = [=, this] {
    const Observable<Unit> store = Refresh(updates_->RefreshStoreItems(), &StoreUpdates::UpdateStoreItems);
    return return_reward ? store : store | FlatMap([this](Unit) { return repository_->RefreshPlayerProfile(); });
  };
  const auto check = [=, this](const Shared<const StoreItemsResponse>& store) {
    if (!store->store_items.Contains(store_item_id)) {
      throw std::invalid_argument(Format("No such store item {0}", store_item_id));
    }
    return OneAtATime<Shared<const AwardItemsEvent>>(buy, settle);
  };
  return repository_->StoreItems() | First() | FlatMap(check);
}

Observable<Unit> StorePurchases::BuyFromCardShop(const CardShopItem& item) {
  const CardShopItemPurchaseRequest request = {item.character->id, item.quantity, item.slot_index};
  const auto settle = [this] {
    return repository_->RefreshPlayerProfile() | FlatMap([this](Unit) {
             return Refresh(updates_->RefreshCardShopItems(), &StoreUpdates::UpdateCardShopItems);
           });
  };
  return OneAtATime<Unit>([=, this] { return api_->Store().PurchaseCardShopItem(request); }, settle) |
         UseLoadingCounter(*loading_) | UseErrorService(*errors_);
}

Observable<Unit> StorePurchases::Refresh(const Observable<Unit>& refresh, void (StoreUpdates::*go_on)()) {
  return refresh | Catch([=, this](const std::exception_ptr& error) {
           logger_->Exception(error);
           (*updates_.*go_on)();
           return Return(Unit());
         });
}

void StorePurchases::Finish(bool is_settled) {
  if (is_settled) return is_free_.Set(true);
  metrics_->CancelTimer(Metric::PurchaseItem);
  // What was refused may have been out of date.
  updates_->UpdateStoreItems();
  updates_->UpdateCardShopItems();
  outcome_.Set(repository_->RefreshPlayerProfile().Subscribe([this] { is_free_.Set(true); }));
}

}  // namespace OrvikGames::Tamsic
