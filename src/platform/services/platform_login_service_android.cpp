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

// The library also knows whoever was signed in before the game began anew within the same process.
bool PlatformLoginServiceAndroid::IsSignedIn() const {
  return logged_in_.Value() && sign_in_->IsAuthenticated();
}

std::optional<AccountToken> PlatformLoginServiceAndroid::IdToken() const {
  if (!IsSignedIn()) return {};
  return AccountToken{.source = "googleplay", .token = sign_in_->IdToken(), .identity = {}};
}

void PlatformLoginServiceAndroid::Login(bool silent) {
  errors_->AddContextLog("PlatformLoginServiceAndroid::Login");
  if (silent && game_config_->Current().platform_logins_shown >= options_->login_attempt_limit) return;
  if (IsSignedIn()) {
    if (!silent) SignOut();
    return;
  }
  if (awaiting_login_) return;
  if (silent) ++game_config_->Change().platform_logins_shown;
  Authenticate();
}

// Who takes longer than the game's patience to choose an account is signed in all the same.
void PlatformLoginServiceAndroid::Authenticate() {
  awaiting_login_ = true;
  patience_.SubscribeTo(Timer(sign_in_patience), [this] { OnAnswer(false); });
  answer_.SubscribeTo(
      sign_in_->Authenticate() | Catch([](const std::exception_ptr&) { return Return(false); }) | First(),
      [this](bool success) { OnAnswer(success); });
}

void PlatformLoginServiceAndroid::OnAnswer(bool success) {
  errors_->AddContextLog("PlatformLoginServiceAndroid::Login",
                         IErrorService::Pairs{{"success", success ? "True" : "False"}});
  awaiting_login_ = false;
  patience_.Clear();
  if (success) game_config_->Change().platform_logins_shown = 0;
  // A renewal also fails while the phone is offline. That signs nobody out, and the next one may succeed.
  const bool is_signed_in = success || IsSignedIn();
  renewal_.Clear();
  if (!is_signed_in) return logged_in_.ForceSet(false);
  renewal_.SubscribeTo(Timer(token_life), [this] { Authenticate(); });
  logged_in_.Set(true);
}

void PlatformLoginServiceAndroid::SignOut() {
  awaiting_login_ = false;
  for (SubscriptionSlot* const under_way : {&renewal_, &patience_, &answer_}) under_way->Clear();
  sign_in_->SignOut();
  logged_in_.Set(false);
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
