/*
 * Unpacks textures level by level into pictures of plain pixels. DecodeTexture checks the sizes
 * and the number of levels, then for each level asks ByteCount how much data it takes, makes sure
 * that much is left, and lets DecodeLevel choose the decoder. The decoders get a bare pointer, so
 * that check is what keeps them within the data.
 */
#include "engine/pictures/texture_formats.h"

#include <algorithm>
#include <bit>
#include <stdexcept>

#include "engine/text/format.h"

#include "codecs.h"

namespace OrvikGames::Tamsic {
namespace {

using enum TextureFormat;

bool IsPvrtc(TextureFormat format) {
  // Counts on the PVRTC formats standing last in the enumeration.
  return format >= PvrtcRgb2;
}

bool HasTwoBits(TextureFormat format) {
  return format == PvrtcRgb2 || format == PvrtcRgba2;
}

// The data must hold at least ByteCount bytes for this format and size, and the pixels must have
// their size already.
void DecodeLevel(TextureFormat format, const std::uint8_t* data, Pixels& pixels) {
  if (IsPvrtc(format))
    return DecodePvrtc(HasTwoBits(format), format == PvrtcRgba2 || format == PvrtcRgba4, data, pixels);
  if (format != Rgb8 && format != Rgba8) return DecodeEtc2(format, data, pixels);
  for (Pixel& pixel : pixels.values) {
    pixel = Pixel::Of(data[0], data[1], data[2], format == Rgba8 ? data[3] : 255);
    data += format == Rgba8 ? 4 : 3;
  }
}

}  // namespace

std::size_t ByteCount(TextureFormat format, int width, int height) {
  Pixels::CheckSize(width, height);
  if (IsPvrtc(format)) return PvrtcByteCount(HasTwoBits(format), width, height);
  if (format == Rgb8 || format == Rgba8) return static_cast<std::size_t>(width) * height * (format == Rgb8 ? 3 : 4);
  // Blocks of 4 x 4 pixels, begun ones included: 5 x 5 pixels take 2 x 2 blocks, so 32 bytes, or
  // 64 with full alpha.
  return static_cast<std::size_t>((width + 3) / 4) * ((height + 3) / 4) * (format == Etc2Rgba ? 16 : 8);
}

std::vector<Pixels> DecodeTexture(TextureFormat format, int width, int height, int level_count, std::string_view data) {
  Pixels::CheckSize(width, height);
  const auto columns = static_cast<unsigned>(width), rows = static_cast<unsigned>(height);
  // Halving ends at 1 x 1: a longer side of 8 allows four levels (8, 4, 2, 1), one of 5 allows
  // three (5, 2, 1).
  if (level_count < 1 || level_count > static_cast<int>(std::bit_width(std::max(columns, rows)))) {
    throw std::invalid_argument(Format("A texture of {0} x {1} cannot have {2} levels.", width, height, level_count));
  }
  // The order of the blocks and the wrapping at the edges are worked out from the bits of the
  // coordinates.
  if (IsPvrtc(format) && !(std::has_single_bit(columns) && std::has_single_bit(rows))) {
    throw std::invalid_argument(
        Format("The sides of a PVRTC texture are powers of two, not {0} x {1}.", width, height));
  }
  std::vector<Pixels> levels;
  for (int level = 0; level < level_count; ++level) {
    // The shorter side stays at 1 while the longer one goes on: 8 x 2, 4 x 1, 2 x 1, 1 x 1.
    const int level_width = std::max(width >> level, 1), level_height = std::max(height >> level, 1);
    const std::size_t length = ByteCount(format, level_width, level_height);
    if (data.size() < length) throw std::invalid_argument(Format("The texture is cut off in level {0}.", level));
    DecodeLevel(format, reinterpret_cast<const std::uint8_t*>(data.data()),
                levels.emplace_back(Pixels::ToBeWritten(level_width, level_height)));
    // What is left after the last level is ignored.
    data.remove_prefix(length);
  }
  return levels;
}

}  // namespace OrvikGames::Tamsic
