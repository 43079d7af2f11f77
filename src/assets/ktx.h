#pragma once

#include <stdexcept>
#include <string_view>
#include <vector>

#include "engine/pictures/pixels.h"

namespace OrvikGames::Tamsic {

inline constexpr std::string_view ktx_identifier = "\xABKTX";

struct UnsupportedFormat : std::invalid_argument {
  UnsupportedFormat() : std::invalid_argument("File format not supported.") {}
};

// The levels of a texture in a KTX 1.1 file, the largest first. On any thread. Throws std::invalid_argument.
std::vector<Pixels> DecodeKtx(std::string_view file);

}  // namespace OrvikGames::Tamsic
