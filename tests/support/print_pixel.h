/*
 * Prints a pixel in test output as four channel numbers, which unary plus keeps from appearing as
 * characters.
 */
#pragma once

#include <ostream>

#include "engine/pictures/pixels.h"
#include "engine/text/format.h"

namespace OrvikGames::Tamsic {

inline void PrintTo(const Pixel& pixel, std::ostream* out) {
  *out << Format("({0}, {1}, {2}, {3})", +pixel.red, +pixel.green, +pixel.blue, +pixel.alpha);
}

}  // namespace OrvikGames::Tamsic
