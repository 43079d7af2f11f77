#include "ui/layouts/install.h"

#include "engine/scene/installation.h"

namespace OrvikGames::Tamsic {

void InstallLayouts(Installation&) {}

}  // namespace OrvikGames::Tamsic
