/*
 * Turns purchases, redeemed codes and upgrades into POST calls through the helpers of
 * EndpointGroup.
 */
#pragma once

#include "api/i_items_api.h"

#include "endpoint_group.h"

namespace OrvikGames::Tamsic {

class ItemsApi final : public IItemsApi, public EndpointGroup {
 public:
  Observable<AwardItemsEvent> Buy(const ItemBuyRequest& request) override {
    return Post<AwardItemsEvent>(ApiPath("/items/v1/{0}/buy", request.item_id), request);
  }
  Observable<Unit> Redeem(const ItemRedeemRequest& request) override { return Post("/items/v1/redeem", request); }
  // Sends no body: the item id in the path is all that is used of the request, whereas Buy also
  // sends its request.
  Observable<ItemUpgradeResponse> Upgrade(const ItemUpgradeRequest& request) override {
    return Post<ItemUpgradeResponse>(ApiPath("/items/v1/{0}/upgrade", request.item_id));
  }
};

}  // namespace OrvikGames::Tamsic
