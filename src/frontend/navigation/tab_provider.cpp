/*
 * Finds screens of the menu by scene name or by page, on top of ITabProvider's list of tabs.
 * FindOpenScreen and GoToScreen share one lookup, but only the first minds whether a tab is
 * locked.
 */
#include <algorithm>

#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/navigation/i_frontend_controller.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/navigation/main_screen_definition.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {
namespace {

// Without a definition if the menu has no such screen.
TabDefinition FindTab(const std::vector<TabDefinition>& tabs, std::string_view scene_name) {
  const auto is_meant = [&](const TabDefinition& tab) {
    return tab.definition && tab.definition->scene_name == scene_name;
  };
  const auto found = std::ranges::find_if(tabs, is_meant);
  return found == tabs.end() ? TabDefinition() : *found;
}

}  // namespace

Shared<const MainScreenDefinition> FindOpenScreen(const std::vector<TabDefinition>& tabs, std::string_view scene_name) {
  const TabDefinition tab = FindTab(tabs, scene_name);
  // A missing screen ends up here too, since an empty TabDefinition is not interactable.
  return tab.is_interactable ? tab.definition : nullptr;
}

bool GoToScreen(ITabProvider& tabs, IDialogService& dialogs, std::string_view scene_name) {
  // Before the menu has been laid out there is no value yet; the empty list then makes this return
  // false.
  const auto definitions = PresentValue(tabs.TabDefinitions()).value_or(std::vector<TabDefinition>());
  const Shared<const MainScreenDefinition> screen = FindTab(definitions, scene_name).definition;
  // Checked before the dialogs are closed, so they stay open if there is nowhere to go.
  if (!screen) return false;
  dialogs.HideAllDialogs(DialogResult::Abort);
  // The definition names the screen; page 0 is only the fallback.
  tabs.ActivateTab(screen.get(), 0, /*immediate=*/false);
  return true;
}

Observable<Shared<const MainScreenDefinition>> ScreenInSight(const IScrollSnapper& screens, const ITabProvider& tabs) {
  const auto find = [](int page, const std::vector<TabDefinition>& definitions) {
    // Page and tabs change separately, so the page can lie past the end: with three tabs, page 2
    // is the last and page 3 gives null.
    return page < std::ssize(definitions) ? definitions[page].definition : nullptr;
  };
  return CombineLatest(screens.ScreenInSight(), tabs.TabDefinitions(), find);
}

}  // namespace OrvikGames::Tamsic
