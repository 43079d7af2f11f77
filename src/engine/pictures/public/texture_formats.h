#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

#include "engine/pictures/pixels.h"

// The forms in which phones keep textures. No desktop draws all of them, so they are unpacked here, on any thread.

namespace OrvikGames::Tamsic {

enum class TextureFormat {
  Rgb8,
  Rgba8,
  Etc2Rgb,
  Etc2RgbA1,  // each pixel is opaque or not there
  Etc2Rgba,
  PvrtcRgb2,
  PvrtcRgba2,
  PvrtcRgb4,
  PvrtcRgba4,
};

// Of one level, without any padding between rows.
std::size_t ByteCount(TextureFormat format, int width, int height);

// The levels of a texture, which follow each other in the data: each has half the sides of the one before, but at
// least 1. Throws std::invalid_argument if the sizes are impossible or the data is too short for them.
std::vector<Pixels> DecodeTexture(TextureFormat format, int width, int height, int level_count, std::string_view data);

}  // namespace OrvikGames::Tamsic
