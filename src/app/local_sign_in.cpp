#include "local_sign_in.h"

#include "api/i_api_provider.h"
#include "app/game.h"
#include "server/local_server.h"

namespace OrvikGames::Tamsic {

bool LocalSignIn::AutoLogin() const {
  return options_->player || options_->is_unattended;
}

std::optional<AccountToken> LocalSignIn::IdToken() const {
  if (!logged_in_.Value() || !LocalServer::CanBeAt(api_->APIRoot())) return {};
  return LocalPlayers::IdentityOf(options_->player.value_or(LocalPlayers::past_tutorial));
}

void LocalSignIn::Login(bool silent) {
  logged_in_.Set(silent || !logged_in_.Value());
}

}  // namespace OrvikGames::Tamsic
