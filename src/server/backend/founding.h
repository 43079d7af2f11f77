#pragma once

#include "call.h"

namespace OrvikGames::Tamsic::Server {

// Fills an empty state with the local players, and with the extras and clans among whom they live.
void Populate(const Call& founding);
// Those who are not there in a state from before their time.
void AddLatecomers(Call& call);

}  // namespace OrvikGames::Tamsic::Server
