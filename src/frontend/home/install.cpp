#include "frontend/home/install.h"

#include "engine/scene/installation.h"
#include "frontend/home/flights/install.h"

namespace OrvikGames::Tamsic {

void InstallHome(Installation& game) {
  InstallFlights(game);
}

}  // namespace OrvikGames::Tamsic
