#include "frontend/clans/install.h"

#include "engine/scene/installation.h"
#include "frontend/clans/clan_power_to_loc_key_mapping.h"

namespace OrvikGames::Tamsic {

void InstallClans(Installation& game) {
  game.Single(FromFile<ClanPowerToLocKeyMapping>("tables/clanPowers"));
}

}  // namespace OrvikGames::Tamsic
