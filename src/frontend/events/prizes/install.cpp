/*
 * Asks the installation for a single EventBoards and a single EventRewards, the two objects behind
 * prizes in events.
 */
#include "frontend/events/prizes/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/prizes/event_boards.h"
#include "frontend/events/prizes/event_rewards.h"

namespace OrvikGames::Tamsic {

void InstallEventPrizes(Installation& game) {
  game.Single<EventBoards>();
  game.Single<EventRewards>();
}

}  // namespace OrvikGames::Tamsic
