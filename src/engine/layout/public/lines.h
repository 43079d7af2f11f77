#pragma once

#include <algorithm>
#include <limits>

#include "engine/geometry/vectors.h"

namespace OrvikGames::Tamsic {

// So many lines, of so many items each but for the last ones, and how much these can be enlarged there.
struct LineFit {
  int count = 1, columns = 1;
  float scale = 0;
};

// Those in which items lie largest. `size_of(columns, lines)` tells what so many take before they are scaled. If more
// than `most` is possible, fewer lines are better.
LineFit FitLines(int items, Vec2 room, const auto& size_of, float most = std::numeric_limits<float>::max()) {
  LineFit best;
  for (int lines = 1; lines <= items; ++lines) {
    const int columns = (items + lines - 1) / lines;
    const Vec2 size = size_of(columns, lines);
    const float scale = std::min({room.x / size.x, room.y / size.y, most});
    if (scale > best.scale) best = {lines, columns, scale};
  }
  return best;
}

}  // namespace OrvikGames::Tamsic
