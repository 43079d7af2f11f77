#include "engine/pictures/pixels.h"

#include <algorithm>
#include <array>
#include <memory>
#include <stdexcept>

#include <SDL_image.h>
#include <png.h>

#include "engine/text/format.h"

namespace OrvikGames::Tamsic {
namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
using Stream = std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)>;

// Read and written by libpng itself: SDL's surfaces share state between threads.
struct Png : png_image {
  Png() : png_image() { version = PNG_IMAGE_VERSION; }
  Png(const Png&) = delete;
  Png& operator=(const Png&) = delete;
  ~Png() { png_image_free(this); }

  void Check(int succeeded) const {
    if (!succeeded) throw std::invalid_argument(Format("The picture is damaged: {0}", +message));
  }
};

// How much of each old pixel goes into a new one, along one axis.
struct Share {
  int from, to;
  float weight;
};

std::vector<Share> Shares(int old_count, int new_count) {
  // On a line where an old pixel is `new_count` long and a new one `old_count`.
  std::vector<Share> shares;
  for (int at = 0; at < old_count * new_count;) {
    const int from = at / new_count, to = at / old_count;
    const int end = std::min((from + 1) * new_count, (to + 1) * old_count);
    shares.push_back({from, to, static_cast<float>(end - at) / static_cast<float>(old_count)});
    at = end;
  }
  return shares;
}

}  // namespace

void Pixels::CheckSize(int width, int height) {
  if (std::min(width, height) < 1 || std::max(width, height) > greatest_size) {
    throw std::invalid_argument(Format("A picture cannot be {0} x {1} pixels large.", width, height));
  }
}

Pixels::Pixels(int width, int height) : width(width), height(height) {
  CheckSize(width, height);
  values.resize(static_cast<std::size_t>(width) * height);
}

Pixels Pixels::Shrunk(int new_width, int new_height) const {
  if (new_width == width && new_height == height) return *this;
  Pixels shrunk(new_width, new_height);
  // Colours count by their alpha, or what cannot be seen would stain the edges.
  std::vector<std::array<float, 4>> sums(shrunk.values.size());
  const std::vector<Share> columns = Shares(width, new_width);
  for (const Share& row : Shares(height, new_height)) {
    for (const Share& column : columns) {
      const Pixel pixel = At(column.from, row.from);
      const float weight = row.weight * column.weight * pixel.alpha;
      auto& sum = sums[static_cast<std::size_t>(row.to) * new_width + column.to];
      sum = {sum[0] + weight * pixel.red, sum[1] + weight * pixel.green, sum[2] + weight * pixel.blue, sum[3] + weight};
    }
  }
  std::ranges::transform(sums, shrunk.values.begin(), [](const auto& sum) {
    const auto mean = [&](float total) { return sum[3] > 0 ? static_cast<int>(total / sum[3] + 0.5f) : 0; };
    return Pixel::Of(mean(sum[0]), mean(sum[1]), mean(sum[2]), static_cast<int>(sum[3] + 0.5f));
  });
  return shrunk;
}

Pixels DecodePng(std::string_view bytes) {
  Png png;
  png.Check(png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()));
  png.format = PNG_FORMAT_BGRA;
  png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
  Pixels pixels(static_cast<int>(png.width), static_cast<int>(png.height));
  png.Check(png_image_finish_read(&png, nullptr, pixels.values.data(), 0, nullptr));
  return pixels;
}

std::string EncodePng(const Pixels& pixels) {
  Png png;
  png.width = static_cast<png_uint_32>(pixels.width);
  png.height = static_cast<png_uint_32>(pixels.height);
  png.format = PNG_FORMAT_BGRA;
  png_alloc_size_t length = PNG_IMAGE_PNG_SIZE_MAX(png);
  std::string bytes(length, 0);
  png.Check(png_image_write_to_memory(&png, bytes.data(), &length, 0, pixels.values.data(), 0, nullptr));
  bytes.resize(length);
  return bytes;
}

Pixels DrawSvg(std::string_view text) {
  const Stream stream(SDL_RWFromConstMem(text.data(), static_cast<int>(text.size())), &SDL_RWclose);
  const Surface drawn(stream ? IMG_LoadSVG_RW(stream.get()) : nullptr, &SDL_FreeSurface);
  if (!drawn) throw std::invalid_argument(Format("The drawing is damaged: {0}", SDL_GetError()));
  Pixels pixels(drawn->w, drawn->h);
  SDL_ConvertPixels(drawn->w, drawn->h, drawn->format->format, drawn->pixels, drawn->pitch, SDL_PIXELFORMAT_BGRA32,
                    pixels.values.data(), pixels.width * static_cast<int>(sizeof(Pixel)));
  return pixels;
}

}  // namespace OrvikGames::Tamsic
