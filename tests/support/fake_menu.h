/*
 * Joins the tabs, the controller and the scroll snapper in one object, so that a test can hand the
 * same menu to code that wants any of them. It does not scroll, snap or drag.
 */
#pragma once

#include <string>

#include "frontend/navigation/i_frontend_controller.h"
#include "support/fake_tabs.h"

namespace OrvikGames::Tamsic {

// Rests on its first screen.
struct FakeMenu : FakeTabs, IFrontendController, IScrollSnapper {
  void StopScrolling() override {}
  Observable<bool> IsScrolling() const override { return Return(false); }
  Observable<bool> IsAtRest() const override { return is_at_rest; }
  Canvas* RootCanvas() const override { return nullptr; }
  std::string GetCurrentUILocation() const override { return {}; }
  Observable<bool> IsSnapping() const override { return Return(false); }
  Observable<bool> IsDragging() const override { return Return(false); }
  Observable<int> ScreenInSight() const override { return in_sight; }

  // A test moves this and in_sight separately: bringing another screen into sight does not end the
  // rest.
  BehaviourSubject<bool> is_at_rest{true};
  BehaviourSubject<int> in_sight{0};
};

}  // namespace OrvikGames::Tamsic
