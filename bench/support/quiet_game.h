#pragma once

#include "app/game.h"

namespace OrvikGames::Tamsic {

// The game where nobody is there: it asks nobody who plays, and no news cover its menu.
inline GameDefinition QuietGame() {
  return TamsicGame({.config_overrides = {{R"({"inAppMessages":{"isEnabled":false}})"}}, .is_unattended = true});
}

}  // namespace OrvikGames::Tamsic
