#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/runtime/engine.h"

namespace OrvikGames::Tamsic {

struct GameOptions {
  // JSON documents that are laid over the configuration, after those of the scene "Entry".
  std::vector<std::string> config_overrides = {};
  // Which of the local server's players a first launch begins as; see LocalPlayers.
  std::optional<std::string> player = {};
  // The local server sends its players to the port that knows only the first generation of the battle protocol.
  bool legacy_battles = false;
};

// The client, as the engine runs it: for the program itself, and for tests that play it.
GameDefinition TamsicGame(GameOptions options = {});

}  // namespace OrvikGames::Tamsic
