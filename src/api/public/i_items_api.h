#pragma once

#include "api/records/items.h"
#include "api/records/player_events.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// Buys the items of the store, redeems codes and upgrades cards.
class IItemsApi {
 public:
  virtual ~IItemsApi() = default;

  virtual Observable<AwardItemsEvent> Buy(const ItemBuyRequest& request) = 0;
  virtual Observable<Unit> Redeem(const ItemRedeemRequest& request) = 0;
  virtual Observable<ItemUpgradeResponse> Upgrade(const ItemUpgradeRequest& request) = 0;
};

}  // namespace OrvikGames::Tamsic
