#pragma once

#include "call.h"

namespace OrvikGames::Tamsic::Server {

// Fills an empty state with the local players, and with the extras and clans among whom they live.
void Populate(const Call& founding);
// Adds the players that a state from before their time lacks, and what they have been given since.
void BringUpToDate(Call& call);

}  // namespace OrvikGames::Tamsic::Server
