/*
 * Adds a component to those that a screen waits for, unless its address is already listed.
 */
#include "frontend/menu/waitable_screen.h"

#include <algorithm>

namespace OrvikGames::Tamsic {

void WaitableScreen::AddWaitBehaviour(const Component& component) {
  if (std::ranges::count(waitable_behaviours_, &component) == 0) waitable_behaviours_.push_back(&component);
}

}  // namespace OrvikGames::Tamsic
