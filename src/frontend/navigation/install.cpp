/*
 * Registers the component types of the navigation with the game in one call, so that whoever sets
 * it up need not know them singly.
 */
#include "frontend/navigation/install.h"

#include "engine/scene/installation.h"
#include "frontend/navigation/scroll_target.h"
#include "frontend/navigation/ui_interaction_tracking.h"
#include "frontend/navigation/waitable_screen.h"
#include "frontend/navigation/war_button.h"

namespace OrvikGames::Tamsic {

void InstallNavigation(Installation& game) {
  game.Components<ScrollTarget, UiInteractionTracking, WaitableScreen, WarButtonViewModel>();
}

}  // namespace OrvikGames::Tamsic
