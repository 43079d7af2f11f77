#include "game/state/player_requests.h"

#include <utility>

#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

// The menu first plays what a new profile brings, which may take a while.
constexpr Duration patience_with_screen = 10s;

}  // namespace

Observable<Unit> PlayerRequests::Send(const Observable<Unit>& request) {
  if (std::exchange(is_under_way_, true)) return Empty<Unit>();
  return request | Catch([this](const std::exception_ptr& error) { return Explain(error); }) |
         Finally([this] { GoOnWhenShown(); }) | PublishLast() | Connect(requests_);
}

Observable<Unit> PlayerRequests::Explain(const std::exception_ptr& error) const {
  const auto refresh = [this](Unit) { return repository_->RefreshPlayerProfile() | UseLoadingCounter(*loading_); };
  return errors_->ReportException(error) | FlatMap(refresh) | Filter([](Unit) { return false; });
}

// The menu shows each new profile in turn.
void PlayerRequests::GoOnWhenShown() {
  if (follows_latest_) {
    is_under_way_ = false;
    return;
  }
  const auto latest = PresentValue(repository_->LatestPlayerProfile());
  const auto is_latest = [latest](const Shared<const PlayerProfile>& profile) { return !latest || profile == *latest; };
  const Observable<Unit> shown = repository_->PlayerProfile() | Filter(is_latest) | ToUnit();
  screen_.SubscribeTo(Merge(shown, Timer(patience_with_screen)) | First(), [this] { is_under_way_ = false; });
}

}  // namespace OrvikGames::Tamsic
