#include "upgrade_requests.h"

#include "api/i_items_api.h"
#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "game/state/game_state_repository.h"
#include "platform/i_metrics_service.h"

namespace OrvikGames::Tamsic {

Observable<Unit> UpgradeRequests::Upgrade(const std::string& card_id) {
  return Defer([this, card_id] {
    if (std::exchange(is_under_way_, true)) return Empty<Unit>();
    return Buy(card_id) | Finally([this] { is_under_way_ = false; });
  });
}

Observable<Unit> UpgradeRequests::Buy(const std::string& card_id) {
  const auto refresh = [this](const auto&) { return Refresh(); };
  const auto stop_timer = [this](Unit) { metrics_service_->StopTimer(Metric::CardUpgrade); };
  const auto explain = [this, refresh](const std::exception_ptr& error) {
    metrics_service_->CancelTimer(Metric::CardUpgrade);
    // Perhaps only the answer was lost.
    return error_service_->ReportException(error) | FlatMap(refresh) | Filter([](Unit) { return false; });
  };
  metrics_service_->StartTimer(Metric::CardUpgrade);
  return api_->Items().Upgrade({card_id}) | UseLoadingCounter(*loading_counter_) | FlatMap(refresh) | Do(stop_timer) |
         Catch(explain);
}

Observable<Unit> UpgradeRequests::Refresh() const {
  return game_state_repository_->RefreshPlayerProfile() | UseLoadingCounter(*loading_counter_);
}

}  // namespace OrvikGames::Tamsic
