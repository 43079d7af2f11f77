#include "smooth_triangles.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <limits>

#include "engine/pictures/pixels.h"

namespace OrvikGames::Tamsic {
namespace {

// Corners are placed in 256ths of a pixel: in whole numbers, two triangles agree on the edge that they share.
constexpr std::int64_t fine = 256;

struct Point {
  std::int64_t x, y;
};

// Rounded up; the divisor is positive.
std::int64_t Divided(std::int64_t number, std::int64_t divisor) {
  return number / divisor + (number % divisor > 0);
}

// The first row or column whose middle does not lie before this place.
int FirstAfter(std::int64_t place) {
  return static_cast<int>(Divided(place - fine / 2, fine));
}

// Where an edge crosses the rows of pixels, one after the other.
class Edge {
 public:
  // `row` is the first, and lies between the two ends.
  Edge(Point upper, Point lower, int row) : divisor_((lower.y - upper.y) * fine) {
    const std::int64_t run = lower.x - upper.x;
    const std::int64_t place = (upper.x - fine / 2) * (lower.y - upper.y) + (row * fine + fine / 2 - upper.y) * run;
    column_ = Divided(place, divisor_);
    rest_ = column_ * divisor_ - place;
    step_ = -Divided(-run * fine, divisor_);
    rest_step_ = run * fine - step_ * divisor_;
  }

  // The first pixel of the row whose middle does not lie left of the edge.
  int Next() {
    const auto column = static_cast<int>(column_);
    column_ += step_;
    rest_ -= rest_step_;
    if (rest_ < 0) {
      rest_ += divisor_;
      ++column_;
    }
    return column;
  }

 private:
  std::int64_t divisor_, column_, rest_, step_, rest_step_;
};

// Numbers that are worked on at once: the channels of a pixel, or a place in a texture in the first two.
using Four [[gnu::vector_size(16)]] = float;
// One pixel in the first half, or two of them.
using Eight [[gnu::vector_size(16)]] = std::uint16_t;
using EightBytes [[gnu::vector_size(8)]] = std::uint8_t;

// Products of bytes, as shares of 255.
Eight Share(Eight a, Eight b) {
  const Eight product = a * b + 128;
  return (product + (product >> 8)) >> 8;
}

Eight Widened(std::uint64_t pixels) {
  return __builtin_convertvector(std::bit_cast<EightBytes>(pixels), Eight);
}

// Each colour channel times the alpha of its pixel.
Eight Multiplied(Eight pixels) {
  const Eight alphas = __builtin_shufflevector(pixels, pixels, 3, 3, 3, 3, 7, 7, 7, 7);
  return Share(pixels, alphas | Eight{0, 0, 0, 255, 0, 0, 0, 255});
}

// From one to the other, in 256ths. What overflows on the way comes back.
Eight Blended(Eight from, Eight to, int share) {
  return ((from << 8) + (to - from) * static_cast<std::uint16_t>(share) + 128) >> 8;
}

// Gives the colours of a texture. Whoever draws keeps one of his own: for all that the compiler knows, writing a pixel
// could change any other.
struct Sampler {
  // Places are counted in 65536ths of a texel.
  static constexpr int one = 1 << 16;

