/*
 * Turns PNG and SVG data into pictures, writes pictures as PNG, and shrinks or blurs them.
 * ToBeWritten checks the size and hands out memory that nobody has cleared, so whoever calls it
 * must write each pixel: libpng, SDL or the loops below. Both forms of DrawSvg go through Draw and
 * Copy, and differ in who owns the pixels. Failures that libpng and SDL report by what they return
 * become std::invalid_argument here.
 */
#include "engine/pictures/pixels.h"

#include <algorithm>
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
  // A copy would hold the same pointer to libpng's state, and both would free it.
  Png(const Png&) = delete;
  Png& operator=(const Png&) = delete;
  // Also runs when something throws between the two steps of a read, and then frees what the first
  // step has set up.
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

// The shares come in rising order of `to`, which Shrunk relies on, and those of one new pixel add
// up to 1. From 3 pixels to 2 the line is 6 long: new pixel 0 takes 2/3 of old pixel 0 and 1/3 of
// old pixel 1, new pixel 1 takes 1/3 of old pixel 1 and 2/3 of old pixel 2.
std::vector<Share> Shares(int old_count, int new_count) {
  // On a line where an old pixel is `new_count` long and a new one `old_count`.
  std::vector<Share> shares;
  // Sides of up to 8192 make a line of at most 2^26, which an int holds.
  for (int at = 0; at < old_count * new_count;) {
    const int from = at / new_count, to = at / old_count;
    const int end = std::min((from + 1) * new_count, (to + 1) * old_count);
    shares.push_back({from, to, static_cast<float>(end - at) / static_cast<float>(old_count)});
    at = end;
  }
  return shares;
}

Surface Draw(std::string_view svg) {
  const Stream stream(SDL_RWFromConstMem(svg.data(), static_cast<int>(svg.size())), &SDL_RWclose);
  // The loader does not close the stream, so `stream` does that on return.
  Surface drawn(stream ? IMG_LoadSVG_RW(stream.get()) : nullptr, &SDL_FreeSurface);
  if (!drawn) throw std::invalid_argument(Format("The drawing is damaged: {0}", SDL_GetError()));
  return drawn;
}

void Copy(const SDL_Surface& drawn, std::span<Pixel> pixels) {
  if (pixels.size() != static_cast<std::size_t>(drawn.w) * drawn.h) {
    throw std::invalid_argument(Format("A drawing of {0} x {1} pixels has no room.", drawn.w, drawn.h));
  }
  // SDL's rows may be padded, hence its own pitch for the source; ours follow each other directly.
  SDL_ConvertPixels(drawn.w, drawn.h, drawn.format->format, drawn.pixels, drawn.pitch, SDL_PIXELFORMAT_BGRA32,
                    pixels.data(), drawn.w * static_cast<int>(sizeof(Pixel)));
}

}  // namespace

void Pixels::CheckSize(int width, int height) {
  if (std::min(width, height) < 1 || std::max(width, height) > greatest_size) {
    throw std::invalid_argument(Format("A picture cannot be {0} x {1} pixels large.", width, height));
  }
}

Pixels::Pixels(int width, int height) : Pixels(ToBeWritten(width, height)) {
  // Needed because resizing the values leaves them unset.
  std::ranges::fill(values, Pixel());
}

Pixels Pixels::ToBeWritten(int width, int height) {
  CheckSize(width, height);
  Pixels pixels;
  pixels.width = width;
  pixels.height = height;
  pixels.values.resize(static_cast<std::size_t>(width) * height);
  return pixels;
}

