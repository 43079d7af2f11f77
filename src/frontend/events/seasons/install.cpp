/*
 * Registers what the seasons need: the two long-lived services, the summary models made on
 * request, the view components and the pools for the rows of the ladder.
 */
#include "frontend/events/seasons/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/seasons/season_summary_view_model.h"
#include "frontend/events/seasons/season_tiles.h"

#include "season_arena_stage_view_model.h"
#include "season_arena_view_model.h"
#include "season_ladders.h"
#include "season_path_view.h"
#include "season_screen_view_model.h"

namespace OrvikGames::Tamsic {

void InstallSeasons(Installation& game) {
  game.Single<SeasonLadders>();
  game.Single<SeasonTiles>();
  // Both factories yield the same type, so the id is what tells a request for one season from the
  // other.
  game.PerRequest(&SeasonTiles::CreateRankedSummaryModel).WithId("RankedSeasonSummary");
  game.PerRequest(&SeasonTiles::CreateTamsicSummaryModel).WithId("TamsicSeasonSummary");
  game.Components<SeasonArenaStageViewModel, SeasonArenaViewModel, SeasonPathView, SeasonScreenViewModel,
                  SeasonSummaryViewModel>();
  BindPool<SeasonArenaViewModel::Pool>(game, "events/seasons/arena", {.initial_size = 3});
  BindPool<SeasonArenaStageViewModel::Pool>(game, "events/seasons/stage", {.initial_size = 10});
}

}  // namespace OrvikGames::Tamsic
