#include "frontend/battle/sequences/warlord_intro.h"

#include "foundation/types/scene_names.h"

namespace OrvikGames::Tamsic {

ShowDialogParameters WarlordIntroDialog(const Character& /*warlord*/, bool /*show_intro*/) {
  return {.content_scene_name = ContentSceneNames::warlord_intro, .blur_background = true, .fade_background = true};
}

}  // namespace OrvikGames::Tamsic
