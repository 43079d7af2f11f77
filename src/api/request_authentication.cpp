/*
 * Keeps the session fresh as a small state machine whose one pending step sits in next_step_.
 * SetAuthToken is its centre: with an access token it waits for the renewal time, with a refresh
 * token alone it calls refresh_, and with neither it schedules nothing. A successful renewal comes
 * back into SetAuthToken, while a failed one goes to BackOff, which pauses and then tries again.
 */
#include "request_authentication.h"

#include <algorithm>

#include "engine/loop/main_loop.h"
#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {
namespace {

// Five minutes before the end. A session that is too short for that would be renewed without cease.
Instant RenewalTime(Instant expires_at, Instant now) {
  constexpr Duration margin = 5min, least_use = 10s;
  // The smallest instant stands for "renew at once" and is handled before the margin would be
  // subtracted from it.
  if (expires_at == Instant::Least()) return now;
  // A session with 60 minutes left is renewed after 55, one with 4 minutes left after 2, and one
  // that has just ended after 10 seconds.
  if (expires_at - margin >= now + least_use) return expires_at - margin;
  return now + std::max((expires_at - now) / 2, least_use);
}

}  // namespace

Observable<std::string> RequestAuthentication::AccessToken() const {
  // Empty tokens are filtered out, so a subscriber waits through a renewal. failures_ keeps no
  // value, so an error reaches those who are subscribed at that moment.
  return Merge(auth_token_source_ | Map(&AuthToken::access_token) |
                   Filter([](const std::string& token) { return !token.empty(); }),
               failures_ | FlatMap([](const std::exception_ptr& error) { return Fail<std::string>(error); }));
}

void RequestAuthentication::SetAuthToken(AuthToken token) {
  is_pausing_ = false;
  next_step_.Clear();
  if (!token.access_token.empty()) {
    MainLoop& loop = MainLoop::Current();
    const Instant due = RenewalTime(token.access_token_expires_at, loop.Clock().Now());
    next_step_.Set([&] { return loop.At(due, [this] { SetAuthToken(WithoutSession()); }); });
  } else if (!token.refresh_token.empty()) {
    // The outcome comes with a later frame, also a failure to even begin: by then the token below has been published.
    const auto renewal = Defer([&] { return refresh_(token); }) |
                         ObserveThrough([](std::function<void()> step) { MainLoop::Current().Post(std::move(step)); });
    next_step_.SubscribeTo(
        renewal, [this](const AuthToken& renewed) { SetAuthToken(renewed); },
        [this](const std::exception_ptr& error) { BackOff(error); });
  }
  auth_token_source_.OnNext(std::move(token));
}

void RequestAuthentication::ClearAccessToken(const std::string& refused) {
  if (auth_token_source_.Value().access_token == refused) SetAuthToken(WithoutSession());
}

void RequestAuthentication::ExpireAcccessToken() {
  AuthToken token = auth_token_source_.Value();
  // With this instant RenewalTime returns now, so the step that drops the access token and renews
  // is due at once.
  token.access_token_expires_at = Instant::Least();
  SetAuthToken(std::move(token));
}

void RequestAuthentication::BackOff(const std::exception_ptr& error) {
  if (!std::exchange(is_pausing_, true)) {
    // Failures in a row wait 1, 2, 4, 8 and then 16 seconds, since pause_ is doubled after its
    // use. Further errors during a pause are passed on but do not lengthen it.
    next_step_.SubscribeTo(Timer(pause_), [this] { SetAuthToken(WithoutSession()); });
    pause_ = std::min(pause_ * 2, longest_pause);
    // Published directly, since SetAuthToken would clear the pause that has just begun and renew
    // at once.
    auth_token_source_.OnNext(WithoutSession());
  }
  failures_.OnNext(error);
}

void RequestAuthentication::Dispose() {
  next_step_.Dispose();
}

}  // namespace OrvikGames::Tamsic
