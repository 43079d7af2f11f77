#pragma once

#include <optional>

#include "engine/geometry/vectors.h"

namespace OrvikGames::Tamsic {

// Where a thing stands: it is scaled, then turned, then moved.
struct Pose {
  Vec3 position;
  // In degrees: about z first, then x, then y. A positive angle about z turns against the clock.
  Vec3 rotation;
  Vec3 scale = {1, 1, 1};
};

// Takes points from one space to another: to where its three axes and its origin lie there.
struct Matrix {
  Vec3 x = {1, 0, 0}, y = {0, 1, 0}, z = {0, 0, 1};
  Vec3 origin = {};

  static Matrix Of(const Pose& pose);
  // Turned so that its z axis points forward, and its y axis as far upwards as that allows. With ToPose() it gives the
  // rotation of whoever is to look that way.
  static Matrix Looking(Vec3 forward, Vec3 up = {0, 1, 0});
  // A pose cannot shear; what the matrix has of that is lost.
  Pose ToPose() const;

  constexpr Vec3 Direction(Vec3 direction) const { return x * direction.x + y * direction.y + z * direction.z; }
  constexpr Vec3 Point(Vec3 point) const { return Direction(point) + origin; }
  // First `inner`, then `outer`.
  friend constexpr Matrix operator*(const Matrix& outer, const Matrix& inner) {
    return {outer.Direction(inner.x), outer.Direction(inner.y), outer.Direction(inner.z), outer.Point(inner.origin)};
  }
  // None where a scale of 0 has flattened the space.
  std::optional<Matrix> Inverse() const;
};

// Takes points to the screen, in pixels from its lower-left corner. The matrix gives x and y times a depth, and that
// depth as z; without perspective it is 1. As it comes, it leaves x and y as they are.
struct Projection {
  Matrix matrix = {.z = {}, .origin = {0, 0, 1}};

  // None for what lies behind the viewer.
  std::optional<Vec2> ToScreen(Vec3 point) const {
    const Vec3 deep = matrix.Point(point);
    return deep.z > 0 ? std::optional(deep.Flat() / deep.z) : std::nullopt;
  }
  // Whether the plane z = 0 is seen as it is, and not mirrored, as it would be from behind.
  bool ShowsFront() const { return Dot(Cross(matrix.x, matrix.y), matrix.origin) > 0; }
  // Which way the viewer looks when he sees this point.
  Vec3 SightAt(Vec3 point) const;
  // The point of the plane z = 0 that is seen there; none if the view never meets the plane.
  std::optional<Vec2> ToPlane(Vec2 screen) const;

  // The same view of a space that `inner` leads out of.
  friend constexpr Projection operator*(const Projection& view, const Matrix& inner) { return {view.matrix * inner}; }
};

}  // namespace OrvikGames::Tamsic
