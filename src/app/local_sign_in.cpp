#include "local_sign_in.h"

#include "api/i_api_provider.h"
#include "app/game.h"
#include "game/settings/i_game_config.h"
#include "server/local_server.h"

namespace OrvikGames::Tamsic {

std::optional<AccountToken> LocalSignIn::IdToken() const {
  if (!logged_in_.Value() || !LocalServer::CanBeAt(api_->APIRoot())) return {};
  return LocalPlayers::IdentityOf(options_->player.value_or(LocalPlayers::past_tutorial));
}

// Like that of a phone, it does not come back by itself after the player has signed out for good.
void LocalSignIn::Login(bool silent) {
  PersistentGameConfig& settings = game_config_->Change();
  if (silent && settings.platform_logins_shown >= platform_options_->login_attempt_limit) return;
  settings.platform_logins_shown = 0;
  logged_in_.Set(silent || !logged_in_.Value());
}

}  // namespace OrvikGames::Tamsic
