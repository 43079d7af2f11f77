#pragma once

#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

// Hears from the backend what changes about the player.
class IPlayerChangesService : public IDisposable {};

}  // namespace OrvikGames::Tamsic
