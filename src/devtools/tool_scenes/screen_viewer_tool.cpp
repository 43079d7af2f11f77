#include "screen_viewer_tool.h"

#include "assets/i_asset_download_service.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/cards/viewer/i_configurable_screen.h"
#include "game/settings/i_game_config.h"

namespace OrvikGames::Tamsic {

void ScreenViewerTool::OnStart() {
  logger_->Info("ScreenViewerTool: Setup");
  const auto report = [this](const std::exception_ptr&) {
    logger_->ErrorFormat("ScreenViewerTool: Failed to get character assets.\nAdmin request failed on cluster: {0}",
                         game_config_->Current().target_cluster.value_or(""));
  };
  assets_->CheckForRequiredUpdates()
      .Subscribe([this] { logger_->Info("ScreenViewerTool: Checking for updates done."); }, report)
      .AddTo(Lifetime());
}

void ScreenStackSimulator::OnStart() {
  for (IConfigurableScreen* const screen : Object().FindAllBelow<IConfigurableScreen>(Hidden::Include)) {
    screen->Configure();
  }
}

}  // namespace OrvikGames::Tamsic
