#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "game/state/player_requests.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IErrorService;
class IGameLogger;
class ILoadingCounter;
class IMetricsService;
class ITamsicApi;
class IUILocationService;
class PressedPack;
class StoreUpdates;
struct AwardItemsEvent;
struct CardShopItem;

// Buys what the store sells, one thing after the other, also when nobody listens any more.
class StorePurchases final : public HasNeeds {
 public:
  using Award = Shared<const AwardItemsEvent>;

  // See IStoreService::PurchaseItem().
  Observable<Award> Buy(const std::string& store_item_id, bool return_reward);
  // Brings the busy indicator and reports failures, after which it just ends.
  Observable<Unit> BuyFromCardShop(const CardShopItem& item);

 private:
  Observable<Award> Purchase(const std::string& store_item_id, bool return_reward);
  Observable<AwardItemsEvent> Send(const std::string& store_item_id, bool return_reward);
  // Brings what the purchase has changed.
  Observable<Unit> Settle(bool return_reward);
  // What has been paid for does not fail any more, nor hold the player for long.
  Observable<Unit> Refresh(const Observable<Unit>& refresh, void (StoreUpdates::*go_on)());
  // What was refused may have been out of date.
  void UpdateOffers();
  int CountBought(const std::string& store_item_id) const;

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IErrorService> errors_{this};
  Need<IGameLogger> logger_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IMetricsService> metrics_{this};
  Need<IUILocationService> location_{this};
  Need<PlayerRequests, DrawnProfile::Latest> requests_{this};
  Need<PressedPack> pressed_pack_{this};
  Need<StoreUpdates> updates_{this};
};

}  // namespace OrvikGames::Tamsic
