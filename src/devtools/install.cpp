#include "devtools/install.h"

#include "engine/devgui/cheat.h"
#include "engine/scene/installation.h"

#include "cheat_battles.h"
#include "cheat_menu.h"
#include "cheat_menu_tap_listener.h"
#include "debug_log_gui.h"
#include "fps_graph.h"
#include "game_state_cheats.h"
#include "matchmaking_cheats.h"
#include "overlay_switch.h"

namespace OrvikGames::Tamsic {

void InstallDevtools(Installation& game) {
  game.Components<CheatMenu, DebugLogGUI, FPSGraph>();
  game.Single(FromTemplate<CheatMenu>("services/CheatMenu"));
  game.Single<CheatMenuTapListener>();
  game.AtStart([](CheatMenuTapListener&) {});  // nobody else asks for it

  game.Single<CheatBattles>();
  game.Single<GameStateCheats>();
  game.Single<MatchmakingCheats>();
  game.Instance(Cheat::Panel("API", &GameStateCheats::RenderGUI));
  game.Instance(Cheat::Panel("Matchmaking", &MatchmakingCheats::RenderGUI));
  game.Instance(Cheat::Panel("Overlay", OverlaySwitch::For("Debug Log Overlay", "DebugLogOverlay")));
  game.Instance(Cheat::Panel("Overlay", OverlaySwitch::For("Performance Overlay", "PerformanceOverlay")));
}

}  // namespace OrvikGames::Tamsic
