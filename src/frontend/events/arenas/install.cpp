#include "frontend/events/arenas/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/arenas/arena_screens.h"
#include "frontend/events/state/live_event_state.h"
#include "game/state/game_state_repository.h"

#include "arena_splash_art.h"
#include "arena_view_models.h"
#include "reward_tiles.h"
#include "season_trophy_count_view_model.h"
#include "season_trophy_reset_view_model.h"

namespace OrvikGames::Tamsic {

void InstallArenas(Installation& game) {
  game.Single<ArenaScreens>();
  for (const bool is_tamsic : {false, true}) {
    const auto make = [is_tamsic](const LiveEventState& state, const GameStateRepository& repository) {
      return CreateArenaSplashArtModel(state, repository, is_tamsic);
    };
    game.PerRequest(make).WithId(is_tamsic ? "ArenaSplashArtTams" : "ArenaSplashArt");
  }
  game.Components<ArenaInformationScreenViewModel, ArenaSplashArtViewModel, RewardTiles, SeasonRewardsViewModel>();
  game.Components<FactionTrophyCountViewModel, SeasonTrophyCountViewModel, SeasonTrophyResetViewModel>();
  BindPool<FactionTrophyCountViewModel::Pool>(game, "events/arenas/faction", {.initial_size = 8});
}

}  // namespace OrvikGames::Tamsic
