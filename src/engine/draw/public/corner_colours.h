#pragma once

#include "engine/geometry/colour.h"
#include "engine/geometry/vectors.h"

namespace OrvikGames::Tamsic {

template <class T>
class Fields;

// A colour that changes from corner to corner. As a tint, white ones change nothing.
struct CornerColours {
  Colour top_left, top_right, bottom_left, bottom_right;

  static void Describe(Fields<CornerColours>& fields);
  bool operator==(const CornerColours&) const = default;
  // From (0, 0) at the lower left to (1, 1).
  Colour At(Vec2 share) const;
};

}  // namespace OrvikGames::Tamsic
