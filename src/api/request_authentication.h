#pragma once

#include <exception>
#include <functional>
#include <string>

#include "engine/reactive/subject.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

// Neither of its tokens is ever logged.
struct AuthToken {
  std::string refresh_token;  // the key to the account
  std::string access_token;   // the ticket of the session
  Instant access_token_expires_at;
};

// Holds the session, and renews it before it ends.
class RequestAuthentication final : public IDisposable {
 public:
  using RefreshFunc = std::function<Observable<AuthToken>(const AuthToken& token)>;

  explicit RequestAuthentication(RefreshFunc refresh) : refresh_(std::move(refresh)) {}

  // The present token, then each new one.
  Observable<AuthToken> AuthTokens() const { return auth_token_source_; }
  // The same for those that hold a session. Fails as soon as a renewal does, so that nobody waits for ever.
  Observable<std::string> AccessToken() const;

  // Ends a renewal that is under way, whose answer might belong to another account.
  void SetAuthToken(AuthToken token);
  // Leads to a renewal, unless there has been one since. Many calls find out at once that the session has ended, and
  // each new one might end that of the others.
  void ClearAccessToken(const std::string& refused);
  // Leads to a renewal in any case.
  void ExpireAcccessToken();

  // There is no session to be had just now. Those who wait hear the error, and the next renewal comes after a pause.
  void BackOff(const std::exception_ptr& error);
  // The backend has accepted the session, so the next pause is a short one again.
  void ResetBackOff() { pause_ = shortest_pause; }

  void Dispose() override;

 private:
  static constexpr Duration shortest_pause = 1s, longest_pause = 16s;

  AuthToken WithoutSession() const { return {auth_token_source_.Value().refresh_token}; }

  const RefreshFunc refresh_;
  BehaviourSubject<AuthToken> auth_token_source_{AuthToken()};
  Subject<std::exception_ptr> failures_;
  Duration pause_ = shortest_pause;
  bool is_pausing_ = false;
  // What the session waits for: its end, the end of a pause, or the answer to its renewal.
  SubscriptionSlot next_step_;
};

}  // namespace OrvikGames::Tamsic
