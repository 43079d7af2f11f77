#include "frontend/navigation/install.h"

#include "engine/scene/installation.h"
#include "frontend/navigation/scroll_target.h"
#include "frontend/navigation/waitable_screen.h"
#include "frontend/navigation/war_button.h"

namespace OrvikGames::Tamsic {

void InstallNavigation(Installation& game) {
  game.Components<ScrollTarget, WaitableScreen, WarButtonViewModel>();
}

}  // namespace OrvikGames::Tamsic
