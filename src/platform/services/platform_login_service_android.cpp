#include "platform_login_service_android.h"

#include <utility>

#include "engine/device/device.h"
#include "engine/localisation/text_tables.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/i_error_service.h"
#include "game/settings/i_game_config.h"
#include "platform/i_games_sign_in.h"
#include "platform/platform_options.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration token_life = 1h;
// The service may never answer, and the player could not try again.
constexpr Duration sign_in_patience = 1min;

}  // namespace

void PlatformLoginServiceAndroid::Initialise() {
  sign_in_->Configure(/*requests_id_token=*/true,
                      game_config_->Current().debug_enabled || device_->Facts().is_debug_build);
  sign_in_->Activate();
}

std::optional<AccountToken> PlatformLoginServiceAndroid::IdToken() const {
  if (!sign_in_->IsAuthenticated()) return {};
  return AccountToken{.source = "googleplay", .token = sign_in_->IdToken(), .identity = {}};
}

void PlatformLoginServiceAndroid::Login(bool silent) {
  errors_->AddContextLog("PlatformLoginServiceAndroid::Login");
  PersistentGameConfig& settings = game_config_->Change();
  if (silent && settings.platform_logins_shown >= options_->login_attempt_limit) return;
  if (awaiting_login_) return;
  if (sign_in_->IsAuthenticated()) {
    if (!silent) SignOut();
    return;
  }
  if (silent) ++settings.platform_logins_shown;
  Authenticate();
}

void PlatformLoginServiceAndroid::Authenticate() {
  awaiting_login_ = true;
  const auto give_up = Timer(sign_in_patience) | Map([](Unit) { return false; });
  answer_.Set(
      (Merge(sign_in_->Authenticate(), give_up) | First()).Subscribe([this](bool success) { OnAnswer(success); }));
}

void PlatformLoginServiceAndroid::OnAnswer(bool success) {
  errors_->AddContextLog("PlatformLoginServiceAndroid::Login",
                         IErrorService::Pairs{{"success", success ? "True" : "False"}});
  awaiting_login_ = false;
  if (success) game_config_->Change().platform_logins_shown = 0;
  renewal_.Set(success ? Timer(token_life).Subscribe([this] { Authenticate(); }) : Subscription());
  logged_in_.OnNext(success);
}

void PlatformLoginServiceAndroid::SignOut() {
  renewal_.Clear();
  sign_in_->SignOut();
  logged_in_.OnNext(false);
}

// Only for whoever is signed in.
void PlatformLoginServiceAndroid::RefreshTokens() {
  if (logged_in_.Value() && !awaiting_login_) Authenticate();
}

std::string PlatformLoginServiceAndroid::GetName() const {
  const std::string* const name = texts_->Find("PLATFORM_GOOGLEPLAY");
  return name ? *name : std::string();
}

Shared<const Sprite> PlatformLoginServiceAndroid::GetPlatformIcon() const {
  return options_->gpgs_icon;
}

}  // namespace OrvikGames::Tamsic
