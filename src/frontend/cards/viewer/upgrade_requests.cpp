#include "upgrade_requests.h"

#include "api/i_items_api.h"
#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/request_operators.h"
#include "platform/i_metrics_service.h"

namespace OrvikGames::Tamsic {
namespace {

// A double tap is meant once, and the card may have its new level before the second one.
constexpr Duration double_tap = 600ms;

}  // namespace

Observable<Unit> UpgradeRequests::Upgrade(const std::string& card_id) {
  if (!pause_.IsDisposed()) return Empty<Unit>();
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
         FlatMap(await_level) | Finally([this] { pause_ = Timer(double_tap).Subscribe(); });
}

}  // namespace OrvikGames::Tamsic
