#include "frontend/clans/battles/install.h"

#include "engine/scene/installation.h"
#include "frontend/clans/battles/friendly_battles.h"

namespace OrvikGames::Tamsic {

void InstallClanBattles(Installation& game) {
  game.Single<FriendlyBattles>().As<FriendlyBattles, IFriendlyBattles>();
}

}  // namespace OrvikGames::Tamsic
