/*
 * Works out where a ray meets a plane or a box, and the corners and transformed bounds of a box.
 */
#include "engine/geometry/ray.h"

#include <limits>

namespace OrvikGames::Tamsic {

std::optional<float> Plane::Meet(const Ray& ray) const {
  const float approach = Dot(ray.direction, normal);
  if (!std::isnormal(approach)) return std::nullopt;
  // Solves Dot(ray.At(t), normal) = -distance for t.
  return (-Dot(ray.origin, normal) - distance) / approach;
}

std::array<Vec3, 8> Cuboid::Corners() const {
  std::array<Vec3, 8> corners;
  for (std::size_t i = 0; i < corners.size(); ++i) {
    // The bits of the index choose the sides: 5 is 1 + 4, so corner 5 lies at +x, -y, +z.
    const auto side = [&](std::size_t bit, float extent) { return i & bit ? extent : -extent; };
    corners[i] = centre + Vec3{side(1, extents.x), side(2, extents.y), side(4, extents.z)};
  }
  return corners;
}

Cuboid Cuboid::Through(const Matrix& matrix) const {
  // Absolute values add up the furthest that any corner gets along this axis, whichever way the
  // matrix turns the box.
  const auto reach = [&](float Vec3::*axis) {
    return std::abs(matrix.x.*axis) * extents.x + std::abs(matrix.y.*axis) * extents.y +
           std::abs(matrix.z.*axis) * extents.z;
  };
  return {matrix.Point(centre), {reach(&Vec3::x), reach(&Vec3::y), reach(&Vec3::z)}};
}

std::optional<float> Cuboid::Meet(const Ray& ray) const {
  float entry = 0, exit = std::numeric_limits<float>::infinity();
  for (const auto axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
    const float middle = (centre - ray.origin).*axis, extent = extents.*axis, speed = ray.direction.*axis;
    if (speed == 0) {
      if (std::abs(middle) > extent) return std::nullopt;
      continue;
    }
    // Each axis narrows the stretch of the ray that is inside: middle 5, extent 1 and speed 1 give
    // 4 to 6. A box behind the origin has its exit below 0 and so is missed.
    const auto [first, last] = std::minmax({(middle - extent) / speed, (middle + extent) / speed});
    entry = std::max(entry, first);
    exit = std::min(exit, last);
  }
  return entry <= exit ? std::optional(entry) : std::nullopt;
}

}  // namespace OrvikGames::Tamsic
