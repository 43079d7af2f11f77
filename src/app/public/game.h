#pragma once

#include "engine/runtime/engine.h"

namespace OrvikGames::Tamsic {

// The game, as players and tests start it.
GameDefinition TamsicGame();

}  // namespace OrvikGames::Tamsic
