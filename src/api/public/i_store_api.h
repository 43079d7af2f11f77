/*
 * Declares the calls that list what is for sale, mark it as seen and buy from the card shop.
 */
#pragma once

#include <string>
#include <vector>

#include "api/records/store.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// The store and the card shop.
class IStoreApi {
 public:
  virtual ~IStoreApi() = default;

  virtual Observable<Shared<const StoreItemsResponse>> GetItems(const std::string& store) = 0;
  virtual Observable<Unit> MarkItemsAsSeen(const std::vector<std::string>& store_item_ids) = 0;
  virtual Observable<CardShopItemsResponse> GetCardShopItems() = 0;
  // Only acknowledges the purchase, whereas IItemsApi::Buy yields what was awarded.
  virtual Observable<Unit> PurchaseCardShopItem(const CardShopItemPurchaseRequest& request) = 0;
};

}  // namespace OrvikGames::Tamsic
