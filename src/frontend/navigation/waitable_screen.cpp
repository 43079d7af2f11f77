/*
 * Tracks the components that a screen still waits for, each listed once.
 */
#include "frontend/navigation/waitable_screen.h"

#include <algorithm>
#include <functional>

namespace OrvikGames::Tamsic {

void WaitableScreen::AddWaitBehaviour(Component& component) {
  if (std::ranges::count(waitable_behaviours_, Ref(component)) == 0) waitable_behaviours_.emplace_back(component);
}

bool WaitableScreen::IsReady() const {
  // True for an empty list, and for Refs that are null because their component was destroyed.
  return std::ranges::all_of(waitable_behaviours_, std::logical_not());
}

}  // namespace OrvikGames::Tamsic
