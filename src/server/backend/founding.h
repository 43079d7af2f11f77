#pragma once

#include "call.h"

namespace OrvikGames::Tamsic::Server {

// Fills an empty state with the local players, and with the extras and clans among whom they live.
void Populate(const Call& founding);
// All but this one, who has come to the world later.
void AddClanless(Call& call);

}  // namespace OrvikGames::Tamsic::Server
