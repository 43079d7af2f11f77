#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IErrorService;
class ILoadingCounter;
class IMetricsService;
class ITamsicApi;

// Buys levels, one at a time: the next can be bought once a newer profile tells what came of the last. So neither a
// second press nor a lost answer pays for two.
class UpgradeRequests final : public HasNeeds {
 public:
  // Yields when the card has its new level. If it does not get one, the player is told why, and the stream just ends.
  Observable<Unit> Upgrade(const std::string& card_id);

 private:
  Observable<Unit> Buy(const std::string& card_id);
  Observable<Unit> Refresh() const;

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> game_state_repository_{this};
  Need<ILoadingCounter> loading_counter_{this};
  Need<IErrorService> error_service_{this};
  Need<IMetricsService> metrics_service_{this};

  bool is_under_way_ = false;
};

}  // namespace OrvikGames::Tamsic
