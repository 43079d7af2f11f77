#pragma once

#include <functional>
#include <string>

#include "call.h"

// What the extras do of their own accord: they answer who writes to their clan, or asks to join it.
namespace OrvikGames::Tamsic::Server {

// Whichever is due; none if nothing is.
std::function<void(Call& call)> NextDeedOfExtras(const Call& call);

// Null if the player is in no clan, or alone with other players.
const Player* HighestExtraBeside(const Call& call, const Player& player);
// Lets the player in if he can still come, and forgets the request in any case.
void GrantRequest(Call& call, const std::string& clan_id, const std::string& player_id);

}  // namespace OrvikGames::Tamsic::Server
