#pragma once

#include <optional>
#include <string>

#include "engine/runtime/engine.h"
#include "foundation/config/config_overrides.h"

namespace OrvikGames::Tamsic {

struct GameOptions {
  ConfigOverrides config_overrides = {};
  // Which of the local server's players a first launch begins as without being asked, and who the sign-in stands for;
  // see LocalPlayers.
  std::optional<std::string> player = {};
  // Nobody is there to be asked: a first launch begins as that player, or as `past`.
  bool is_unattended = false;
  // How far the local server's clock is ahead, at least; see BackendOptions.
  int days_ahead = 0;
  // The local server sends its players to the port that knows only the first generation of the battle protocol.
  bool legacy_battles = false;
  // See BackendOptions.
  bool has_lively_extras = false;
};

// The client, as the engine runs it: for the program itself, and for tests that play it.
GameDefinition TamsicGame(GameOptions options = {});

}  // namespace OrvikGames::Tamsic
