#include "pack_requests.h"

#include "api/i_gacha_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "engine/text/format.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "game/state/game_state_repository.h"
#include "platform/i_metrics_service.h"

#include "award_reveals.h"

namespace OrvikGames::Tamsic {
namespace {

// The menu first plays what a new profile brings, which may take a while.
constexpr Duration patience_with_screen = 10s;

}  // namespace

Observable<Unit> PackRequests::Unlock(int slot_index) {
  return Send([=, this] {
    return api_->Gacha().UnlockCardPack({ToText(slot_index)}) | FlatMap([this](Unit) { return Refresh(); }) |
           UseLoadingCounter(*loading_);
  });
}

Observable<Unit> PackRequests::Skip(int slot_index) {
  return Send([=, this] {
    return api_->Gacha().SkipUnlockTimer({ToText(slot_index)}) | FlatMap([this](Unit) { return Refresh(); }) |
           UseLoadingCounter(*loading_);
  });
}

// The cards are shown while the profile is still on its way.
Observable<Unit> PackRequests::Open(int slot_index) {
  const auto show = [this](const AwardItemsEvent& award) {
    routines_->StartRoutine(reveals_->Reveal(std::make_shared<AwardItemsEvent>(award)));
  };
  return Send([=, this] {
    metrics_->StartTimer(Metric::GachaOpen);
    return api_->Gacha().OpenUserCardPack({ToText(slot_index), /*return_reward=*/true}) | UseLoadingCounter(*loading_) |
           Do(show) | FlatMap([this](const auto&) { return Refresh(); });
  });
}

Observable<Unit> PackRequests::Send(std::function<Observable<Unit>()> request) {
  return Defer([this, request] {
    if (std::exchange(is_under_way_, true)) return Empty<Unit>();
    return request() | Catch([this](const std::exception_ptr& error) { return Explain(error); }) |
           Finally([this] { GoOnWhenShown(); });
  });
}

// Perhaps only the answer was lost, so that a new profile comes before the next try.
Observable<Unit> PackRequests::Explain(const std::exception_ptr& error) const {
  metrics_->CancelTimer(Metric::GachaOpen);
  const auto refresh = [this](Unit) { return Refresh() | UseLoadingCounter(*loading_); };
  return errors_->ReportException(error) | FlatMap(refresh) | Filter([](Unit) { return false; });
}

Observable<Unit> PackRequests::Refresh() const {
  return repository_->RefreshPlayerProfile();
}

// The menu shows each new profile in turn.
void PackRequests::GoOnWhenShown() {
  const auto latest = PresentValue(repository_->LatestPlayerProfile());
  const auto is_latest = [latest](const Shared<const PlayerProfile>& profile) { return !latest || profile == *latest; };
  const Observable<Unit> shown = repository_->PlayerProfile() | Filter(is_latest) | ToUnit();
  screen_.Set((Merge(shown, Timer(patience_with_screen)) | First()).Subscribe([this] { is_under_way_ = false; }));
}

}  // namespace OrvikGames::Tamsic
