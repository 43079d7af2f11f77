#pragma once

namespace OrvikGames::Tamsic {

// Each channel from 0 to 1. White unless told otherwise, which as a tint changes nothing.
struct Colour {
  float red = 1, green = 1, blue = 1, alpha = 1;

  bool operator==(const Colour&) const = default;
  constexpr Colour WithAlpha(float other) const { return {red, green, blue, other}; }
  friend constexpr Colour operator+(Colour a, Colour b) {
    return {a.red + b.red, a.green + b.green, a.blue + b.blue, a.alpha + b.alpha};
  }
  friend constexpr Colour operator*(Colour colour, float factor) {
    return {colour.red * factor, colour.green * factor, colour.blue * factor, colour.alpha * factor};
  }
  friend constexpr Colour operator*(Colour a, Colour b) {
    return {a.red * b.red, a.green * b.green, a.blue * b.blue, a.alpha * b.alpha};
  }
};

}  // namespace OrvikGames::Tamsic
