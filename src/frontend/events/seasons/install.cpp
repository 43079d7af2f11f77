#include "frontend/events/seasons/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/seasons/season_tiles.h"

namespace OrvikGames::Tamsic {

void InstallSeasons(Installation& game) {
  game.Single<SeasonTiles>();
}

}  // namespace OrvikGames::Tamsic
