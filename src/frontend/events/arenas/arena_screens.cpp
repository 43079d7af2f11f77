#include "frontend/events/arenas/arena_screens.h"

namespace OrvikGames::Tamsic {

int ArenaIndexFor(const Season& season, int trophies) {
  int index = season.arenas.empty() ? -1 : 0;
  for (int i = 0; i < std::ssize(season.arenas); ++i) {
    if (season.arenas[i].unlock_value <= trophies) index = i;
  }
  return index;
}

void ArenaScreens::OpenArenaInfoScreen(const SeasonArena&, int, bool) const {}

void ArenaScreens::OpenTrophyCountScreen(const Shared<const Season>&, const LiveEventSeasonSaveData&) const {}

void ArenaScreens::OpenTrophyResetInfoScreen(const Shared<const Season>&, int) const {}

}  // namespace OrvikGames::Tamsic
