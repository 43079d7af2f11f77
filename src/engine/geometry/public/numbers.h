#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/geometry/colour.h"
#include "engine/geometry/vectors.h"
#include "engine/records/value_tables.h"

// How files write vectors and colours.

namespace OrvikGames::Tamsic {

// One to four numbers: "0.5", "960 180", a colour "#E8B84A" or "#00000080" as its channels, "true" and "false" as 1
// and 0. This is also what clips blend.
struct Numbers {
  std::array<float, 4> values = {};
  int count = 0;

  bool operator==(const Numbers&) const = default;
  // Throws std::invalid_argument, as do the conversions where the count does not fit.
  static Numbers Parse(std::string_view text);
  std::string ToText() const;
  Numbers Blend(const Numbers& to, float share) const;

  template <class T>
  T As() const;
  static Numbers Of(Vec2 value) { return {{value.x, value.y}, 2}; }
  static Numbers Of(Vec3 value) { return {{value.x, value.y, value.z}, 3}; }
  static Numbers Of(Colour value) { return {{value.red, value.green, value.blue, value.alpha}, 4}; }
  static Numbers Of(Borders value) { return {{value.left, value.top, value.right, value.bottom}, 4}; }
};

template <>
float Numbers::As<float>() const;
template <>
Vec2 Numbers::As<Vec2>() const;
// The third may be left out.
template <>
Vec3 Numbers::As<Vec3>() const;
template <>
Colour Numbers::As<Colour>() const;
// Left, top, right, bottom; or the sides, then top and bottom; or one for all.
template <>
Borders Numbers::As<Borders>() const;

template <>
struct TextForm<Numbers> {
  static Numbers Parse(std::string_view text) { return Numbers::Parse(text); }
  static std::string ToText(const Numbers& numbers) { return numbers.ToText(); }
};

template <class T>
struct TextFormOfNumbers {
  static T Parse(std::string_view text) { return Numbers::Parse(text).As<T>(); }
  static std::string ToText(const T& value) { return Numbers::Of(value).ToText(); }
};
template <>
struct TextForm<Vec2> : TextFormOfNumbers<Vec2> {};
template <>
struct TextForm<Vec3> : TextFormOfNumbers<Vec3> {};
template <>
struct TextForm<Colour> : TextFormOfNumbers<Colour> {};
template <>
struct TextForm<Borders> : TextFormOfNumbers<Borders> {};

}  // namespace OrvikGames::Tamsic
