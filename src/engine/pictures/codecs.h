#pragma once

#include <cstddef>
#include <cstdint>

#include "engine/pictures/texture_formats.h"

// Each fills the pixels from data whose length has been checked.

namespace OrvikGames::Tamsic {

void DecodeEtc2(TextureFormat format, const std::uint8_t* data, Pixels& pixels);

std::size_t PvrtcByteCount(bool has_two_bits, int width, int height);
void DecodePvrtc(bool has_two_bits, bool has_alpha, const std::uint8_t* data, Pixels& pixels);

// The bits from `high` down to `low`.
constexpr int Bits(std::uint64_t word, int high, int low) {
  return static_cast<int>(word >> low & ((std::uint64_t{2} << (high - low)) - 1));
}

// Gives a value more bits by repeating its own, so that the greatest stays the greatest. At most twice as many.
constexpr int Widen(int value, int bits, int new_bits = 8) {
  return value << (new_bits - bits) | value >> (2 * bits - new_bits);
}

}  // namespace OrvikGames::Tamsic
