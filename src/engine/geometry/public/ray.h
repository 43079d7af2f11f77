#pragma once

#include <array>
#include <optional>

#include "engine/geometry/matrix.h"

// What a look into the world meets.

namespace OrvikGames::Tamsic {

// All points on one line, from its origin on.
struct Ray {
  Vec3 origin;
  Vec3 direction = {0, 0, 1};  // of length 1

  constexpr Vec3 At(float distance) const { return origin + direction * distance; }
};

// All points whose share of the normal is `-distance`: {{0, 1, 0}, 0} is the ground.
struct Plane {
  Vec3 normal = {0, 1, 0};
  float distance = 0;

  // How far along the ray; negative where the plane lies behind its origin. None if they run side by side.
  std::optional<float> Meet(const Ray& ray) const;
};

// An upright box, by its middle and by half of its size.
struct Cuboid {
  Vec3 centre, extents;

  bool operator==(const Cuboid&) const = default;
  static Cuboid Between(Vec3 min, Vec3 max) { return {(min + max) * 0.5f, (max - min) * 0.5f}; }
  std::array<Vec3, 8> Corners() const;
  // The least box around this one in the space that the matrix leads to.
  Cuboid Through(const Matrix& matrix) const;
  // How far along the ray it is first met; 0 from within. None if it is missed.
  std::optional<float> Meet(const Ray& ray) const;
};

}  // namespace OrvikGames::Tamsic
