#include "frontend/cards/wildcards/install.h"

#include "engine/scene/installation.h"

namespace OrvikGames::Tamsic {

void InstallWildcards(Installation&) {}

}  // namespace OrvikGames::Tamsic
