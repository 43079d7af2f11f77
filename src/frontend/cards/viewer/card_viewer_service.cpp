#include "card_viewer_service.h"

#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

#include "trait_display_model.h"

namespace OrvikGames::Tamsic {

Shared<IDialog> CardViewerService::ShowTraitDisplayScreen(const std::vector<ExplainedTrait>& traits, bool battle) {
  const auto explain = [traits, battle, texts = &*texts_](const Shared<const CardData>& cards) {
    return std::make_shared<TraitDisplayModel>(traits, cards->traits, battle, *texts);
  };
  return dialogs_->ShowDialog(
      DialogOf(ContentSceneNames::trait_details, game_state_repository_->CardData() | Map(explain)));
}

}  // namespace OrvikGames::Tamsic
