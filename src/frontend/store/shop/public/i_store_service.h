#pragma once

#include <string>
#include <vector>

#include "ui/controls/i_tab_cta_provider.h"

namespace OrvikGames::Tamsic {

struct AwardItemsEvent;
struct ShopItemModel;
struct ShopScreenModel;
struct StoreCategoryModel;
struct StoreItemModel;

using StoreItemModels = std::vector<Shared<const StoreItemModel>>;
using StoreCategoryModels = std::vector<Shared<const StoreCategoryModel>>;

// The store, as the backend lays it out. Its call to action is the number of new offers.
class IStoreService : public ITabCTAProvider {
 public:
  // These yield when the answer has come.
  virtual Observable<Unit> RefreshStoreItems() = 0;
  virtual Observable<Unit> RefreshCardShopItems() = 0;

  // All that can be bought, and what some category lists: now, then at each change.
  virtual Observable<StoreItemModels> Items() const = 0;
  virtual Observable<StoreItemModels> StoreVisibleItems() const = 0;
  virtual Observable<StoreCategoryModels> StoreCategories() const = 0;
  // The one with this id, likewise; null while there is none.
  virtual Observable<Shared<const StoreItemModel>> GetModelOrDefault(const std::string& shop_item_id) const = 0;
  // The ids of the new offers that the player has had in view last: now, then each time that he looks at some.
  virtual Observable<std::vector<std::string>> StoreCTAsToClear() const = 0;

  // Lets the player look at the item and buy it; one that asks for no confirmation is bought at once.
  virtual Observable<Unit> PreviewItemForPurchase(const Shared<const StoreItemModel>& item) = 0;
  // Yields what the player gets. With `return_reward` it is the caller who shows that; otherwise it comes with the next
  // profile. Ends without a word if the item is being bought already. The caller brings the busy indicator, and reports
  // failures.
  virtual Observable<Shared<const AwardItemsEvent>> PurchaseItem(const std::string& store_item_id,
                                                                 bool return_reward) = 0;

  virtual Observable<Shared<ShopScreenModel>> CreateShopScreenModel() = 0;
  // The cell that sells the item.
  virtual Observable<Shared<ShopItemModel>> CreateShopItemModel(const Shared<const StoreItemModel>& item) = 0;
};

}  // namespace OrvikGames::Tamsic
