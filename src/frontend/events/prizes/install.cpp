#include "frontend/events/prizes/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/prizes/event_boards.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/events/prizes/milestone_prize_view_model.h"

namespace OrvikGames::Tamsic {

void InstallEventPrizes(Installation& game) {
  game.Single<EventBoards>();
  game.Single<EventRewards>();
  game.Components<MilestonePrizeViewModel>();
  BindPool<MilestonePrizeViewModel::Pool>(game, "events/prizes/milestone", {.initial_size = 4});
}

}  // namespace OrvikGames::Tamsic
