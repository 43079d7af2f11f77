#pragma once

#include <functional>
#include <string>

#include "engine/container/need.h"
#include "engine/reactive/subject.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IErrorService;
class IGameLogger;
class ILoadingCounter;
class IMetricsService;
class ITamsicApi;
class IUILocationService;
class StoreUpdates;
struct AwardItemsEvent;
struct CardShopItem;

// Buys what the store sells, one thing at a time. Whoever wants to buy something meanwhile waits for the end of that,
// and then gets nothing. A purchase that has failed ends when a new profile tells whether it was paid for, so neither a
// second press nor a lost answer pays for two.
class StorePurchases final : public IDisposable, public HasNeeds {
 public:
  // See IStoreService::PurchaseItem().
  Observable<Shared<const AwardItemsEvent>> Buy(const std::string& store_item_id, bool return_reward);
  // Brings the busy indicator and reports failures, after which it just ends.
  Observable<Unit> BuyFromCardShop(const CardShopItem& item);

  void Dispose() override { outcome_.Dispose(); }

 private:
  // `settle` brings what the purchase has changed.
  template <class T>
  Observable<T> OneAtATime(std::function<Observable<T>()> buy, std::function<Observable<Unit>()> settle);
  // What has been paid for does not fail any more.
  Observable<Unit> Refresh(const Observable<Unit>& refresh, void (StoreUpdates::*go_on)());
  void Finish(bool is_settled);

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IErrorService> errors_{this};
  Need<IGameLogger> logger_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IMetricsService> metrics_{this};
  Need<IUILocationService> location_{this};
  Need<StoreUpdates> updates_{this};

  Property<bool> is_free_{true};
  SubscriptionSlot outcome_;
};

}  // namespace OrvikGames::Tamsic
