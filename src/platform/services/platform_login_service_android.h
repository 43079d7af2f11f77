/*
 * Signs a player in through IGamesSignIn and keeps him signed in. Authenticate starts a request
 * together with a timer of patience, and either of them leads to OnAnswer, which sets logged_in_
 * and arms the renewal that calls Authenticate again. SignOut clears all three slots, so no late
 * answer signs the player in again.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/subject.h"
#include "platform/i_platform_login_service.h"

namespace OrvikGames::Tamsic {

class IErrorService;
class IGameConfig;
class IGamesSignIn;
class IDevice;
class TextTables;
struct PlatformOptions;

// The sign-in of Android phones. While somebody is signed in, his token is renewed every hour.
class PlatformLoginServiceAndroid final : public IPlatformLoginService, public IDisposable, public HasNeeds {
 public:
  void Initialise() override;
  bool HasIdentities() const override { return true; }
  Observable<bool> LoggedIn() const override { return logged_in_; }
  bool AutoLogin() const override { return false; }
  bool CanLogout() const override { return true; }
  std::optional<AccountToken> IdToken() const override;
  // When somebody is signed in already, a call that is not silent signs him out.
  void Login(bool silent) override;
  void RefreshTokens() override;
  std::string GetName() const override;
  Shared<const Sprite> GetPlatformIcon() const override;

  void Dispose() override { renewal_.Dispose(), patience_.Dispose(), answer_.Dispose(); }

 private:
  bool IsSignedIn() const;
  void Authenticate();
  // May run twice for one attempt: with false when the patience ends, then with the late answer.
  void OnAnswer(bool success);
  void SignOut();

  Need<IGamesSignIn> sign_in_{this};
  Need<IGameConfig> game_config_{this};
  Need<IErrorService> errors_{this};
  Need<const PlatformOptions> options_{this};
  Need<const IDevice> device_{this};
  Need<const TextTables> texts_{this};

  Property<bool> logged_in_;
  // Keeps Login and RefreshTokens from starting a second request.
  bool awaiting_login_ = false;
  SubscriptionSlot renewal_, patience_, answer_;
};

}  // namespace OrvikGames::Tamsic
