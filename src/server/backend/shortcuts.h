#pragma once

#include "call.h"

namespace OrvikGames::Tamsic::Server {

// What it is that a developer does not care to play for.
void Take(Call& call, Shortcut shortcut);

}  // namespace OrvikGames::Tamsic::Server
