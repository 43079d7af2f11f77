/*
 * Plays a shop whose goods the test puts up with Offer. The offered models flow through one
 * subject to the item lists and to the lookup by id, so a new offer reaches all who watch them.
 * Purchases and previews go into one list, and a purchase gives whatever answer holds.
 */
#pragma once

#include <string>
#include <vector>

#include "api/records/player_events.h"
#include "engine/reactive/reactive.h"
#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/shop_models.h"
#include "frontend/store/shop/store_item_model.h"

namespace OrvikGames::Tamsic {

// Sells what the test puts up.
struct FakeStore : IStoreService {
  Observable<int> TabCTAValue() const override { return Return(0); }
  Observable<Unit> RefreshStoreItems() override {
    ++refreshes;
    return Return(Unit());
  }
  Observable<Unit> RefreshCardShopItems() override { return Return(Unit()); }
  Observable<StoreItemModels> Items() const override { return items; }
  Observable<StoreItemModels> StoreVisibleItems() const override { return items; }
  Observable<StoreCategoryModels> StoreCategories() const override { return categories; }
  Observable<Shared<const StoreItemModel>> GetModelOrDefault(const std::string& id) const override {
    // The lookup runs again for each new offer, so a watcher sees an item appear or go. The id is
    // captured by copy because the search can run long after the caller's string is gone.
    return items | Map([id](const StoreItemModels& models) {
             const auto found = std::ranges::find(models, id, [](const auto& model) { return model->id; });
             // An id that is not on offer gives null, not an error or silence.
             return found == models.end() ? nullptr : *found;
           });
  }
  Observable<std::vector<std::string>> StoreCTAsToClear() const override { return seen; }
  Observable<Unit> PreviewItemForPurchase(const Shared<const StoreItemModel>& item) override {
    // A preview is noted at the call, whereas PurchaseItem notes on subscription. Previewing and
    // then buying "gems" gives "preview gems" and "gems".
    purchases.push_back("preview " + item->id);
    return Return(Unit());
  }
  Observable<Shared<const AwardItemsEvent>> PurchaseItem(const std::string& id, bool) override {
    // Deferred, so a purchase that nobody subscribes to is not counted and one subscribed to twice
    // is counted twice. The answer is also read at that moment, so it can still be changed after
    // the call.
    return Defer([this, id]() -> Observable<Shared<const AwardItemsEvent>> {
      purchases.push_back(id);
      return answer;
    });
  }
  Observable<Shared<ShopScreenModel>> CreateShopScreenModel() override { return Never<Shared<ShopScreenModel>>(); }
  Observable<Shared<ShopItemModel>> CreateShopItemModel(const Shared<const StoreItemModel>& item) override {
    const auto cell = std::make_shared<ShopItemModel>();
    // The id is the one field filled in; the rest of the cell keeps its defaults.
    cell->item_id = item->id;
    return Return(cell);
  }

  void Offer(const std::vector<StoreItemModel>& offered) {
    StoreItemModels models;
    for (const StoreItemModel& item : offered) models.push_back(std::make_shared<StoreItemModel>(item));
    // Replaces the whole former offer, so an empty list clears the shop. The models are copies,
    // and later changes to the test's own items do not show.
    items.OnNext(models);
  }

  BehaviourSubject<StoreItemModels> items{{}};
  BehaviourSubject<StoreCategoryModels> categories{{}};
  BehaviourSubject<std::vector<std::string>> seen{{}};
  int refreshes = 0;
  // What was bought, and what comes of it.
  std::vector<std::string> purchases;
  Observable<Shared<const AwardItemsEvent>> answer =
      Return<Shared<const AwardItemsEvent>>(std::make_shared<AwardItemsEvent>());
};

}  // namespace OrvikGames::Tamsic
