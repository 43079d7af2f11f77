#include "batch.h"

#include <algorithm>
#include <cmath>

#include "smooth_triangles.h"

namespace OrvikGames::Tamsic {
namespace {

SDL_Color ToSdl(Colour colour) {
  const Pixel pixel = ToPixel(colour);
  return {pixel.red, pixel.green, pixel.blue, pixel.alpha};
}

}  // namespace

Pixel ToPixel(Colour colour) {
  const auto byte = [](float channel) {
    return static_cast<int>(channel > 0 ? std::min(channel, 1.f) * 255 + 0.5f : 0);
  };
  return Pixel::Of(byte(colour.red), byte(colour.green), byte(colour.blue), byte(colour.alpha));
}

void Batch::Begin(Vec2 screen_size) {
  screen_size_ = screen_size;
  vertices_.clear();
  indices_.clear();
  is_snapped_.clear();
  runs_.clear();
  SetClip(std::nullopt);
}

void Batch::SetClip(const std::optional<Rect>& clip) {
  const auto on_screen = [&](Vec2 point) {
    return Vec2{std::round(std::clamp(point.x, 0.f, screen_size_.x)),
                std::round(std::clamp(point.y, 0.f, screen_size_.y))};
  };
  clip_ = clip ? Rect::Between(on_screen(clip->min), on_screen(clip->Max())) : Rect{{}, screen_size_};
  sdl_clip_ = {static_cast<int>(clip_.min.x), static_cast<int>(screen_size_.y - clip_.Max().y),
               static_cast<int>(clip_.size.x), static_cast<int>(clip_.size.y)};
}

// So is what no renderer could take: a place that is no number, or absurdly far away.
template <class Corners>
bool Batch::IsOutside(const Corners& corners) const {
  constexpr float far = 1e5f;
  Vec2 min = {far, far}, max = {-far, -far};
  for (const Vertex& corner : corners) {
    const Vec2 point = corner.screen;
    if (!(std::abs(point.x) < far && std::abs(point.y) < far)) return true;
    min = {std::min(min.x, point.x), std::min(min.y, point.y)};
    max = {std::max(max.x, point.x), std::max(max.y, point.y)};
  }
  return std::min(max.x, clip_.Max().x) <= std::max(min.x, clip_.min.x) ||
         std::min(max.y, clip_.Max().y) <= std::max(min.y, clip_.min.y);
}

int Batch::Continue(SDL_Texture* texture) {
  if (runs_.empty() || runs_.back().texture != texture || !SDL_RectEquals(&runs_.back().clip, &sdl_clip_)) {
    runs_.push_back({texture, sdl_clip_, static_cast<int>(vertices_.size()), static_cast<int>(indices_.size())});
  }
  return static_cast<int>(vertices_.size()) - runs_.back().first_vertex;
}

void Batch::Add(const Atlas::Place& place, const Vertex& vertex, SDL_Color colour) {
  const Vec2 texel = {place.pixels.min.x + vertex.texel.x, place.pixels.Max().y - vertex.texel.y};
  const Vec2 uv = place.texture ? texel / place.texture_size : Vec2();
  vertices_.push_back({{vertex.screen.x, screen_size_.y - vertex.screen.y}, colour, {uv.x, uv.y}});
}

void Batch::AddQuad(const Atlas::Place& place, const std::array<Vertex, 4>& corners, Colour colour, bool is_snapped) {
  if (IsOutside(corners)) return;
  const int first = Continue(place.texture);
  const SDL_Color bytes = ToSdl(colour);
  for (const Vertex& corner : corners) Add(place, corner, bytes);
  indices_.insert(indices_.end(), {first + 3, first + 2, first + 1, first + 3, first + 1, first});
  is_snapped_.insert(is_snapped_.end(), 2, is_snapped);
}

void Batch::AddGrid(const Atlas::Place& place, std::span<const Vertex> corners, std::size_t columns, Colour colour) {
  const int first = Continue(place.texture);
  for (const Vertex& corner : corners) Add(place, corner, ToSdl(colour.WithAlpha(colour.alpha * corner.alpha)));
  for (std::size_t left = 0; left + columns + 1 < corners.size(); ++left) {
    const std::size_t right = left + 1, above = left + columns;
    if (right % columns == 0) continue;
    if (IsOutside(std::array{corners[left], corners[right], corners[above], corners[above + 1]})) continue;
    for (const std::size_t corner : {above, above + 1, right, above, right, left}) {
      indices_.push_back(first + static_cast<int>(corner));
    }
    is_snapped_.insert(is_snapped_.end(), 2, false);
  }
}

void Batch::AddQuad(const Atlas::Place& place, const std::array<Vertex, 4>& corners,
                    const std::array<Colour, 4>& colours, bool is_snapped) {
  const std::size_t first = vertices_.size();
  AddQuad(place, corners, colours[0], is_snapped);
  for (std::size_t i = first; i < vertices_.size(); ++i) vertices_[i].color = ToSdl(colours[i - first]);
}

void Batch::AddTriangle(const Atlas::Place& place, const std::array<Vertex, 3>& corners,
                        const std::array<Colour, 3>& colours) {
  if (IsOutside(corners)) return;
  const int first = Continue(place.texture);
  for (int i = 0; i < 3; ++i) {
    Add(place, corners[i], ToSdl(colours[i]));
    indices_.push_back(first + i);
  }
  is_snapped_.push_back(false);
}

void Batch::Submit(SDL_Renderer& renderer, SDL_Surface* surface) const {
  SDL_RenderSetClipRect(&renderer, nullptr);
  SDL_SetRenderDrawColor(&renderer, 0, 0, 0, 255);
  SDL_RenderClear(&renderer);
  SDL_SetRenderDrawBlendMode(&renderer, SDL_BLENDMODE_BLEND);
  for (auto run = runs_.begin(); run != runs_.end(); ++run) {
    const bool is_last = run + 1 == runs_.end();
    const int end_vertex = is_last ? static_cast<int>(vertices_.size()) : run[1].first_vertex;
    const int end_index = is_last ? static_cast<int>(indices_.size()) : run[1].first_index;
    SDL_RenderSetClipRect(&renderer, &run->clip);
    const SDL_Vertex* const vertices = &vertices_[run->first_vertex];
    for (int first = run->first_index, end = 0; first < end_index; first = end) {
      const bool is_snapped = is_snapped_[first / 3];
      end = surface ? first : end_index;
      while (end < end_index && is_snapped_[end / 3] == is_snapped) end += 3;
      if (surface && !is_snapped) {
        SDL_RenderFlush(&renderer);
        DrawSmoothly(*surface, run->clip, run->texture, vertices,
                     {&indices_[first], static_cast<std::size_t>(end - first)});
      } else {
        SDL_RenderGeometry(&renderer, run->texture, vertices, end_vertex - run->first_vertex, &indices_[first],
                           end - first);
      }
    }
  }
}

}  // namespace OrvikGames::Tamsic
