/*
 * Stands in as a login service with which nobody is ever signed in: there is no token, no identity
 * and no way to log out.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "platform/i_platform_login_service.h"
#include "platform/platform_options.h"

namespace OrvikGames::Tamsic {

// Where there is no service to sign in to.
class PlatformLoginServiceDummy final : public IPlatformLoginService, public HasNeeds {
 public:
  void Initialise() override {}
  bool HasIdentities() const override { return false; }
  Observable<bool> LoggedIn() const override { return logged_in_; }
  bool AutoLogin() const override { return false; }
  bool CanLogout() const override { return false; }
  std::optional<AccountToken> IdToken() const override { return {}; }
  // Nothing else sets logged_in_, so it never turns true. ForceSet is used as in the Android
  // service after a failed sign-in, where the value may be false already.
  void Login(bool) override { logged_in_.ForceSet(false); }
  void RefreshTokens() override {}
  std::string GetName() const override { return "Dummy Service"; }
  Shared<const Sprite> GetPlatformIcon() const override { return options_->default_platform_icon; }

 private:
  Need<const PlatformOptions> options_{this};
  Property<bool> logged_in_;
};

}  // namespace OrvikGames::Tamsic
