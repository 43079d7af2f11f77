#include "frontend/objectives/install.h"

#include "engine/scene/installation.h"

namespace OrvikGames::Tamsic {

void InstallObjectives(Installation&) {}

}  // namespace OrvikGames::Tamsic
