#pragma once

#include <vector>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct ShopItemModel;
struct StoreItemModel;

class IStoreService {
 public:
  virtual ~IStoreService() = default;

  // What some category lists: now, then at each change.
  virtual Observable<std::vector<Shared<const StoreItemModel>>> StoreVisibleItems() const = 0;
  // The cell that sells the item.
  virtual Observable<Shared<ShopItemModel>> CreateShopItemModel(const Shared<const StoreItemModel>& item) = 0;
};

}  // namespace OrvikGames::Tamsic
