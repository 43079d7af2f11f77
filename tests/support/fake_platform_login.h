/*
 * Reports a platform login made up of fields that the test sets. Asking to log in does nothing;
 * the test changes is_logged_in itself.
 */
#pragma once

#include "engine/reactive/reactive.h"
#include "platform/i_platform_login_service.h"

namespace OrvikGames::Tamsic {

// Signed in as whoever the test says.
struct FakePlatformLogin : IPlatformLoginService {
  void Initialise() override {}
  bool HasIdentities() const override { return has_identities; }
  Observable<bool> LoggedIn() const override { return is_logged_in; }
  bool AutoLogin() const override { return false; }
  bool CanLogout() const override { return true; }
  std::optional<AccountToken> IdToken() const override { return token; }
  void Login(bool) override {}
  // Counts the request and leaves the token as it is. A test that plays a renewed token sets it.
  void RefreshTokens() override { ++renewals; }
  std::string GetName() const override { return "Games"; }
  Shared<const Sprite> GetPlatformIcon() const override { return nullptr; }

  // Identities, login and token are independent, so a test sets every one that its case needs.
  bool has_identities = true;
  BehaviourSubject<bool> is_logged_in{false};
  std::optional<AccountToken> token;
  int renewals = 0;
};

}  // namespace OrvikGames::Tamsic
