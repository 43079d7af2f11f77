/*
 * Ties four members of SceneLoadingOptions to the names by which its fields are described. The
 * quoted names are data of their own, so renaming a member must leave them as they are.
 */
#include "foundation/scenes/scene_loading_options.h"

#include "engine/scene/links.h"
#include "foundation/texts/id_to_text_mapping.h"

namespace OrvikGames::Tamsic {

void SceneLoadingOptions::Describe(Fields<SceneLoadingOptions>& fields) {
  fields("sceneToLoadingTextMapping", &SceneLoadingOptions::scene_to_loading_text_mapping);
  fields("sceneToLoadingTextFtueOverrideMapping", &SceneLoadingOptions::scene_to_loading_text_ftue_override_mapping);
  fields("loadingTipStringIDs", &SceneLoadingOptions::loading_tip_string_ids);
  fields("cancelButtonTimer", &SceneLoadingOptions::cancel_button_timer);
}

}  // namespace OrvikGames::Tamsic
