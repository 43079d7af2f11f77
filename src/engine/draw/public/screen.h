#pragma once

#include "engine/geometry/vectors.h"

namespace OrvikGames::Tamsic {

// What the game is shown on, in pixels from its lower-left corner. The window keeps it up to date.
struct Screen {
  Vec2 size;
  // What notches and round corners take away.
  Borders unsafe = {};

  bool operator==(const Screen&) const = default;
  // Wider than high.
  bool IsLandscape() const { return size.x > size.y; }
  Rect Area() const { return {{}, size}; }
  Rect SafeArea() const { return Rect::Between({unsafe.left, unsafe.bottom}, size - Vec2{unsafe.right, unsafe.top}); }
};

}  // namespace OrvikGames::Tamsic
