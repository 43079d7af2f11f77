#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class IGameLogger;
class ITamsicApi;
class Lifecycle;

// Keeps the store and the card shop fresh: when an offer has ended, when the card shop has changed, when the player
// comes back after a while, and when somebody else plays.
class StoreUpdates final : public IDisposable, public HasNeeds {
 public:
  // These yield when the answer has come.
  Observable<Unit> RefreshStoreItems();
  Observable<Unit> RefreshCardShopItems();
  // The same for whoever does not wait. They go on until they have succeeded.
  void UpdateStoreItems();
  void UpdateCardShopItems();

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;
  void FollowFocus(bool is_focused);

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IGameLogger> logger_{this};
  Need<Lifecycle> lifecycle_{this};
  Need<const Clock> clock_{this};

  Instant away_since_;
  Subject<Unit> store_items_wanted_, card_shop_items_wanted_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
