/*
 * The concrete store behind IStoreService. It holds the catalogue and the two call-to-action
 * streams itself, and has its collaborators supplied as needs. TabCTAValue() and
 * StoreCTAsToClear() hand out those streams directly, so a subscriber follows the member itself.
 * Dispose() ends whatever has been added to subscriptions_.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "frontend/store/shop/i_store_service.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IGameLogger;
class ShopScreenModels;
class ShopVideos;
class StorePreviews;
class StorePurchases;
class StoreUpdates;
struct StoreCatalogue;

class StoreService final : public IStoreService, public IDisposable, public HasNeeds {
 public:
  StoreService();

  Observable<int> TabCTAValue() const override { return cta_count_; }
  Observable<Unit> RefreshStoreItems() override;
  Observable<Unit> RefreshCardShopItems() override;

  Observable<StoreItemModels> Items() const override;
  Observable<StoreItemModels> StoreVisibleItems() const override;
  Observable<StoreCategoryModels> StoreCategories() const override;
  Observable<Shared<const StoreItemModel>> GetModelOrDefault(const std::string& shop_item_id) const override;
  Observable<std::vector<std::string>> StoreCTAsToClear() const override { return ctas_to_clear_; }

  Observable<Unit> PreviewItemForPurchase(const Shared<const StoreItemModel>& item) override;
  Observable<Shared<const AwardItemsEvent>> PurchaseItem(const std::string& store_item_id, bool return_reward) override;

  Observable<Shared<ShopScreenModel>> CreateShopScreenModel() override;
  Observable<Shared<ShopItemModel>> CreateShopItemModel(const Shared<const StoreItemModel>& item) override;

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;
  void CountNews();

  Need<GameStateRepository> repository_{this};
  Need<IGameLogger> logger_{this};
  Need<ShopScreenModels> models_{this};
  Need<ShopVideos> videos_{this};
  Need<StorePreviews> previews_{this};
  Need<StorePurchases> purchases_{this};
  Need<StoreUpdates> updates_{this};

  // A BehaviourSubject keeps its latest value, so a late subscriber gets the present catalogue at
  // once.
  BehaviourSubject<Shared<const StoreCatalogue>> catalogue_;
  // A plain Subject keeps nothing: a list sent before somebody subscribes does not reach him.
  Subject<std::vector<std::string>> ctas_to_clear_;
  // Starts at 0, which is what the tab reads until a count has been set.
  Property<int> cta_count_{0};
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
