#pragma once

#include <string>

#include "engine/scene/data_asset.h"
#include "engine/scene/template.h"
#include "ui/mappings/scroll_targets.h"

namespace OrvikGames::Tamsic {

// A screen of the main menu.
struct MainScreenDefinition final : DataAsset<MainScreenDefinition> {
  // See MenuSceneName. Its page in the menu's strip bears the same name.
  std::string scene_name;
  Shared<const Template> tab_prefab;
  // The key of its title.
  std::string screen_title;
  // Where a press on its tab leads, and where the configuration leads when it opens the screen.
  Shared<const ScrollTargetDefinition> scroll_target_definition, ftue_scroll_target_definition;
  // The places that messages can name.
  Shared<const IdToScrollTargetMapping> scroll_target_mapping;
  // The menu opens with this screen, unless the configuration names another.
  bool activate_on_load = false;

  static void Describe(Fields<MainScreenDefinition>& fields);
};

}  // namespace OrvikGames::Tamsic
