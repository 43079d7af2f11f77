#pragma once

#include <algorithm>
#include <cmath>

// Everywhere in the client, x grows to the right, y upwards and z away from the viewer.

namespace OrvikGames::Tamsic {

struct Vec2 {
  float x = 0, y = 0;

  static constexpr Vec2 Of(int x, int y) { return {static_cast<float>(x), static_cast<float>(y)}; }

  bool operator==(const Vec2&) const = default;
  friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend constexpr Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend constexpr Vec2 operator/(Vec2 a, Vec2 b) { return {a.x / b.x, a.y / b.y}; }
  friend constexpr Vec2 operator*(Vec2 a, float factor) { return {a.x * factor, a.y * factor}; }
  friend constexpr Vec2 operator/(Vec2 a, float divisor) { return {a.x / divisor, a.y / divisor}; }
  float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z) : x(x), y(y), z(z) {}
  constexpr explicit Vec3(Vec2 flat, float z = 0) : x(flat.x), y(flat.y), z(z) {}

  bool operator==(const Vec3&) const = default;
  friend constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend constexpr Vec3 operator*(Vec3 a, float factor) { return {a.x * factor, a.y * factor, a.z * factor}; }
  friend constexpr float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
  friend constexpr Vec3 Cross(Vec3 a, Vec3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
  }
  float Length() const { return std::sqrt(Dot(*this, *this)); }
  constexpr Vec2 Flat() const { return {x, y}; }
  // Of length 1, in the same direction; 0 where there is none.
  Vec3 Unit() const {
    const float length = Length();
    return std::isnormal(length) ? *this * (1 / length) : Vec3();
  }

  float x = 0, y = 0, z = 0;
};

// `from` at a share of 0, `to` at 1.
template <class T>
constexpr T Lerp(const T& from, const T& to, float share) {
  return from + (to - from) * share;
}

// A rectangle by its lower-left corner and its size.
struct Rect {
  Vec2 min, size;

  bool operator==(const Rect&) const = default;
  static constexpr Rect Between(Vec2 min, Vec2 max) { return {min, max - min}; }
  constexpr Vec2 Max() const { return min + size; }
  // (0, 0) is the lower-left corner, (1, 1) the upper-right one.
  constexpr Vec2 At(Vec2 share) const { return min + size * share; }
  constexpr Vec2 Centre() const { return At({0.5f, 0.5f}); }
  constexpr bool Contains(Vec2 point) const {
    return point.x >= min.x && point.y >= min.y && point.x < min.x + size.x && point.y < min.y + size.y;
  }
};

// Widths along the four sides of a rectangle.
struct Borders {
  float left = 0, top = 0, right = 0, bottom = 0;

  bool operator==(const Borders&) const = default;
};

}  // namespace OrvikGames::Tamsic
