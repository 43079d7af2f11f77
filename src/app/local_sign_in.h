#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "platform/i_platform_login_service.h"
#include "platform/platform_options.h"

namespace OrvikGames::Tamsic {

class IApiProvider;
struct Folders;
struct GameOptions;

// Desktops have no sign-in for games. So that it can be tried there, the local server's players have identities, and
// this is signed in as one of them. With any other backend nobody can sign in.
class LocalSignIn final : public IPlatformLoginService, public HasNeeds {
 public:
  void Initialise() override {}
  bool HasIdentities() const override;
  Observable<bool> LoggedIn() const override { return logged_in_; }
  bool AutoLogin() const override { return false; }
  bool CanLogout() const override { return true; }
  std::optional<AccountToken> IdToken() const override;
  void Login(bool silent) override;
  void RefreshTokens() override {}
  std::string GetName() const override { return "Tamsic"; }
  Shared<const Sprite> GetPlatformIcon() const override { return platform_options_->default_platform_icon; }

 private:
  Need<const IApiProvider> api_{this};
  Need<const Folders> folders_{this};
  Need<const GameOptions> options_{this};
  Need<const PlatformOptions> platform_options_{this};

  Property<bool> logged_in_;
};

}  // namespace OrvikGames::Tamsic
