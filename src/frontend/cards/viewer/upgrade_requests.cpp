#include "upgrade_requests.h"

#include "api/i_items_api.h"
#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/request_operators.h"
#include "platform/i_metrics_service.h"

namespace OrvikGames::Tamsic {

// The profile that tells of the last tap brings the next level, perhaps also after a failure: only the answer was lost.
void UpgradeRequests::OnInitialise() {
  const auto note_level = [this](bool is_due) {
    if (!is_due) taps_.Begin();
  };
  profiles_ = (requests_->IsProfileDue() | Skip(1)).Subscribe(note_level);
}

Observable<Unit> UpgradeRequests::Upgrade(const std::string& card_id) {
  if (taps_.TakesTap()) return Empty<Unit>();
  const auto buy = [this, card_id] {
    metrics_service_->StartTimer(Metric::CardUpgrade);
    return api_->Items().Upgrade({card_id});
  };
  const auto refresh = [this](const auto&) { return requests_->AwaitProfile(); };
  // The player may have been let go before that has come.
  const auto await_level = [this](Unit) {
    return requests_->IsProfileDue() | Filter(std::logical_not()) | First() | ToUnit();
  };
  return requests_->Send(Defer(buy) | FlatMap(refresh) | UseLoadingCounter(*loading_counter_) |
                         Do([this](Unit) { metrics_service_->StopTimer(Metric::CardUpgrade); }) |
                         DoOnError([this](const auto&) { metrics_service_->CancelTimer(Metric::CardUpgrade); })) |
         FlatMap(await_level);
}

}  // namespace OrvikGames::Tamsic
