#pragma once

#include <vector>

#include "ui/controls/i_tab_cta_provider.h"

namespace OrvikGames::Tamsic {

struct ShopItemModel;
struct StoreCategoryModel;
struct StoreItemModel;

// Its call to action is the number of new offers.
class IStoreService : public ITabCTAProvider {
 public:
  // Yields when the offers are up to date.
  virtual Observable<Unit> RefreshStoreItems() = 0;
  // What some category lists: now, then at each change.
  virtual Observable<std::vector<Shared<const StoreItemModel>>> StoreVisibleItems() const = 0;
  virtual Observable<std::vector<Shared<const StoreCategoryModel>>> StoreCategories() const = 0;
  // The cell that sells the item.
  virtual Observable<Shared<ShopItemModel>> CreateShopItemModel(const Shared<const StoreItemModel>& item) = 0;
};

}  // namespace OrvikGames::Tamsic
