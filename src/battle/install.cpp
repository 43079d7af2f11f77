/*
 * Registers the battle connection and the reconnect feature with the game's installation.
 */
#include "battle/install.h"

#include "engine/devgui/cheat.h"
#include "engine/scene/installation.h"

#include "connection/battle_service.h"
#include "reconnect/battle_reconnect_service.h"
#include "reconnect/battle_reconnect_view_model.h"

namespace OrvikGames::Tamsic {

void InstallBattle(Installation& game) {
  // One BattleService stands behind both interfaces, so its users share the same connection state.
  game.Single<BattleService>().As<IBattleService, IConfigProvider>();
  game.Instance(Cheat::Panel("Vaultor", &BattleService::CheatUI));
  game.Components<BattleReconnectViewModel>();
  game.Single<BattleReconnectService>().As<IBattleReconnectService, IConfigProvider>();
  // The model comes from IBattleReconnectService, which the line above registers, and is requested
  // under this id.
  game.PerRequest(&IBattleReconnectService::CreateBattleReconnectModel).WithId("BattleReconnect");
}

}  // namespace OrvikGames::Tamsic
