/*
 * Carries the music and sound switches over into the saved settings.
 */
#include "startup/state/game_state_repository.h"

#include "startup/settings/i_game_config.h"

namespace OrvikGames::Tamsic {

void GameStateRepository::Initialise(IGameConfig& game_config) {
  // The member pointer selects the setting, so one function serves both. The closures keep a
  // reference to the config, which must outlive the subscriptions.
  const auto save_as = [&game_config](bool PersistentGameConfig::*setting) {
    return [&game_config, setting](bool value) {
      game_config.Change().*setting = value;
      game_config.Save();
    };
  };
  music_enabled_.Subscribe(save_as(&PersistentGameConfig::music_enabled)).AddTo(subscriptions_);
  sfx_enabled_.Subscribe(save_as(&PersistentGameConfig::sfx_enabled)).AddTo(subscriptions_);
}

}  // namespace OrvikGames::Tamsic
