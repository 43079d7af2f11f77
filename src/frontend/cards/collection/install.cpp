#include "frontend/cards/collection/install.h"

#include "engine/scene/installation.h"

namespace OrvikGames::Tamsic {

void InstallCollection(Installation&) {}

}  // namespace OrvikGames::Tamsic
