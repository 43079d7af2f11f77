#pragma once

#include "api/records/player_profile.h"

namespace OrvikGames::Tamsic {

// Whether the player looks after the inbox and the chat of his clan.
inline bool IsClanOfficer(const PlayerProfile& player) {
  return player.clan && player.clan->clan.Power() >= player.clan->archetype.permissions.min_requests_power;
}

}  // namespace OrvikGames::Tamsic
