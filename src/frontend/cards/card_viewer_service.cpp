/*
 * Answers a request for the trait screen with no dialog.
 */
#include "card_viewer_service.h"

namespace OrvikGames::Tamsic {

Shared<IDialog> CardViewerService::ShowTraitDisplayScreen(const std::vector<ExplainedTrait>&, bool) {
  return nullptr;
}

}  // namespace OrvikGames::Tamsic
