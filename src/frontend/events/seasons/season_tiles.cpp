#include "frontend/events/seasons/season_tiles.h"

namespace OrvikGames::Tamsic {

Observable<Shared<SeasonSummaryModel>> SeasonTiles::CreateRankedSummaryModel() {
  return {};
}

Observable<Shared<SeasonSummaryModel>> SeasonTiles::CreateTamsicSummaryModel() {
  return {};
}

}  // namespace OrvikGames::Tamsic
