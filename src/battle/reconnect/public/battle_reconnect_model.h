#pragma once

#include "engine/lifetime/delegate.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// Asks whether the player goes back into a battle in which the game has ended.
struct BattleReconnectModel {
  GameMode game_mode = GameMode::War;
  bool has_open_battle = false;
  Delegate<> on_reconnect_clicked, on_dismiss_clicked;
};

}  // namespace OrvikGames::Tamsic
