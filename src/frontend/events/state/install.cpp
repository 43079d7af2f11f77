/*
 * Installs the event state and the sender of event requests, which renews that state after each
 * answer.
 */
#include "frontend/events/state/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/state/live_event_requests.h"
#include "frontend/events/state/live_event_state.h"

namespace OrvikGames::Tamsic {

void InstallEventState(Installation& game) {
  game.Single<LiveEventState>();
  game.Single<LiveEventRequests>();
}

}  // namespace OrvikGames::Tamsic
