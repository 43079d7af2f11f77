/*
 * Registers the menu with the game's Installation: first the component types, then the services
 * and the top bar model, last two entries for the cheat dialog. It only registers; the services
 * come to life through the container.
 */
#include "frontend/menu/install.h"

#include "engine/devgui/cheat.h"
#include "engine/scene/installation.h"
#include "platform/i_crash_utility.h"

#include "adapative_layout.h"
#include "debug_aids.h"
#include "frontend_controller.h"
#include "frontend_event_pump.h"
#include "frontend_installer.h"
#include "rate_app_controller.h"
#include "rate_app_view_model.h"
#include "scroll_snapper.h"
#include "stat_bar_view_model.h"
#include "synthetic_events_cheats.h"
#include "tab_activator.h"
#include "tab_control.h"
#include "tab_control_data_provider.h"
#include "tab_view_model.h"
#include "top_bar_service.h"
#include "top_bar_view_model.h"
#include "ui_location_service.h"
#include "xp_reward_view_model.h"

namespace OrvikGames::Tamsic {

void InstallMenu(Installation& game) {
  game.Components<AdapativeLayout, RateAppController, RateAppViewModel>();
  game.Components<DebugWatermark, FrontendEventPump>();
  game.Components<StatBarViewModel, TopBarViewModel, XPRewardViewModel>();
  game.Components<FrontendController, FrontendInstaller, ScrollSnapper>();
  game.Components<TabActivator, TabControl, TabControlDataProvider, TabViewModel>();
  game.Single<TopBarService>().As<ITopBarService>();
  // Made by calling CreateTopBarModel on the ITopBarService bound just above, so this needs that
  // binding. Whoever wants the model must ask with the id "TopBar".
  game.PerRequest(&ITopBarService::CreateTopBarModel).WithId("TopBar");
  game.Single<UILocationService>().As<IUILocationService>();
  // The parameter of the lambda is how the cheat gets its service: nothing is captured here.
  game.Instance(Cheat::Action("Crash/Crash Game",
                              [](ICrashUtility& crashes) { crashes.CrashApp("Crashing app from cheat dialog"); }));
  game.Instance(Cheat::Panel("Events/Synthetic", &SyntheticEventsCheats::CheatGUI));
}

}  // namespace OrvikGames::Tamsic
