/*
 * Turns the store calls into requests of EndpointGroup, with Get for reading and Post for changes.
 */
#pragma once

#include "api/i_store_api.h"

#include "endpoint_group.h"

namespace OrvikGames::Tamsic {

class StoreApi final : public IStoreApi, public EndpointGroup {
 public:
  Observable<Shared<const StoreItemsResponse>> GetItems(const std::string& store) override {
    return Get<Shared<const StoreItemsResponse>>(ApiPath("/store/v3/?store={0}", store));
  }
  Observable<Unit> MarkItemsAsSeen(const std::vector<std::string>& store_item_ids) override {
    // The ids are wrapped in a record because the body is an object with the key "storeItemIds",
    // not a bare list.
    return Post("/store/v3/mark-as-seen", StoreMarkAsSeenSeenRequest{store_item_ids});
  }
  Observable<CardShopItemsResponse> GetCardShopItems() override {
    return Get<CardShopItemsResponse>("/store/v3/card-shop");
  }
  Observable<Unit> PurchaseCardShopItem(const CardShopItemPurchaseRequest& request) override {
    return Post("/store/v3/card-shop/purchase", request);
  }
};

}  // namespace OrvikGames::Tamsic
