#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/input/tap_series.h"
#include "engine/reactive/observable.h"
#include "game/state/player_requests.h"

namespace OrvikGames::Tamsic {

class ILoadingCounter;
class IMetricsService;
class ITamsicApi;

// Buys levels, one at a time, and no other for taps that follow each other quickly.
class UpgradeRequests final : public HasNeeds {
 public:
  // Yields when the card has its new level. If it does not get one, the player is told why, and the stream just ends.
  Observable<Unit> Upgrade(const std::string& card_id);

 private:
  void OnInitialise() override;

  Need<ITamsicApi> api_{this};
  Need<ILoadingCounter> loading_counter_{this};
  Need<IMetricsService> metrics_service_{this};
  Need<PlayerRequests, DrawnProfile::Latest> requests_{this};

  TapSeries taps_;
  Subscription profiles_;
};

}  // namespace OrvikGames::Tamsic
