#include "batch.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

#include "smooth_triangles.h"

namespace OrvikGames::Tamsic {
namespace {

SDL_Color ToSdl(Colour colour) {
  const Pixel pixel = ToPixel(colour);
  return {pixel.red, pixel.green, pixel.blue, pixel.alpha};
}

// For what has no gaps between its members.
template <class T>
bool AreSame(const std::vector<T>& a, const std::vector<T>& b) {
  return a.size() == b.size() && (a.empty() || std::memcmp(a.data(), b.data(), a.size() * sizeof(T)) == 0);
}

}  // namespace

Pixel ToPixel(Colour colour) {
  const auto byte = [](float channel) {
    return static_cast<int>(channel > 0 ? std::min(channel, 1.f) * 255 + 0.5f : 0);
  };
  return Pixel::Of(byte(colour.red), byte(colour.green), byte(colour.blue), byte(colour.alpha));
}

bool Batch::Frame::operator==(const Frame& other) const {
  return AreSame(vertices, other.vertices) && AreSame(runs, other.runs) && AreSame(indices, other.indices) &&
         is_snapped == other.is_snapped;
}

void Batch::Begin(Vec2 screen_size) {
  screen_size_ = screen_size;
  if (std::exchange(is_submitted_, false)) std::swap(frame_, submitted_);
  frame_.vertices.clear();
  frame_.indices.clear();
  frame_.is_snapped.clear();
  frame_.runs.clear();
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
  if (frame_.runs.empty() || frame_.runs.back().texture != texture ||
      !SDL_RectEquals(&frame_.runs.back().clip, &sdl_clip_)) {
    frame_.runs.push_back(
        {texture, sdl_clip_, static_cast<int>(frame_.vertices.size()), static_cast<int>(frame_.indices.size())});
  }
  return static_cast<int>(frame_.vertices.size()) - frame_.runs.back().first_vertex;
}

void Batch::Add(const Atlas::Place& place, const Vertex& vertex, SDL_Color colour) {
  const Vec2 texel = {place.pixels.min.x + vertex.texel.x, place.pixels.Max().y - vertex.texel.y};
  const Vec2 uv = place.texture ? texel / place.texture_size : Vec2();
  frame_.vertices.push_back({{vertex.screen.x, screen_size_.y - vertex.screen.y}, colour, {uv.x, uv.y}});
}

void Batch::AddQuad(const Atlas::Place& place, const std::array<Vertex, 4>& corners, Colour colour, bool is_snapped) {
  if (IsOutside(corners)) return;
  const int first = Continue(place.texture);
  const SDL_Color bytes = ToSdl(colour);
  for (const Vertex& corner : corners) Add(place, corner, bytes);
  frame_.indices.insert(frame_.indices.end(), {first + 3, first + 2, first + 1, first + 3, first + 1, first});
  frame_.is_snapped.insert(frame_.is_snapped.end(), 2, is_snapped);
}

void Batch::AddGrid(const Atlas::Place& place, std::span<const Vertex> corners, std::size_t columns, Colour colour) {
  const int first = Continue(place.texture);
  for (const Vertex& corner : corners) Add(place, corner, ToSdl(colour.WithAlpha(colour.alpha * corner.alpha)));
  for (std::size_t left = 0; left + columns + 1 < corners.size(); ++left) {
    const std::size_t right = left + 1, above = left + columns;
    if (right % columns == 0) continue;
    if (IsOutside(std::array{corners[left], corners[right], corners[above], corners[above + 1]})) continue;
    for (const std::size_t corner : {above, above + 1, right, above, right, left}) {
      frame_.indices.push_back(first + static_cast<int>(corner));
    }
    frame_.is_snapped.insert(frame_.is_snapped.end(), 2, false);
  }
}

void Batch::AddQuad(const Atlas::Place& place, const std::array<Vertex, 4>& corners,
                    const std::array<Colour, 4>& colours, bool is_snapped) {
  const std::size_t first = frame_.vertices.size();
  AddQuad(place, corners, colours[0], is_snapped);
  for (std::size_t i = first; i < frame_.vertices.size(); ++i) frame_.vertices[i].color = ToSdl(colours[i - first]);
}

void Batch::AddTriangle(const Atlas::Place& place, const std::array<Vertex, 3>& corners,
                        const std::array<Colour, 3>& colours) {
  if (IsOutside(corners)) return;
  const int first = Continue(place.texture);
  for (int i = 0; i < 3; ++i) {
    Add(place, corners[i], ToSdl(colours[i]));
    frame_.indices.push_back(first + i);
  }
  frame_.is_snapped.push_back(false);
}

SDL_Rect Batch::AllRows() const {
  return {0, 0, static_cast<int>(screen_size_.x), static_cast<int>(screen_size_.y)};
}

// Most of what moves on a screen at rest is small, and filling pixels takes nearly all the time of a software renderer.
// They are whole rows, since smooth triangles round what is cut at its side in another way.
SDL_Rect Batch::ChangedRows() const {
  if (!AreSame(frame_.runs, submitted_.runs) || !AreSame(frame_.indices, submitted_.indices) ||
      frame_.is_snapped != submitted_.is_snapped) {
    return AllRows();
  }
  float top = screen_size_.y, bottom = 0;
  auto next = frame_.runs.begin();
  for (std::size_t triangle = 0; triangle < frame_.indices.size(); triangle += 3) {
    while (next != frame_.runs.end() && next->first_index <= static_cast<int>(triangle)) ++next;
    const auto vertex = [&](const Frame& frame, std::size_t corner) -> const SDL_Vertex& {
      return frame.vertices[next[-1].first_vertex + frame.indices[triangle + corner]];
    };
    const auto has_changed = [&](std::size_t corner) {
      return std::memcmp(&vertex(frame_, corner), &vertex(submitted_, corner), sizeof(SDL_Vertex)) != 0;
    };
    if (!has_changed(0) && !has_changed(1) && !has_changed(2)) continue;
    for (std::size_t corner = 0; corner < 3; ++corner) {
      const auto [upper, lower] = std::minmax(vertex(frame_, corner).position.y, vertex(submitted_, corner).position.y);
      top = std::min(top, upper);
      bottom = std::max(bottom, lower);
    }
  }
  const int begin = static_cast<int>(std::floor(std::max(top, 0.f)));
  const int end = static_cast<int>(std::ceil(std::min(bottom, screen_size_.y)));
  return {0, begin, AllRows().w, std::max(end - begin, 0)};
}

void Batch::Submit(SDL_Renderer& renderer, SDL_Surface* surface, bool is_surface_kept) {
  const SDL_Rect rows = surface && is_surface_kept ? ChangedRows() : AllRows();
  is_submitted_ = true;
  SDL_RenderSetClipRect(&renderer, nullptr);
  SDL_SetRenderDrawColor(&renderer, 0, 0, 0, 255);
  SDL_SetRenderDrawBlendMode(&renderer, SDL_BLENDMODE_NONE);
  surface ? SDL_RenderFillRect(&renderer, &rows) : SDL_RenderClear(&renderer);
  SDL_SetRenderDrawBlendMode(&renderer, SDL_BLENDMODE_BLEND);
  for (auto run = frame_.runs.begin(); run != frame_.runs.end(); ++run) {
    const bool is_last = run + 1 == frame_.runs.end();
    const int end_vertex = is_last ? static_cast<int>(frame_.vertices.size()) : run[1].first_vertex;
    const int end_index = is_last ? static_cast<int>(frame_.indices.size()) : run[1].first_index;
    SDL_Rect clip = {};
    if (!SDL_IntersectRect(&run->clip, &rows, &clip)) continue;
    SDL_RenderSetClipRect(&renderer, &clip);
    const SDL_Vertex* const vertices = &frame_.vertices[run->first_vertex];
    for (int first = run->first_index, end = 0; first < end_index; first = end) {
      const bool is_snapped = frame_.is_snapped[first / 3];
      end = surface ? first : end_index;
      while (end < end_index && frame_.is_snapped[end / 3] == is_snapped) end += 3;
      if (surface && !is_snapped) {
        SDL_RenderFlush(&renderer);
        DrawSmoothly(*surface, clip, run->texture, vertices,
                     {&frame_.indices[first], static_cast<std::size_t>(end - first)});
      } else {
        SDL_RenderGeometry(&renderer, run->texture, vertices, end_vertex - run->first_vertex, &frame_.indices[first],
                           end - first);
      }
    }
  }
}

}  // namespace OrvikGames::Tamsic
