#pragma once

#include <optional>

namespace OrvikGames::Tamsic {

struct MainScreenDefinition;
struct ScrollTargetDefinition;

// Leads to the screens of the main menu.
class ITabProvider {
 public:
  virtual ~ITabProvider() = default;

  // Opens a screen of the menu, and scrolls to a place on it.
  virtual void ActivateTabAndSetContentScrollPosition(const MainScreenDefinition* definition,
                                                      const ScrollTargetDefinition* scroll_target, int tab_index,
                                                      std::optional<float> content_scroll_position, bool immediate) = 0;
};

}  // namespace OrvikGames::Tamsic
