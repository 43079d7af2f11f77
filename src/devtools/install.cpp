/*
 * Registers the developer tools with the game's container: the components, the objects behind the
 * cheats, and the cheats themselves. CheatMenu collects the registered cheats whenever it is
 * enabled and groups them by name, so a new cheat needs only a registration here and no change to
 * the menu.
 */
#include "devtools/install.h"

#include "engine/devgui/cheat.h"
#include "engine/runtime/engine.h"
#include "engine/scene/installation.h"

#include "cheat_battles.h"
#include "cheat_menu.h"
#include "cheat_menu_tap_listener.h"
#include "debug_log_gui.h"
#include "fps_graph.h"
#include "game_state_cheats.h"
#include "matchmaking_cheats.h"
#include "overlay_switch.h"
#include "profile_cheats.h"
#include "service_cheats.h"

namespace OrvikGames::Tamsic {

void InstallDevtools(Installation& game) {
  game.Components<CheatMenu, DebugLogGUI, FPSGraph>();
  game.Single(FromTemplate<CheatMenu>("services/CheatMenu"));
  game.Single<CheatMenuTapListener>();
  // Asking for the listener makes the container create it at the start. Otherwise neither F12 nor
  // a held finger would open the menu.
  game.AtStart([](CheatMenuTapListener&) {});  // nobody else asks for it

  // There is one for all who need it, so their requests share a search slot and a new one replaces
  // the former.
  game.Single<CheatBattles>();
  // The menu drops its actions when it closes, but what was entered here outlasts that, as this
  // object is kept by the container.
  game.Single<GameStateCheats>();
  game.Single<MatchmakingCheats>();
  game.Single<ProfileCheats>();
  game.Instance(Cheat::Panel("API", &ServiceCheats::ApiProviderGUI));
  game.Instance(Cheat::Panel("API", &GameStateCheats::RenderGUI));
  game.Instance(Cheat::Panel("Cluster", &ServiceCheats::ChangeCluster));
  game.Instance(Cheat::Action("Game/Restart Game", [](Engine& engine) { engine.RequestRestart(); }));
  game.Instance(Cheat::Panel("Game", &ServiceCheats::ChangeLanguage));
  game.Instance(Cheat::Panel("Init Delays", &ServiceCheats::InitDelays));
  game.Instance(Cheat::Panel("Matchmaking", &MatchmakingCheats::RenderGUI));
  game.Instance(Cheat::Panel("Notifications", &ServiceCheats::AllowNotificationsIosGUI));
  game.Instance(Cheat::Panel("Overlay", OverlaySwitch::For("Debug Log Overlay", "DebugLogOverlay")));
  game.Instance(Cheat::Panel("Overlay", OverlaySwitch::For("Performance Overlay", "PerformanceOverlay")));
  game.Instance(Cheat::Panel("Profiles", &ProfileCheats::RenderGUI));
  game.Instance(Cheat::Panel("Rate the Game", &ServiceCheats::RateGameGUI));
  game.Instance(Cheat::Panel("Services", &ServiceCheats::ShowAd));
  game.Instance(Cheat::Panel("Simulate Error", &ServiceCheats::CheatError));
  game.Instance(Cheat::Panel("Time", &ServiceCheats::TimeGUI));
}

}  // namespace OrvikGames::Tamsic
