#pragma once

#include <ostream>

#include <gmock/gmock.h>

#include "engine/geometry/numbers.h"

namespace OrvikGames::Tamsic {

// For vectors that have been through some arithmetic.
MATCHER_P(IsNear, expected, "") {
  return (arg - expected).Length() < 0.02f;
}

inline void PrintTo(const Vec2& vector, std::ostream* out) {
  *out << Numbers::Of(vector).ToText();
}
inline void PrintTo(const Vec3& vector, std::ostream* out) {
  *out << Numbers::Of(vector).ToText();
}

}  // namespace OrvikGames::Tamsic
