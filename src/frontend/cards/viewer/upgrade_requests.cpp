#include "upgrade_requests.h"

#include "api/i_items_api.h"
#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/request_operators.h"
#include "game/state/game_state_repository.h"
#include "platform/i_metrics_service.h"

namespace OrvikGames::Tamsic {

Observable<Unit> UpgradeRequests::Upgrade(const std::string& card_id) {
  const auto buy = [this, card_id] {
    metrics_service_->StartTimer(Metric::CardUpgrade);
    return api_->Items().Upgrade({card_id});
  };
  const auto refresh = [this](const auto&) { return game_state_repository_->RefreshPlayerProfile(); };
  return requests_->Send(Defer(buy) | FlatMap(refresh) | UseLoadingCounter(*loading_counter_) |
                         Do([this](Unit) { metrics_service_->StopTimer(Metric::CardUpgrade); }) |
                         DoOnError([this](const auto&) { metrics_service_->CancelTimer(Metric::CardUpgrade); }));
}

}  // namespace OrvikGames::Tamsic
