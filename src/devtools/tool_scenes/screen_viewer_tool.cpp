/*
 * Prepares a scene for looking at single screens: one component checks for asset updates, one
 * configures the screens and one draws the controls. They don't call each other; the last two meet
 * only in the objects below them.
 */
#include "screen_viewer_tool.h"

#include "assets/i_asset_download_service.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/scene_object.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/cards/viewer/i_configurable_screen.h"
#include "game/settings/i_game_config.h"
#include "game/state/i_game_state_service.h"

namespace OrvikGames::Tamsic {

void ScreenViewerTool::OnStart() {
  logger_->Info("ScreenViewerTool: Setup");
  const auto report = [this](const std::exception_ptr&) {
    logger_->ErrorFormat("ScreenViewerTool: Failed to get character assets.\nAdmin request failed on cluster: {0}",
                         game_config_->Current().target_cluster.value_or(""));
  };
  // Both callbacks use this, so the subscription is tied to the component's lifetime.
  assets_->CheckForRequiredUpdates()
      .Subscribe([this] { logger_->Info("ScreenViewerTool: Checking for updates done."); }, report)
      .AddTo(Lifetime());
}

void ScreenStackSimulator::OnStart() {
  Routines().Start(ConfigureScreens());
}

// They have started by then.
Routine ScreenStackSimulator::ConfigureScreens() {
  co_await NextFrame();
  // Hidden screens are included, since the panel keeps at most one of its children active.
  for (IConfigurableScreen* const screen : Object().FindAllBelow<IConfigurableScreen>(Hidden::Include)) {
    screen->Configure();
  }
}

void ScreenViewerPanel::OnGui(DevGui& gui) {
  const std::vector<SceneObject*> screens = Object().Children();
  std::vector<std::string> names;
  for (const SceneObject* const screen : screens) names.push_back(screen->Name());
  if (!names.empty()) screen_.Show(gui, "Screen", names);
  // Set again at each drawing: with index 1 of three screens, only the second is active.
  for (std::size_t i = 0; i < screens.size(); ++i) screens[i]->SetActive(i == screen_.index);
  if (gui.Button("To the menu")) game_state_->StartFrontend();
}

}  // namespace OrvikGames::Tamsic
