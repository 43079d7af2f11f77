#include "frontend/settings/install.h"

#include "engine/scene/installation.h"

namespace OrvikGames::Tamsic {

void InstallSettings(Installation&) {}

}  // namespace OrvikGames::Tamsic
