#include "frontend/events/battlepass/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/battlepass/battlepass_screens.h"

namespace OrvikGames::Tamsic {

void InstallBattlepass(Installation& game) {
  game.Single<BattlepassScreens>();
}

}  // namespace OrvikGames::Tamsic
