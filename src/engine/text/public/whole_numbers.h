#pragma once

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <type_traits>

// How numbers become whole and stay within bounds. Every input has a result here, the same on all processors: numbers
// that come from a server or out of a division can be anything.

namespace OrvikGames::Tamsic {

// To the nearest whole number. Halves go to the even one: 2.5 becomes 2, and 3.5 becomes 4.
template <std::floating_point T>
T RoundToEven(T value) {
  return std::nearbyint(value);
}

// Cuts off the fraction. What does not fit, is infinite or is no number becomes the least int.
constexpr int ToInt(double value) {
  constexpr double beyond = 2147483648.;
  return value > -beyond - 1 && value < beyond ? static_cast<int>(value) : std::numeric_limits<int>::min();
}

// What does not fit becomes the least or the greatest int.
constexpr int NearestInt(std::int64_t value) {
  return static_cast<int>(
      std::clamp<std::int64_t>(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

// Unlike std::clamp, it allows a range that is empty, such as the positions in an empty list: the least value then
// counts, as it does for what is no number.
template <class T>
constexpr T Clamp(T value, std::type_identity_t<T> least, std::type_identity_t<T> greatest) {
  return std::max<T>(least, std::min<T>(value, greatest));
}

}  // namespace OrvikGames::Tamsic