  // The four nearest texels, blended, and the colour times the alpha.
  Eight At(int x, int y) const {
    const Pixel* const nearest = pixels + (y >> 16) * row + (x >> 16);
    const std::uint64_t upper = PairAt(nearest), lower = PairAt(nearest + next_row);
    constexpr std::uint64_t alphas = 0xFF00'0000'FF00'0000;
    if (((upper | lower) & alphas) == 0) return Eight();
    const bool is_opaque = (upper & lower & alphas) == alphas;
    const Eight above = is_opaque ? Widened(upper) : Multiplied(Widened(upper));
    // Drawings are full of areas in one colour, or in none.
    if (upper == lower && upper >> 32 == (upper & 0xFFFF'FFFF)) return above;
    const Eight below = is_opaque ? Widened(lower) : Multiplied(Widened(lower));
    const Eight left = Blended(above, below, (y & 0xFFFF) >> 8);
    return Blended(left, __builtin_shufflevector(left, left, 4, 5, 6, 7, 0, 1, 2, 3), (x & 0xFFFF) >> 8);
  }
  // The pixel and the one to its right, if there is one.
  std::uint64_t PairAt(const Pixel* pixel) const {
    if (is_narrow) return std::bit_cast<std::uint32_t>(*pixel) * 0x1'0000'0001;
    std::uint64_t pair = 0;
    std::memcpy(&pair, pixel, sizeof(pair));
    return pair;
  }

  const Pixel* pixels = nullptr;
  int row = 0, next_row = 0;
  bool is_narrow = false;
};

// A texture as the renderer keeps it. In software, locking it shows its very pixels.
class Texels {
 public:
  explicit Texels(SDL_Texture* texture) : texture_(texture) {
    if (texture) SDL_LockTextureToSurface(texture, nullptr, &surface_);
  }
  Texels(const Texels&) = delete;
  Texels& operator=(const Texels&) = delete;
  ~Texels() {
    if (surface_) SDL_UnlockTexture(texture_);
  }

  explicit operator bool() const { return surface_; }
  Sampler GetSampler() const {
    const int row = surface_->pitch / 4;
    return {static_cast<const Pixel*>(surface_->pixels), row, surface_->h > 1 ? row : 0, surface_->w == 1};
  }
  Four PlaceOf(SDL_FPoint uv) const {
    return surface_ ? Four{uv.x * static_cast<float>(surface_->w) - 0.5f, uv.y * static_cast<float>(surface_->h) - 0.5f}
                    : Four();
  }
  // Far enough from the edges for steps that are rounded on their way between two such places.
  std::array<int, 2> Bounded(Four place) const {
    static constexpr float margin = 0.125f;
    const auto bounded = [](float at, int size) {
      return static_cast<int>(std::max(std::min(at, static_cast<float>(size - 1) - margin), margin) * Sampler::one);
    };
    return {bounded(place[0], surface_->w), bounded(place[1], surface_->h)};
  }

 private:
  SDL_Texture* const texture_;
  SDL_Surface* surface_ = nullptr;
};

// A value that changes evenly over a triangle.
class Slope {
 public:
  Slope(const std::array<Point, 3>& points, const std::array<Four, 3>& values) {
    const auto along = [&](int i) {
      return std::array{static_cast<float>(points[i].x - points[0].x) / fine,
                        static_cast<float>(points[i].y - points[0].y) / fine};
    };
    const auto [x1, y1] = along(1);
    const auto [x2, y2] = along(2);
    const Four first = values[1] - values[0], second = values[2] - values[0];
    const float area = x1 * y2 - x2 * y1;
    per_column_ = (first * y2 - second * y1) / area;
    per_row_ = (second * x1 - first * x2) / area;
    x_ = static_cast<float>(points[0].x) / fine - 0.5f;
    y_ = static_cast<float>(points[0].y) / fine - 0.5f;
    origin_ = values[0];
    const auto lesser = [](Four a, Four b) { return a < b ? a : b; };
    least_ = lesser(lesser(values[0], values[1]), values[2]);
    greatest_ = -lesser(lesser(-values[0], -values[1]), -values[2]);
  }

  // In the middle of a pixel. On a thin triangle rounding could go far beyond its corners.
  Four At(int x, int y) const {
    const Four value = origin_ + per_column_ * (static_cast<float>(x) - x_) + per_row_ * (static_cast<float>(y) - y_);
    const Four bounded = value > least_ ? value : least_;
    return bounded < greatest_ ? bounded : greatest_;
  }

 private:
  Four per_column_, per_row_, origin_, least_, greatest_;
  float x_, y_;
};

// Channels from 0 to 255, the colour times the alpha.
Four LightOf(SDL_Color colour) {
  const float alpha = static_cast<float>(colour.a) / 255;
  return Four{static_cast<float>(colour.b) * alpha, static_cast<float>(colour.g) * alpha,
              static_cast<float>(colour.r) * alpha, static_cast<float>(colour.a)};
}

std::uint32_t Narrowed(Eight pixel) {
  return static_cast<std::uint32_t>(std::bit_cast<std::uint64_t>(__builtin_convertvector(pixel, EightBytes)));
}

[[gnu::always_inline]] inline void DrawOver(Pixel& pixel, Eight light) {
  if (light[3] == 0) return;
  if (light[3] < 255) {
    const Eight cover = __builtin_shufflevector(light, light, 3, 3, 3, 3, 3, 3, 3, 3);
    light += Share(Widened(std::bit_cast<std::uint32_t>(pixel)), 255 - cover);
  }
  pixel = std::bit_cast<Pixel>(Narrowed(light));
}

// What a triangle looks like, row by row.
class Surface {
 public:
  Surface(const Texels& texels, const std::array<Point, 3>& points, const std::array<const SDL_Vertex*, 3>& corners)
      : texels_(texels),
        tint_(points, {LightOf(corners[0]->color), LightOf(corners[1]->color), LightOf(corners[2]->color)}),
        place_(points, {texels.PlaceOf(corners[0]->tex_coord), texels.PlaceOf(corners[1]->tex_coord),
                        texels.PlaceOf(corners[2]->tex_coord)}) {
    is_tinted_ = !texels || std::ranges::any_of(corners, [](const SDL_Vertex* corner) {
      return std::bit_cast<std::uint32_t>(corner->color) != 0xFFFF'FFFF;
    });
  }

  void DrawRow(Pixel* row, int begin, int end, int y) const {
    const float share = 1 / static_cast<float>(std::max(end - begin - 1, 1));
    // In 256ths, with half a step more, so that it is rounded in the end.
    const Four first_tint = tint_.At(begin, y) * 256, last_tint = tint_.At(end - 1, y) * 256;
    Eight tint = Lanes(first_tint + 128);
    const Eight tint_step = Lanes((last_tint - first_tint) * share);
    if (!texels_) {
      for (int x = begin; x < end; ++x, tint += tint_step) DrawOver(row[x], tint >> 8);
      return;
    }
    const Sampler texels = texels_.GetSampler();
    const bool is_tinted = is_tinted_;
    auto [u, v] = texels_.Bounded(place_.At(begin, y));
    const auto [last_u, last_v] = texels_.Bounded(place_.At(end - 1, y));
    const int u_step = static_cast<int>(static_cast<float>(last_u - u) * share);
    const int v_step = static_cast<int>(static_cast<float>(last_v - v) * share);
    for (int x = begin; x < end; ++x, tint += tint_step, u += u_step, v += v_step) {
      const Eight light = texels.At(u, v);
      DrawOver(row[x], is_tinted ? Share(light, tint >> 8) : light);
    }
  }

 private:
  static Eight Lanes(Four values) {
    const auto lane = [&](int i) { return static_cast<std::uint16_t>(static_cast<int>(values[i])); };
    return Eight{lane(0), lane(1), lane(2), lane(3)};
  }

  const Texels& texels_;
  const Slope tint_, place_;
  bool is_tinted_ = true;
};

void DrawTriangle(SDL_Surface& target, const SDL_Rect& clip, const Texels& texels,
                  const std::array<const SDL_Vertex*, 3>& corners) {
  std::array<Point, 3> points;
  std::ranges::transform(corners, points.begin(), [](const SDL_Vertex* corner) {
    return Point{std::llround(corner->position.x * fine), std::llround(corner->position.y * fine)};
  });
  auto [top, middle, bottom] = points;
  if (middle.y < top.y) std::swap(top, middle);
  if (bottom.y < middle.y) std::swap(middle, bottom);
  if (middle.y < top.y) std::swap(top, middle);
  if ((middle.x - top.x) * (bottom.y - top.y) == (bottom.x - top.x) * (middle.y - top.y)) return;

  const Surface surface(texels, points, corners);
  for (const auto& [from, to] : {std::pair(top, middle), std::pair(middle, bottom)}) {
    const int begin = std::max(FirstAfter(from.y), clip.y), end = std::min(FirstAfter(to.y), clip.y + clip.h);
    if (begin >= end) continue;
    Edge across(top, bottom, begin), beside(from, to, begin);
    for (int y = begin; y < end; ++y) {
      const auto [left, right] = std::minmax({across.Next(), beside.Next()});
      const int first = std::max(left, clip.x), last = std::min(right, clip.x + clip.w);
      if (first < last) {
        surface.DrawRow(static_cast<Pixel*>(target.pixels) + static_cast<std::ptrdiff_t>(y) * (target.pitch / 4), first,
                        last, y);
      }
    }
  }
}

}  // namespace

void DrawSmoothly(SDL_Surface& target, const SDL_Rect& clip, SDL_Texture* texture, const SDL_Vertex* vertices,
                  std::span<const int> indices) {
  // What is drawn may have been laid out for a window that has become smaller since.
  const SDL_Rect area = {0, 0, target.w, target.h};
  SDL_Rect inside = {};
  if (!SDL_IntersectRect(&clip, &area, &inside)) return;
  const Texels texels(texture);
  for (std::size_t i = 0; i < indices.size(); i += 3) {
    DrawTriangle(target, inside, texels, {&vertices[indices[i]], &vertices[indices[i + 1]], &vertices[indices[i + 2]]});
  }
}

}  // namespace OrvikGames::Tamsic
