#include "pack_requests.h"

#include "api/i_gacha_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_events.h"
#include "engine/reactive/reactive.h"
#include "engine/text/format.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/requests/request_operators.h"
#include "game/state/game_state_repository.h"
#include "platform/i_metrics_service.h"

#include "award_reveals.h"

namespace OrvikGames::Tamsic {

Observable<Unit> PackRequests::Unlock(int slot_index) {
  return requests_->Send(Defer([=, this] { return api_->Gacha().UnlockCardPack({ToText(slot_index)}); }) |
                         FlatMap([this](Unit) { return Refresh(); }) | UseLoadingCounter(*loading_));
}

Observable<Unit> PackRequests::Skip(int slot_index) {
  return requests_->Send(Defer([=, this] { return api_->Gacha().SkipUnlockTimer({ToText(slot_index)}); }) |
                         FlatMap([this](Unit) { return Refresh(); }) | UseLoadingCounter(*loading_));
}

// The cards are shown while the profile is still on its way.
Observable<Unit> PackRequests::Open(int slot_index) {
  const auto open = [=, this] {
    metrics_->StartTimer(Metric::GachaOpen);
    return api_->Gacha().OpenUserCardPack({ToText(slot_index), /*return_reward=*/true});
  };
  const auto show = [this](const AwardItemsEvent& award) {
    routines_->StartRoutine(reveals_->Reveal(std::make_shared<AwardItemsEvent>(award)));
  };
  return requests_->Send(Defer(open) | DoOnError([this](const auto&) { metrics_->CancelTimer(Metric::GachaOpen); }) |
                         UseLoadingCounter(*loading_) | Do(show) | FlatMap([this](const auto&) { return Refresh(); }));
}

Observable<Unit> PackRequests::Refresh() const {
  return repository_->RefreshPlayerProfile();
}

}  // namespace OrvikGames::Tamsic
