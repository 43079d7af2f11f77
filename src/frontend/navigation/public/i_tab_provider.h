#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IDialogService;
class IScrollSnapper;
struct MainScreenDefinition;
struct ScrollTargetDefinition;

// A screen that the menu has now.
struct TabDefinition {
  Shared<const MainScreenDefinition> definition;
  bool is_interactable = false;

  bool operator==(const TabDefinition&) const = default;
};

// Leads to the screens of the main menu. A screen is named by its definition; by its page, from the left, where that is
// null or not to be had.
class ITabProvider {
 public:
  virtual ~ITabProvider() = default;

  // The pages from the left: now, then at each change. Begins when the menu has been laid out.
  virtual Observable<std::vector<TabDefinition>> TabDefinitions() const = 0;
  // The page that was asked for last, whatever the player has swiped to since: now, then at each change.
  virtual Observable<int> ActiveTab() const = 0;

  virtual void ActivateTab(const MainScreenDefinition* definition, int tab_index, bool immediate) = 0;
  // Scrolls to a place on the screen as well. The position counts where there is no such place.
  virtual void ActivateTabAndSetContentScrollPosition(const MainScreenDefinition* definition,
                                                      const ScrollTargetDefinition* scroll_target, int tab_index,
                                                      std::optional<float> content_scroll_position, bool immediate) = 0;
};

// Null if the menu does not have it now, or has locked it.
Shared<const MainScreenDefinition> FindOpenScreen(const std::vector<TabDefinition>& tabs, std::string_view scene_name);
// Closes all dialogs and turns to this screen. Returns whether the menu has it.
bool GoToScreen(ITabProvider& tabs, IDialogService& dialogs, std::string_view scene_name);
// The screen on which the menu rests, or is about to: now, then at each change. Null before there are any.
Observable<Shared<const MainScreenDefinition>> ScreenInSight(const IScrollSnapper& screens, const ITabProvider& tabs);

}  // namespace OrvikGames::Tamsic
