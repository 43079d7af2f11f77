#include "local_sign_in.h"

#include "api/i_api_provider.h"
#include "app/game.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "server/local_server.h"

namespace OrvikGames::Tamsic {

bool LocalSignIn::HasIdentities() const {
  return LocalServer::CanBeAt(api_->APIRoot());
}

std::optional<AccountToken> LocalSignIn::IdToken() const {
  if (!logged_in_.Value()) return {};
  return LocalPlayers::IdentityOf(options_->player.value_or(LocalPlayers::past_tutorial));
}

// Like a phone, it knows by itself only who has signed in before, and not out since.
void LocalSignIn::Login(bool silent) {
  if (!HasIdentities()) return logged_in_.ForceSet(false);
  const std::filesystem::path memory = folders_->private_files / "signedIn";
  if (silent) return logged_in_.Set(exists(memory));
  if (logged_in_.Value()) {
    remove(memory);
  } else {
    WriteFile(memory, "");
  }
  logged_in_.Set(!logged_in_.Value());
}

}  // namespace OrvikGames::Tamsic
