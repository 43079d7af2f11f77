#pragma once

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

// Buys what the store sells, one thing after the other. It goes on when nobody listens any more, since the backend may
// have heard of it. Whoever wants the same thing meanwhile hears only the end. If no answer came, or a refusal, a new
// profile tells what came of it before the purchase ends: so neither a second press nor a bad network pays for two.
class StorePurchases final : public IDisposable, public HasNeeds {
 public:
  using Award = Shared<const AwardItemsEvent>;

  // See IStoreService::PurchaseItem().
  Observable<Award> Buy(const std::string& store_item_id, bool return_reward);
  // Brings the busy indicator and reports failures, after which it just ends.
  Observable<Unit> BuyFromCardShop(const CardShopItem& item);

  void Dispose() override { purchases_.Dispose(); }

 private:
  template <class T>
  Observable<T> InTurn(const std::string& item, const Observable<T>& purchase);
  Observable<Award> Purchase(const std::string& store_item_id, bool return_reward);
  Observable<Award> Send(const std::string& store_item_id, bool return_reward);
  // Brings what the purchase has changed.
  Observable<Award> Settle(const Award& award, bool return_reward);
  // What has been paid for does not fail any more.
  Observable<Unit> Refresh(const Observable<Unit>& refresh, void (StoreUpdates::*go_on)());
  // After a failure, which may be that of the answer alone.
  Observable<Unit> LookWhatCameOfIt();
  int CountBought(const std::string& store_item_id) const;

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IErrorService> errors_{this};
  Need<IGameLogger> logger_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IMetricsService> metrics_{this};
  Need<IUILocationService> location_{this};
  Need<StoreUpdates> updates_{this};

  // What is being bought, if anything is.
  Property<std::string> under_way_;
  Subscriptions purchases_;
};

}  // namespace OrvikGames::Tamsic
