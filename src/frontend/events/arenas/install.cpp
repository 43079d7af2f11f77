/*
 * Registers ArenaScreens with the game as a single object that its users share.
 */
#include "frontend/events/arenas/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/arenas/arena_screens.h"

namespace OrvikGames::Tamsic {

void InstallArenas(Installation& game) {
  game.Single<ArenaScreens>();
}

}  // namespace OrvikGames::Tamsic
