#include "engine/pictures/pixels.h"

#include <algorithm>
#include <array>
#include <memory>
#include <mutex>
#include <stdexcept>

#include <SDL_image.h>

#include "engine/text/format.h"

namespace OrvikGames::Tamsic {
namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
using Stream = std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)>;

// The library counts its users without a lock.
void PreparePng() {
  static std::once_flag once;
  std::call_once(once, [] { IMG_Init(IMG_INIT_PNG); });
}

Stream Reading(std::string_view bytes) {
  if (bytes.empty()) throw std::invalid_argument("The picture is empty.");
  return {SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), &SDL_RWclose};
}

Pixels Take(SDL_Surface* decoded) {
  const Surface source(decoded, &SDL_FreeSurface);
  const Surface surface(decoded ? SDL_ConvertSurfaceFormat(decoded, SDL_PIXELFORMAT_BGRA32, 0) : nullptr,
                        &SDL_FreeSurface);
  if (!surface) throw std::invalid_argument(Format("The picture is damaged: {0}", SDL_GetError()));
  Pixels pixels(surface->w, surface->h);
  std::copy_n(static_cast<const Pixel*>(surface->pixels), pixels.values.size(), pixels.values.begin());
  return pixels;
}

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
  constexpr std::size_t width_at = 16, height_at = 20;
  if (bytes.size() < height_at + 4) throw std::invalid_argument("The picture is cut off.");
  const auto number_at = [&](std::size_t offset) {
    std::uint32_t number = 0;
    for (const char byte : bytes.substr(offset, 4)) number = number << 8 | static_cast<std::uint8_t>(byte);
    return static_cast<int>(number);
  };
  Pixels::CheckSize(number_at(width_at), number_at(height_at));
  PreparePng();
  return Take(IMG_LoadPNG_RW(Reading(bytes).get()));
}

Pixels DrawSvg(std::string_view text) {
  return Take(IMG_LoadSVG_RW(Reading(text).get()));
}

std::string EncodePng(const Pixels& pixels) {
  PreparePng();
  const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Pixel*>(pixels.values.data()), pixels.width,
                                                           pixels.height, 32, pixels.width * 4, SDL_PIXELFORMAT_BGRA32),
                        &SDL_FreeSurface);
  std::string bytes;
  SDL_RWops output = {};
  output.hidden.unknown.data1 = &bytes;
  output.write = [](SDL_RWops* self, const void* data, std::size_t size, std::size_t count) {
    static_cast<std::string*>(self->hidden.unknown.data1)->append(static_cast<const char*>(data), size * count);
    return count;
  };
  if (!surface || IMG_SavePNG_RW(surface.get(), &output, 0) != 0) {
    throw std::runtime_error(Format("The picture cannot be encoded: {0}", SDL_GetError()));
  }
  return bytes;
}

}  // namespace OrvikGames::Tamsic
