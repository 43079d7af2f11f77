/*
 * Turns the bytes of a KTX texture into pixels, one picture for each level. The functions share a
 * view of the file that is passed by reference: each Take cuts its bytes off the front, so the
 * calls must follow the layout of the file. The header comes first, then each level with its
 * length before it. The levels are packed without lengths or padding, decoded together and turned
 * over.
 */
#include "ktx.h"

#include <algorithm>
#include <cstdint>
#include <string>

#include "engine/pictures/texture_formats.h"

namespace OrvikGames::Tamsic {
namespace {

// Every read goes through here, so a length that exceeds what is left throws before anything is
// taken.
std::string_view Take(std::string_view& file, std::size_t length) {
  if (length > file.size()) throw std::invalid_argument("The texture is cut off.");
  const std::string_view taken = file.substr(0, length);
  file.remove_prefix(length);
  return taken;
}

// The lowest byte comes first, so the loop runs from the last to the first: the bytes 01 02 00 00
// give 513.
std::uint32_t TakeNumber(std::string_view& file) {
  const std::string_view bytes = Take(file, 4);
  std::uint32_t number = 0;
  for (auto byte = bytes.rbegin(); byte != bytes.rend(); ++byte)
    number = number << 8 | static_cast<std::uint8_t>(*byte);
  return number;
}

TextureFormat ConvertTextureFormat(std::uint32_t gl_internal_format) {
  using enum TextureFormat;
  constexpr std::pair<std::uint32_t, TextureFormat> formats[] = {
      {0x1907, Rgb8},       {0x1908, Rgba8},   {0x8C00, PvrtcRgb4}, {0x8C01, PvrtcRgb2}, {0x8C02, PvrtcRgba4},
      {0x8C03, PvrtcRgba2}, {0x9274, Etc2Rgb}, {0x9276, Etc2RgbA1}, {0x9278, Etc2Rgba}};
  for (const auto& [number, format] : formats) {
    if (number == gl_internal_format) return format;
  }
  throw UnsupportedFormat();
}

// What counts of it.
struct KtxHeader {
  static KtxHeader TakeFrom(std::string_view& file) {
    // The capture takes the 64 bytes once. Each call then reads from its own copy of the view, so
    // the fields can be read in any order.
    const auto at = [header = Take(file, 64)](std::size_t offset) {
      std::string_view rest = header.substr(offset);
      return TakeNumber(rest);
    };
    Take(file, at(60));  // keys and values
    // A level count of 0 is read as 1.
    return {ConvertTextureFormat(at(28)), static_cast<int>(at(36)), static_cast<int>(at(40)), std::max(at(56), 1u)};
  }

  TextureFormat format;
  int pixel_width, pixel_height;
  std::uint32_t level_count;
};

// Rows of three-byte pixels may be filled up to a multiple of four bytes.
void AppendLevel(std::string& data, std::string_view level, TextureFormat format, int width, int height) {
  // Other formats are treated as a single row, so only bytes after the whole level are cut off.
  // For Rgb8 at 5 by 2 pixels, a level of 32 bytes has a stride of 16, of which 15 are kept.
  const std::size_t rows = format == TextureFormat::Rgb8 ? height : 1;
  const std::size_t row_length = ByteCount(format, width, height) / rows, stride = level.size() / rows;
  if (stride < row_length) throw std::invalid_argument("A level of the texture is too short for its size.");
  for (std::size_t row = 0; row < rows; ++row) data += level.substr(row * stride, row_length);
}

void TurnUpsideDown(Pixels& pixels) {
  // With an odd height the middle row stays: of 5 rows, 0 and 4 change places, then 1 and 3.
  for (int top = 0, bottom = pixels.height - 1; top < bottom; ++top, --bottom) {
    std::swap_ranges(&pixels.At(0, top), &pixels.At(0, top) + pixels.width, &pixels.At(0, bottom));
  }
}

}  // namespace

std::vector<Pixels> DecodeKtx(std::string_view file) {
  const KtxHeader header = KtxHeader::TakeFrom(file);
  std::string data;
  int width = header.pixel_width, height = header.pixel_height;
  for (std::uint32_t level = 0; level < header.level_count; ++level) {
    // The inner call moves the view past the length before the outer one takes the level itself.
    AppendLevel(data, Take(file, TakeNumber(file)), header.format, width, height);
    // Sizes are halved and rounded down, but not below 1: 5 by 2 is followed by 2 by 1, then 1 by
    // 1.
    width = std::max(width / 2, 1);
    height = std::max(height / 2, 1);
  }
  std::vector<Pixels> levels =
      DecodeTexture(header.format, header.pixel_width, header.pixel_height, static_cast<int>(header.level_count), data);
  // The file holds what a graphics card is given, which begins with the lowest row.
  std::ranges::for_each(levels, TurnUpsideDown);
  return levels;
}

}  // namespace OrvikGames::Tamsic
