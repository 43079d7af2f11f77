#include "battle/install.h"

#include "engine/devgui/cheat.h"
#include "engine/scene/installation.h"

#include "connection/battle_service.h"
#include "reconnect/battle_reconnect_service.h"

namespace OrvikGames::Tamsic {

void InstallBattle(Installation& game) {
  game.Single<BattleService>().As<IBattleService, IConfigProvider>();
  game.Instance(Cheat::Panel("Vaultor", &BattleService::CheatUI));
  game.Single<BattleReconnectService>().As<IBattleReconnectService, IConfigProvider>();
}

}  // namespace OrvikGames::Tamsic
