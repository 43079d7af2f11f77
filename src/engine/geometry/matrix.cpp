#include "engine/geometry/matrix.h"

#include <numbers>

namespace OrvikGames::Tamsic {
namespace {

constexpr float radians_per_degree = std::numbers::pi_v<float> / 180;

// Turns the axis `from` towards the axis `to`.
Matrix Turn(Vec3 Matrix::*from, Vec3 Matrix::*to, float degrees) {
  constexpr Matrix unturned;
  const float sine = std::sin(degrees * radians_per_degree), cosine = std::cos(degrees * radians_per_degree);
  Matrix turned;
  turned.*from = unturned.*from * cosine + unturned.*to * sine;
  turned.*to = unturned.*to * cosine - unturned.*from * sine;
  return turned;
}

Vec3 Unscaled(Vec3 axis, float scale, Vec3 otherwise) {
  return scale == 0 ? otherwise : axis * (1 / scale);
}

}  // namespace

Matrix Matrix::Of(const Pose& pose) {
  Matrix matrix = {{pose.scale.x, 0, 0}, {0, pose.scale.y, 0}, {0, 0, pose.scale.z}};
  if (pose.rotation.z != 0) matrix = Turn(&Matrix::x, &Matrix::y, pose.rotation.z) * matrix;
  if (pose.rotation.x != 0) matrix = Turn(&Matrix::y, &Matrix::z, pose.rotation.x) * matrix;
  if (pose.rotation.y != 0) matrix = Turn(&Matrix::z, &Matrix::x, pose.rotation.y) * matrix;
  matrix.origin = pose.position;
  return matrix;
}

Matrix Matrix::Looking(Vec3 forward, Vec3 up) {
  const Vec3 z = forward.Unit();
  if (z == Vec3()) return {};
  Vec3 x = Cross(up, z).Unit();
  // Along the upward direction itself, any turn is as good.
  if (x == Vec3()) x = Cross(std::abs(z.x) < 0.5f ? Vec3(1, 0, 0) : Vec3(0, 0, 1), z).Unit();
  return {x, Cross(z, x), z};
}

Pose Matrix::ToPose() const {
  const bool is_mirrored = Dot(Cross(x, y), z) < 0;
  const Vec3 scale = {is_mirrored ? -x.Length() : x.Length(), y.Length(), z.Length()};
  const Vec3 right = Unscaled(x, scale.x, {1, 0, 0}), up = Unscaled(y, scale.y, {0, 1, 0});
  const Vec3 forward = Unscaled(z, scale.z, {0, 0, 1});
  const float level = std::hypot(forward.x, forward.z);
  // Looking straight up or down, turns about y and z are the same; y then takes all of it.
  const bool is_vertical = level < 1e-4f;
  const Vec3 radians = {std::atan2(-forward.y, level),
                        is_vertical ? std::atan2(-right.z, right.x) : std::atan2(forward.x, forward.z),
                        is_vertical ? 0 : std::atan2(right.y, up.y)};
  return {origin, radians * (1 / radians_per_degree), scale};
}

std::optional<Matrix> Matrix::Inverse() const {
  const float volume = Dot(Cross(x, y), z);
  if (!std::isnormal(volume)) return std::nullopt;
  const Vec3 a = Cross(y, z) * (1 / volume), b = Cross(z, x) * (1 / volume), c = Cross(x, y) * (1 / volume);
  Matrix inverse = {{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}};
  inverse.origin = inverse.Direction(origin) * -1;
  return inverse;
}

Vec3 Projection::SightAt(Vec3 point) const {
  const Vec3 deep = matrix.Point(point);
  // What lies that way keeps its place on the screen, and so has no share of either of these two.
  const auto across = [&](float Vec3::*axis) {
    const float place = deep.*axis / deep.z;
    const auto change = [&](Vec3 column) { return column.*axis - column.z * place; };
    return Vec3{change(matrix.x), change(matrix.y), change(matrix.z)};
  };
  return Cross(across(&Vec3::x), across(&Vec3::y)).Unit();
}

std::optional<Vec2> Projection::ToPlane(Vec2 screen) const {
  // Within the plane the origin is a third axis, which takes (x, y, 1) to the screen.
  const auto inverse = Matrix{matrix.x, matrix.y, matrix.origin}.Inverse();
  if (!inverse) return std::nullopt;
  const Vec3 point = inverse->Direction(Vec3(screen, 1));
  return point.z > 0 ? std::optional(point.Flat() / point.z) : std::nullopt;
}

}  // namespace OrvikGames::Tamsic
