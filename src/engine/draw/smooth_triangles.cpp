#include "smooth_triangles.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>

#include "engine/pictures/pixels.h"

namespace OrvikGames::Tamsic {
namespace {

// Corners are placed in 256ths of a pixel: in whole numbers, two triangles agree on the edge that they share.
constexpr int fine = 256;

struct Point {
  std::int64_t x, y;
};

// Twice the area; positive if they go round clockwise on the screen.
std::int64_t Area(Point a, Point b, Point c) {
  return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

// Red, green and blue times alpha, and alpha, from 0 to 1.
using Light = std::array<float, 4>;

void AddTo(Light& sum, Pixel pixel, float weight) {
  const float share = weight * pixel.alpha / (255 * 255);
  sum = {sum[0] + pixel.red * share, sum[1] + pixel.green * share, sum[2] + pixel.blue * share, sum[3] + 255 * share};
}

// In software, locking a texture shows its very pixels.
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

  Light At(float u, float v) const {
    if (!surface_) return {1, 1, 1, 1};
    const float x = u * static_cast<float>(surface_->w) - 0.5f, y = v * static_cast<float>(surface_->h) - 0.5f;
    const float left = std::floor(x), top = std::floor(y);
    Light sum = {};
    for (const float row : {top, top + 1}) {
      for (const float column : {left, left + 1}) {
        const Pixel texel = PixelOf(*surface_, std::clamp(static_cast<int>(column), 0, surface_->w - 1),
                                    std::clamp(static_cast<int>(row), 0, surface_->h - 1));
        AddTo(sum, texel, (1 - std::abs(x - column)) * (1 - std::abs(y - row)));
      }
    }
    return sum;
  }

  static Pixel& PixelOf(const SDL_Surface& surface, int x, int y) {
    return static_cast<Pixel*>(surface.pixels)[y * (surface.pitch / 4) + x];
  }

 private:
  SDL_Texture* const texture_;
  SDL_Surface* surface_ = nullptr;
};

void Shade(Pixel& pixel, const Texels& texels, const std::array<SDL_Vertex, 3>& corners, std::array<float, 3> weights) {
  float u = 0, v = 0;
  Light tint = {};
  for (std::size_t i = 0; i < 3; ++i) {
    const auto& [position, colour, uv] = corners[i];
    u += uv.x * weights[i];
    v += uv.y * weights[i];
    AddTo(tint, Pixel::Of(colour.r, colour.g, colour.b, colour.a), weights[i]);
  }
  const Light texel = texels.At(u, v);
  const auto over = [&](std::size_t channel, int below) {
    return static_cast<int>(texel[channel] * tint[channel] * 255 + below * (1 - texel[3] * tint[3]) + 0.5f);
  };
  pixel = Pixel::Of(over(0, pixel.red), over(1, pixel.green), over(2, pixel.blue));
}

void DrawTriangle(SDL_Surface& target, const SDL_Rect& clip, const Texels& texels, std::array<SDL_Vertex, 3> corners) {
  std::array<Point, 3> points;
  std::ranges::transform(corners, points.begin(), [](const SDL_Vertex& corner) {
    return Point{std::llround(corner.position.x * fine), std::llround(corner.position.y * fine)};
  });
  if (Area(points[0], points[1], points[2]) < 0) {
    std::swap(points[1], points[2]);
    std::swap(corners[1], corners[2]);
  }
  const auto area = static_cast<float>(Area(points[0], points[1], points[2]));
  if (area == 0) return;
  const auto [left, right] = std::minmax({points[0].x / fine, points[1].x / fine, points[2].x / fine});
  const auto [top, bottom] = std::minmax({points[0].y / fine, points[1].y / fine, points[2].y / fine});
  for (int y = std::max<int>(top, clip.y); y <= bottom && y < clip.y + clip.h; ++y) {
    for (int x = std::max<int>(left, clip.x); x <= right && x < clip.x + clip.w; ++x) {
      std::array<float, 3> weights;
      bool is_inside = true;
      for (std::size_t i = 0; i < 3 && is_inside; ++i) {
        const Point from = points[(i + 1) % 3], to = points[(i + 2) % 3];
        const std::int64_t side = Area(from, to, {x * fine + fine / 2, y * fine + fine / 2});
        // A pixel right on an edge belongs to the triangle whose left or upper edge that is.
        is_inside = side > 0 || (side == 0 && (to.y < from.y || (to.y == from.y && to.x > from.x)));
        weights[i] = static_cast<float>(side) / area;
      }
      if (is_inside) Shade(Texels::PixelOf(target, x, y), texels, corners, weights);
    }
  }
}

}  // namespace

void DrawSmoothly(SDL_Surface& target, const SDL_Rect& clip, SDL_Texture* texture, const SDL_Vertex* vertices,
                  std::span<const int> indices) {
  const Texels texels(texture);
  for (std::size_t i = 0; i < indices.size(); i += 3) {
    DrawTriangle(target, clip, texels, {vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]});
  }
}

}  // namespace OrvikGames::Tamsic
