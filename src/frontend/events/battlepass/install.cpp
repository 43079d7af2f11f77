/*
 * Registers the battle pass with the game: its two services, the observable models of its widget,
 * its view models, the pools for the rows of its screen, and a cheat.
 */
#include "frontend/events/battlepass/install.h"

#include "engine/devgui/cheat.h"
#include "engine/scene/installation.h"
#include "frontend/events/battlepass/battlepass_progress_widget_view_model.h"
#include "frontend/events/battlepass/battlepass_screens.h"

#include "battlepass_screen_view_model.h"
#include "battlepass_upsell.h"
#include "battlepass_upsell_popup_view_model.h"

namespace OrvikGames::Tamsic {

void InstallBattlepass(Installation& game) {
  game.Single<BattlepassScreens>();
  game.Single<BattlepassUpsell>();
  // The same widget is asked for under two ids: true gives "BattlepassEntry", which can be
  // pressed, and false gives "BattlepassProgress". The flag is captured by value, since the
  // function is called long after the loop has ended.
  for (const bool is_entry : {false, true}) {
    game.PerRequest([is_entry](BattlepassScreens& pass) { return pass.CreateBattlepassProgressWidget(is_entry); })
        .WithId(is_entry ? "BattlepassEntry" : "BattlepassProgress");
  }
  game.Components<BattlepassInfoViewModel, BattlepassProgressWidgetViewModel, BattlepassRewardViewModel,
                  BattlepassScreenViewModel, BattlepassUpsellPopupViewModel>();
  game.Components<BattlepassHeadingViewModel, BattlepassLevelViewModel, BattlepassTierViewModel,
                  BattlepassTreasuryViewModel>();
  // The sizes are what each pool starts with. 16 rewards for 8 tiers make two for each tier;
  // whoever changes one should look at the other.
  BindPool<BattlepassHeadingViewModel::Pool>(game, "events/battlepass/heading", {.initial_size = 2});
  BindPool<BattlepassLevelViewModel::Pool>(game, "events/battlepass/level", {.initial_size = 3});
  BindPool<BattlepassTierViewModel::Pool>(game, "events/battlepass/tier", {.initial_size = 8});
  BindPool<BattlepassRewardViewModel::Pool>(game, "events/battlepass/reward", {.initial_size = 16});
  BindPool<BattlepassTreasuryViewModel::Pool>(game, "events/battlepass/treasury", {.initial_size = 1});
  game.Instance(Cheat::Action("LiveEventService/Reset BattlePass Popup Timer (NewSeason)", &ForgetNewSeasonOffer));
}

}  // namespace OrvikGames::Tamsic
