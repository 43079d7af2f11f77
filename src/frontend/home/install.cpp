/*
 * Registers the home screen's service, battle screen model factory and view models, then lets the
 * flights add theirs.
 */
#include "frontend/home/install.h"

#include "engine/scene/installation.h"
#include "frontend/home/flights/install.h"

#include "basic_summary_view_model.h"
#include "battle_screen_service.h"
#include "battle_screen_view_model.h"

namespace OrvikGames::Tamsic {

void InstallHome(Installation& game) {
  // One instance answers for both the class and its interface.
  game.Single<BattleScreenService>().As<BattleScreenService, IBattleScreenService>();
  game.PerRequest(&BattleScreenService::CreateBattleScreenModel).WithId("BattleScreen");
  game.Components<BasicSummaryViewModel, BattleScreenViewModel>();
  InstallFlights(game);
}

}  // namespace OrvikGames::Tamsic
