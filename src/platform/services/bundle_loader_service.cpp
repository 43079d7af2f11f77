#include "bundle_loader_service.h"

#include <algorithm>

#include "engine/content/assets.h"
#include "engine/routines/routines.h"
#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {

// One in each frame, so that the launch never stands still. They stay open, and none is opened twice.
Routine BundleLoaderService::InitialiseBundles(std::vector<std::string> names) {
  std::ranges::sort(names);
  for (const std::string& name : names) {
    logger_->InfoFormat("Attempting to load asset bundle <color=yellow>{0}</color>", name);
    if (assets_->OpenBundle(name)) {
      co_await NextFrame();
    } else {
      logger_->ErrorFormat("Unable to load bundle {0}", name);
    }
  }
  logger_->Info("<color=white> DONE ! Attempting to load asset bundle</color>");
}

}  // namespace OrvikGames::Tamsic
