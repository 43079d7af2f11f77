/*
 * Builds the parameters of the warlord's dialog; its model is made only when the focus callback
 * runs.
 */
#include "frontend/battle/sequences/warlord_intro.h"

#include "engine/localisation/text_tables.h"
#include "foundation/types/scene_names.h"
#include "ui/dialogs/dialog_content_root.h"

#include "warlord_intro_model.h"

namespace OrvikGames::Tamsic {

ShowDialogParameters WarlordIntroDialog(const Character& warlord, bool show_intro) {
  // Captures the warlord by value, so the callback does not depend on the caller's reference. The
  // language is looked up as late as the callback itself.
  const auto show = [warlord, show_intro](SceneObject& content) {
    const std::string& language = content.GetContainer().Resolve<TextTables>()->CurrentLanguageCode();
    ShowsModel(std::make_shared<WarlordIntroModel>(warlord, show_intro, language))(content);
  };
  return {.content_scene_name = ContentSceneNames::warlord_intro,
          .focus = show,
          .blur_background = true,
          .fade_background = true};
}

}  // namespace OrvikGames::Tamsic
