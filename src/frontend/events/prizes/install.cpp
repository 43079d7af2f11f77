#include "frontend/events/prizes/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/prizes/event_boards.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/events/prizes/milestone_prize_view_model.h"

#include "board_view_model.h"
#include "leaderboard_view_model.h"
#include "prizes_view_model.h"

namespace OrvikGames::Tamsic {

void InstallEventPrizes(Installation& game) {
  game.Single<EventBoards>();
  game.Single<EventRewards>();
  game.Components<BoardViewModel, LeaderboardBracketViewModel, LeaderboardEntryViewModel, LeaderboardViewModel,
                  MilestonePrizeViewModel, PrizeItemViewModel, PrizesViewModel>();
  BindPool<LeaderboardBracketViewModel::Pool>(game, "events/prizes/bracket");
  BindPool<LeaderboardEntryViewModel::Pool>(game, "events/prizes/entry", {.initial_size = 12});
  BindPool<MilestonePrizeViewModel::Pool>(game, "events/prizes/milestone", {.initial_size = 4});
  BindPool<PrizeItemViewModel::Pool>(game, "events/prizes/prize", {.initial_size = 8});
}

}  // namespace OrvikGames::Tamsic
