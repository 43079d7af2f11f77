/*
 * Gives a data folder without profiles its first one. If a player is chosen or the run is
 * unattended, OnInitialise waits for the settings, and Begin then adds a profile, with a token
 * from ChooseToken if the folder is new. Existing profiles stay as they are.
 */
#include "first_player.h"

#include "api/clusters_config.h"
#include "app/game.h"
#include "engine/log/log.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "game/settings/i_game_config.h"
#include "server/local_server.h"

namespace OrvikGames::Tamsic {

// The launch looks for an account as soon as the settings are there.
void FirstPlayer::OnInitialise() {
  if (!options_->player && !options_->is_unattended) return;
  settings_ = game_config_->Loaded().Subscribe([this] { Begin(); });
}

void FirstPlayer::Begin() {
  const PersistentGameConfig& settings = game_config_->Current();
  // A restoration token alone counts as played in: the new profile then gets an empty token,
  // whatever --player says.
  const bool was_played_in = !settings.profiles.empty() || !settings.restoration_token.empty();
  if (was_played_in && options_->player) {
    Log::Warning("--player does nothing in a data folder that was played in; see --data.");
  }
  if (!settings.profiles.empty()) return;
  // Without a token, the login makes a new account.
  game_config_->Change().profiles = {{.authentication_token = was_played_in ? "" : ChooseToken()}};
}

std::string FirstPlayer::ChooseToken() const {
  const ClustersConfig clusters = PresentValue(ClustersConfig::FromConfigService(*config_)).value_or(ClustersConfig());
  const auto* const cluster = clusters.Find(game_config_->Current().target_cluster);
  if (cluster && LocalServer::CanBeAt(cluster->api_root)) {
    // An unattended run that names no player gets the token of past_tutorial.
    return LocalPlayers::TokenOf(options_->player.value_or(LocalPlayers::past_tutorial));
  }
  if (options_->player) Log::Warning("--player works only with local servers.");
  return "";
}

}  // namespace OrvikGames::Tamsic
