#include "card_viewer_service.h"

#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "foundation/views/view_model.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

#include "trait_display_model.h"

namespace OrvikGames::Tamsic {
namespace {

// The view in the content draws each model, for as long as the dialog is seen.
template <class Model>
ShowDialogParameters DialogOf(const char* content_scene_name, const Observable<Shared<Model>>& models) {
  const auto following = std::make_shared<SubscriptionSlot>();
  const auto follow = [following, models](SceneObject& content) {
    IViewModel<Model>* const view = content.FindBelow<IViewModel<Model>>(Hidden::Include);
    if (view) following->Set(ViewModel::Bind(*view, models));
  };
  return {.content_scene_name = content_scene_name,
          .focus = follow,
          .hidden = [following](SceneObject&) { following->Clear(); },
          .blur_background = true,
          .fade_background = true};
}

}  // namespace

Shared<IDialog> CardViewerService::ShowTraitDisplayScreen(const std::vector<ExplainedTrait>& traits, bool battle) {
  const auto explain = [traits, battle, texts = &*texts_](const Shared<const CardData>& cards) {
    return std::make_shared<TraitDisplayModel>(traits, cards->traits, battle, *texts);
  };
  return dialogs_->ShowDialog(
      DialogOf(ContentSceneNames::trait_details, game_state_repository_->CardData() | Map(explain)));
}

}  // namespace OrvikGames::Tamsic
