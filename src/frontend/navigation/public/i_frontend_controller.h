#pragma once

#include <string>

#include "engine/reactive/observable.h"
#include "ui/lists/scrolling_listeners.h"

namespace OrvikGames::Tamsic {

class Canvas;

// The main menu as a whole.
class IFrontendController : public IContentScroller {
 public:
  // Whether it moves to another tab or place: now, then at each change.
  virtual Observable<bool> IsScrolling() const = 0;
  // Whether nothing lies on it and nothing in it moves, so that it may turn to something by itself: now, then at each
  // change.
  virtual Observable<bool> IsAtRest() const = 0;
  virtual Canvas* RootCanvas() const = 0;
  // Where the player is, for reports: the screen, and the dialogs above it.
  virtual std::string GetCurrentUILocation() const = 0;
};

// Brings the strip of screens to rest on one of them.
class IScrollSnapper {
 public:
  virtual ~IScrollSnapper() = default;

  // Now, then at each change.
  virtual Observable<bool> IsSnapping() const = 0;
  virtual Observable<bool> IsDragging() const = 0;
  // The one on which it rests, or is about to, likewise. They count from the left.
  virtual Observable<int> ScreenInSight() const = 0;
};

}  // namespace OrvikGames::Tamsic
