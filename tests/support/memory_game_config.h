/*
 * Keeps two copies of the settings in memory: changes go to the current one, Save copies it to the
 * stored one, and Load copies it back. Changes that were not saved are therefore lost on Load.
 */
#pragma once

#include "engine/reactive/sources.h"
#include "engine/reactive/subject.h"
#include "game/settings/i_game_config.h"

namespace OrvikGames::Tamsic {

// Settings without a file.
struct MemoryGameConfig final : IGameConfig {
  const PersistentGameConfig& Current() const override { return current; }
  PersistentGameConfig& Change() override { return current; }
  Observable<Unit> Save() override {
    stored = current;
    return Return(Unit());
  }
  Observable<Unit> Load() override {
    // Restored before the emission, so listeners already read the loaded values.
    current = stored;
    loaded.Yield({});
    return loaded;
  }
  Observable<Unit> Loaded() const override { return loaded; }

  PersistentGameConfig current, stored;
  LastValueSubject<Unit> loaded;
};

}  // namespace OrvikGames::Tamsic
