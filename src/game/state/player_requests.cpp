/*
 * Lets one request run at a time, guarded by is_under_way_ and is_profile_due_. Send() and
 * SendInTurn() both start work through Begin(), which raises the first flag; GoOnWhenShown()
 * lowers it again, at once or when the menu has caught up. AwaitProfile() raises the second, which
 * stays up until the refresh yields, even if the caller was let go earlier.
 */
#include "game/state/player_requests.h"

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
  if (is_under_way_.Value()) return Empty<Unit>();
  if (is_profile_due_.Value()) {
    // The new request is not sent here. Only the profile is asked for, still under the old thing_,
    // so that SendInTurn() can tell what the open question is about.
    return Begin(thing_, repository_->AskForPlayerProfile() | Filter([](Unit) { return false; }) |
                             UseLoadingCounter(*loading_) | UseErrorService(*errors_));
  }
  return Begin("", request | Catch([this](const std::exception_ptr& error) { return Explain(error); }));
}

Observable<Unit> PlayerRequests::SendInTurn(const std::string& thing, const Observable<Unit>& request) {
  const auto look = [this](const std::exception_ptr& error) {
    return AwaitProfile() | Do([error](Unit) { std::rethrow_exception(error); });
  };
  return Defer([=, this] {
    const bool is_under_way = is_under_way_.Value();
    if (!is_under_way && !is_profile_due_.Value()) return Begin(thing, request | Catch(look));
    // Compared before the wait, since thing_ may name another request afterwards. A different
    // thing starts over from the top, because another waiter may have taken the turn first.
    const auto go_on = [=, this, is_same = thing == thing_](Unit) {
      return is_same || requests_.IsDisposed() ? Empty<Unit>() : SendInTurn(thing, request);
    };
    const Observable<Unit> news = is_under_way ? is_under_way_ | Filter(std::logical_not()) | First() | ToUnit()
                                               : Begin(thing_, repository_->AskForPlayerProfile());
    return news | FlatMap(go_on);
  });
}

void PlayerRequests::Forget(const std::string& thing) {
  if (thing_ == thing) thing_.clear();
}

Observable<Unit> PlayerRequests::AwaitProfile() {
  const auto take = [this] {
    is_profile_due_.Set(false);
    // It may have come late, while nobody waited for it any more.
    if (!is_under_way_.Value()) GoOnWhenShown();
  };
  // Raised before subscribing: if the refresh yielded during the subscription, raising it
  // afterwards would leave it up.
  is_profile_due_.Set(true);
  profile_.SubscribeTo(repository_->RefreshPlayerProfile(), take);
  return repository_->AwaitPlayerProfile();
}

Observable<Unit> PlayerRequests::Begin(const std::string& thing, const Observable<Unit>& request) {
  thing_ = thing;
  is_under_way_.Set(true);
  // Connecting starts the request now and keeps it in requests_, so it does not depend on
  // subscribers; PublishLast() shares its outcome with them.
  return request | Finally([this] { GoOnWhenShown(); }) | PublishLast() | Connect(requests_);
}

// Whoever has waited for the profile already is not held once more.
Observable<Unit> PlayerRequests::Explain(const std::exception_ptr& error) {
  // Captured as the error arrives, since the profile may come while the error is being reported.
  const auto refresh = [this, has_waited = is_profile_due_.Value()](Unit) {
    return has_waited ? Empty<Unit>() : AwaitProfile() | UseLoadingCounter(*loading_);
  };
  return errors_->ReportException(error) | FlatMap(refresh) | Filter([](Unit) { return false; });
}

void PlayerRequests::GoOnWhenShown() {
  if (drawn_ == DrawnProfile::Latest) return is_under_way_.Set(false);
  is_under_way_.Set(true);
  const auto latest = PresentValue(repository_->LatestPlayerProfile());
  const auto is_latest = [latest](const Shared<const PlayerProfile>& profile) { return !latest || profile == *latest; };
  const Observable<Unit> shown = repository_->PlayerProfile() | Filter(is_latest) | ToUnit();
  // If the menu already shows the latest profile, this lets go at once; otherwise the timer does
  // after ten seconds.
  screen_.SubscribeTo(Merge(shown, Timer(patience_with_screen)) | First(), [this] { is_under_way_.Set(false); });
}

}  // namespace OrvikGames::Tamsic