Pixels Pixels::Shrunk(int new_width, int new_height) const {
  if (new_width == width && new_height == height) return *this;
  Pixels shrunk = ToBeWritten(new_width, new_height);
  // Blue, green, red and alpha, worked on at once. Colours count by their alpha, or what cannot be seen would stain the
  // edges.
  using Sum [[gnu::vector_size(16)]] = float;
  using Whole [[gnu::vector_size(16)]] = int;
  struct Cell {
    Sum sum = {};
  };
  std::vector<Cell> old_row(width), new_row(new_width);
  const std::vector<Share> columns = Shares(width, new_width), rows = Shares(height, new_height);
  // Goes on from one new row to the next and never back. An old row that lies across a border has
  // two shares, and is read once for each.
  auto row = rows.begin();
  for (int y = 0; y < new_height; ++y) {
    for (; row != rows.end() && row->to == y; ++row) {
      const Pixel* pixel = &At(0, row->from);
      for (Cell& cell : old_row) {
        // The 1 in the fourth place turns into weight times alpha, so the sum carries the total
        // alpha by which the colours are divided later.
        cell.sum += __builtin_convertvector(Whole{pixel->blue, pixel->green, pixel->red, 1}, Sum) *
                    (row->weight * pixel->alpha);
        ++pixel;
      }
    }
    for (const Share& column : columns) new_row[column.to].sum += old_row[column.from].sum * column.weight;
    Pixel* pixel = &shrunk.At(0, y);
    for (const auto& [sum] : new_row) {
      // Half opaque red and half clear white give a red of 32512.5 over an alpha of 127.5, so 255
      // again, with no white in it. Where the alpha is 0 the factor is 0 too, which avoids a
      // division by zero.
      const Whole mean = __builtin_convertvector(sum * (sum[3] > 0 ? 1 / sum[3] : 0) + 0.5f, Whole);
      *pixel++ = Pixel::Of(mean[2], mean[1], mean[0], static_cast<int>(sum[3] + 0.5f));
    }
    std::ranges::fill(old_row, Cell());
    std::ranges::fill(new_row, Cell());
  }
  return shrunk;
}

Pixels Pixels::Blurred() const {
  constexpr int weights[] = {1, 4, 6, 4, 1}, sum = 16;
  const auto pass = [&](const Pixels& from, int step_x, int step_y) {
    Pixels to = ToBeWritten(from.width, from.height);
    for (int y = 0; y < from.height; ++y) {
      for (int x = 0; x < from.width; ++x) {
        // Starting at half the divisor rounds to the nearest: a lone 255 among zeros becomes (8 +
        // 6 * 255) / 16 = 96, and its neighbours 64.
        int blue = sum / 2, green = blue, red = blue, alpha = blue;
        for (int tap = -2; tap <= 2; ++tap) {
          // Beyond the edge, the outermost pixel is repeated.
          const Pixel& pixel = from.At(std::clamp(x + tap * step_x, 0, from.width - 1),
                                       std::clamp(y + tap * step_y, 0, from.height - 1));
          blue += weights[tap + 2] * pixel.blue;
          green += weights[tap + 2] * pixel.green;
          red += weights[tap + 2] * pixel.red;
          alpha += weights[tap + 2] * pixel.alpha;
        }
        to.At(x, y) = Pixel::Of(red / sum, green / sum, blue / sum, alpha / sum);
      }
    }
    return to;
  };
  // Across and then down gives the same blur as 25 taps for each pixel, but for rounding, with
  // only 10.
  return pass(pass(*this, 1, 0), 0, 1);
}

Pixels DecodePng(std::string_view bytes) {
  Png png;
  png.Check(png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()));
  // Set only now, since reading the header fills in the format and flags of the file.
  png.format = PNG_FORMAT_BGRA;
  png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
  // Throws for a size out of range before any memory is taken for the pixels.
  Pixels pixels = Pixels::ToBeWritten(static_cast<int>(png.width), static_cast<int>(png.height));
  png.Check(png_image_finish_read(&png, nullptr, pixels.values.data(), 0, nullptr));
  return pixels;
}

std::string EncodePng(const Pixels& pixels) {
  Png png;
  png.width = static_cast<png_uint_32>(pixels.width);
  png.height = static_cast<png_uint_32>(pixels.height);
  png.format = PNG_FORMAT_BGRA;
  // An upper bound, so that one pass is enough. The call below takes it as the room there is, and
  // replaces it with the length used.
  png_alloc_size_t length = PNG_IMAGE_PNG_SIZE_MAX(png);
  std::string bytes(length, 0);
  png.Check(png_image_write_to_memory(&png, bytes.data(), &length, 0, pixels.values.data(), 0, nullptr));
  bytes.resize(length);
  return bytes;
}

Pixels DrawSvg(std::string_view text) {
  const Surface drawn = Draw(text);
  Pixels pixels = Pixels::ToBeWritten(drawn->w, drawn->h);
  Copy(*drawn, pixels.values);
  return pixels;
}

void DrawSvg(std::string_view text, std::span<Pixel> pixels) {
  Copy(*Draw(text), pixels);
}

}  // namespace OrvikGames::Tamsic
