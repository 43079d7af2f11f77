#pragma once

#include "api/records/player_profile.h"

namespace OrvikGames::Tamsic {

// Whether the role that the player has in his clan lets him do something there.
inline bool HasClanRight(const PlayerProfile& player, ClanPower ClanPermissions::*right) {
  return !player.ClanId().empty() && player.clan->clan.Power() >= player.clan->archetype.permissions.*right;
}

// Whether the player looks after the inbox and the chat of his clan.
inline bool IsClanOfficer(const PlayerProfile& player) {
  return HasClanRight(player, &ClanPermissions::min_requests_power);
}

}  // namespace OrvikGames::Tamsic
