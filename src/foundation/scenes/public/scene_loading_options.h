#pragma once

#include <string>
#include <vector>

#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

struct IdToTextMapping;

// What the loading screen says.
struct SceneLoadingOptions final : DataAsset<SceneLoadingOptions> {
  // From the name of a scene to the key of its heading; the second serves during the tutorial.
  Shared<const IdToTextMapping> scene_to_loading_text_mapping;
  Shared<const IdToTextMapping> scene_to_loading_text_ftue_override_mapping;
  std::vector<std::string> loading_tip_string_ids;
  // Seconds until the cancel button shows.
  int cancel_button_timer = 5;

  static void Describe(Fields<SceneLoadingOptions>& fields);
};

}  // namespace OrvikGames::Tamsic
