#include "frontend/home/flights/install.h"

#include "engine/scene/installation.h"

namespace OrvikGames::Tamsic {

void InstallFlights(Installation&) {}

}  // namespace OrvikGames::Tamsic
