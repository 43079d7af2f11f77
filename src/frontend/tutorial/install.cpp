/*
 * Registers the tutorial's components, its service and its cheat panel with the game.
 */
#include "frontend/tutorial/install.h"

#include "engine/devgui/cheat.h"
#include "engine/scene/installation.h"

#include "ftue_dialog_controller.h"
#include "ftue_service_v2.h"
#include "ftue_tracking.h"
#include "tutorial_display_view_model.h"
#include "tutorial_text.h"

namespace OrvikGames::Tamsic {

void InstallTutorial(Installation& game) {
  game.Components<FtueDialogController, FtueTracking, TutorialDisplayViewModel, TutorialText>();
  // One instance serves both interfaces; ShowDebugUI finds it through the second.
  game.Single<FtueServiceV2>().As<IFtueService, IConfigProvider>();
  game.Instance(Cheat::Panel("FTUE", &FtueServiceV2::ShowDebugUI));
}

}  // namespace OrvikGames::Tamsic
