#pragma once

#include "engine/reactive/observable.h"
#include "game/settings/persistent_game_config.h"

namespace OrvikGames::Tamsic {

// The settings and accounts of this device. Nothing else reads or writes their file.
//
//   if (game_config.Current().music_enabled) ...
//   game_config.Change().selected_language = "German";
class IGameConfig {
 public:
  virtual ~IGameConfig() = default;

  // The defaults until they have been loaded.
  virtual const PersistentGameConfig& Current() const = 0;
  // For a change that is made right now. It is saved a second after the last one, or earlier if the game is paused or
  // ends.
  virtual PersistentGameConfig& Change() = 0;

  // These two begin with the call, and yield when they are done. Before a load, saving writes nothing: the defaults
  // must not take the place of the player's file.
  virtual Observable<Unit> Save() = 0;
  // A damaged file is set aside, and counts as none. One that cannot be read at all fails the load.
  virtual Observable<Unit> Load() = 0;
  // Yields as soon as a load has succeeded, or at once if one has.
  virtual Observable<Unit> Loaded() const = 0;
};

}  // namespace OrvikGames::Tamsic
