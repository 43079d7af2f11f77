#pragma once

#include <string>

#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

// A screen of the main menu.
struct MainScreenDefinition final : DataAsset<MainScreenDefinition> {
  // See MenuSceneName.
  std::string scene_name;
  // The key of its title.
  std::string screen_title;

  static void Describe(Fields<MainScreenDefinition>& fields) {
    fields("sceneName", &MainScreenDefinition::scene_name)("screenTitle", &MainScreenDefinition::screen_title);
  }
};

}  // namespace OrvikGames::Tamsic
