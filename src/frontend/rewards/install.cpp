#include "frontend/rewards/install.h"

#include "engine/scene/installation.h"

namespace OrvikGames::Tamsic {

void InstallRewards(Installation&) {}

}  // namespace OrvikGames::Tamsic
