/*
 * Registers one FriendlyBattles under its own type and its interface, the request model under
 * "BattleRequest", and the view that shows it.
 */
#include "frontend/clans/battles/install.h"

#include "engine/scene/installation.h"
#include "frontend/clans/battles/friendly_battles.h"

#include "battle_request_view_model.h"

namespace OrvikGames::Tamsic {

void InstallClanBattles(Installation& game) {
  game.Single<FriendlyBattles>().As<FriendlyBattles, IFriendlyBattles>();
  game.PerRequest(&FriendlyBattles::CreateBattleRequestModel).WithId("BattleRequest");
  game.Components<BattleRequestViewModel>();
}

}  // namespace OrvikGames::Tamsic
