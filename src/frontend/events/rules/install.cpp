/*
 * Registers the event rules with the game as one Single entry.
 */
#include "frontend/events/rules/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/rules/event_rules.h"

namespace OrvikGames::Tamsic {

void InstallEventRules(Installation& game) {
  game.Single<EventRules>();
}

}  // namespace OrvikGames::Tamsic
