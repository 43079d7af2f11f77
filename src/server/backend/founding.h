#pragma once

#include "call.h"

namespace OrvikGames::Tamsic::Server {

// Fills an empty state with the four local players, and with the extras and clans among whom they live.
void Populate(const Call& founding);

}  // namespace OrvikGames::Tamsic::Server
