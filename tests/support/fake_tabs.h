/*
 * Lets a test push tab definitions to subscribers and read back the scene names of the tabs that
 * were activated. Activation with a scroll position is not recorded, and neither kind of
 * activation changes the active tab stream.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/reactive/reactive.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/navigation/main_screen_definition.h"

namespace OrvikGames::Tamsic {

// Notes which screens it is asked for.
struct FakeTabs : ITabProvider {
  Observable<std::vector<TabDefinition>> TabDefinitions() const override { return tabs; }
  Observable<int> ActiveTab() const override { return {}; }
  void ActivateTab(const MainScreenDefinition* definition, int, bool) override {
    // Reads through the pointer, so callers must pass a real definition.
    opened.push_back(definition->scene_name);
  }
  void ActivateTabAndSetContentScrollPosition(const MainScreenDefinition*, const ScrollTargetDefinition*, int,
                                              std::optional<float>, bool) override {}

  BehaviourSubject<std::vector<TabDefinition>> tabs{{}};
  std::vector<std::string> opened;
};

}  // namespace OrvikGames::Tamsic
