/*
 * Gathers the triangles of a frame into runs that share a texture and a clip, then has SDL or
 * DrawSmoothly draw them. A frame begins with Begin, takes SetClip and the adding calls in drawing
 * order, and ends with Submit. Places come in with y upwards and are stored with y downwards, as
 * SDL counts, so clips, vertices and changed rows agree. The frame submitted before is kept beside
 * the current one, so that Submit can find the rows in which the two differ.
 */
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
  // The test for empty lists keeps a null data() away from memcmp.
  return a.size() == b.size() && (a.empty() || std::memcmp(a.data(), b.data(), a.size() * sizeof(T)) == 0);
}

}  // namespace

// Channels are clamped to 0 to 1 and rounded: 0.5 gives 127.5 + 0.5, so 128. A channel that is no
// number fails the comparison with 0 and becomes 0.
Pixel ToPixel(Colour colour) {
  const auto byte = [](float channel) {
    return static_cast<int>(channel > 0 ? std::min(channel, 1.f) * 255 + 0.5f : 0);
  };
  return Pixel::Of(byte(colour.red), byte(colour.green), byte(colour.blue), byte(colour.alpha));
}

bool Batch::Frame::operator==(const Frame& other) const {
  // The flags are a vector<bool>, which packs bits and has no data() to compare, so they use their
  // own operator.
  return AreSame(vertices, other.vertices) && AreSame(runs, other.runs) && AreSame(indices, other.indices) &&
         is_snapped == other.is_snapped;
}

void Batch::Begin(Vec2 screen_size) {
  screen_size_ = screen_size;
  // What was just submitted becomes the frame to compare with, and the older one gives its memory
  // to the new frame. A frame that was never submitted is simply cleared, and the comparison stays
  // with the last one that was.
  if (std::exchange(is_submitted_, false)) std::swap(frame_, submitted_);
  Clear();
  // Needs the new screen size, so it comes after that is set.
  SetClip(std::nullopt);
}

void Batch::Clear() {
  frame_.vertices.clear();
  frame_.indices.clear();
  frame_.is_snapped.clear();
  frame_.runs.clear();
}

void Batch::SetClip(const std::optional<Rect>& clip) {
  // Whole pixels let the clip that IsOutside tests and the integer one that SDL gets describe the
  // same area.
  const auto on_screen = [&](Vec2 point) {
    return Vec2{std::round(std::clamp(point.x, 0.f, screen_size_.x)),
                std::round(std::clamp(point.y, 0.f, screen_size_.y))};
  };
  clip_ = clip ? Rect::Between(on_screen(clip->min), on_screen(clip->Max())) : Rect{{}, screen_size_};
  // SDL counts rows from the top: on a screen 600 high, a clip from y 100 to 300 starts at row 600
  // - 300 = 300.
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
    // Written as a negation because a comparison with what is no number is false, and so lands
    // here too.
    if (!(std::abs(point.x) < far && std::abs(point.y) < far)) return true;
    min = {std::min(min.x, point.x), std::min(min.y, point.y)};
    max = {std::max(max.x, point.x), std::max(max.y, point.y)};
  }
  // Compares the box around the corners with the clip, so something tilted near a corner of the
  // clip may be kept though none of it shows. A box that merely touches the clip, or has no width
  // or height, counts as outside.
  return std::min(max.x, clip_.Max().x) <= std::max(min.x, clip_.min.x) ||
         std::min(max.y, clip_.Max().y) <= std::max(min.y, clip_.min.y);
}

// Must be called before the covering part is added, or that would be forgotten too. Under a
// smaller clip nothing is dropped, since the covering part would then not reach the whole screen.
void Batch::Hide(const Rect& part) {
  const Rect screen = {{}, screen_size_};
  const Vec2 min = part.min, max = part.Max();
  if (clip_ == screen && min.x <= 0 && min.y <= 0 && max.x >= screen_size_.x && max.y >= screen_size_.y) Clear();
}

// Looks at the last run alone, as joining an earlier one would change what lies on top: textures
// A, B, A make three runs. Call it before adding the vertices, because it counts those already
// there: with 14 vertices and a run that starts at 10, the next index is 4.
int Batch::Continue(SDL_Texture* texture) {
  if (frame_.runs.empty() || frame_.runs.back().texture != texture ||
      !SDL_RectEquals(&frame_.runs.back().clip, &sdl_clip_)) {
    frame_.runs.push_back(
        {texture, sdl_clip_, static_cast<int>(frame_.vertices.size()), static_cast<int>(frame_.indices.size())});
  }
  return static_cast<int>(frame_.vertices.size()) - frame_.runs.back().first_vertex;
}

void Batch::Add(const Atlas::Place& place, const Vertex& vertex, SDL_Color colour) {
  // Texels count upwards from the lower edge of the picture, rows of the atlas downwards: for a
  // place between rows 20 and 52, texel y 0 is 52.
  const Vec2 texel = {place.pixels.min.x + vertex.texel.x, place.pixels.Max().y - vertex.texel.y};
  const Vec2 uv = place.texture ? texel / place.texture_size : Vec2();
  frame_.vertices.push_back({{vertex.screen.x, screen_size_.y - vertex.screen.y}, colour, {uv.x, uv.y}});
}

void Batch::AddQuad(const Atlas::Place& place, const std::array<Vertex, 4>& corners, Colour colour, bool is_snapped) {
  if (IsOutside(corners)) return;
  const int first = Continue(place.texture);
  const SDL_Color bytes = ToSdl(colour);
  for (const Vertex& corner : corners) Add(place, corner, bytes);
  // Two triangles that share the diagonal from upper left to lower right. Each three indices need
  // one flag in is_snapped, here two, since the other methods find a triangle's flag by its
  // number.
  frame_.indices.insert(frame_.indices.end(), {first + 3, first + 2, first + 1, first + 3, first + 1, first});
  frame_.is_snapped.insert(frame_.is_snapped.end(), 2, is_snapped);
}

// All corners are stored, even those outside, so that a corner's number in the grid is also its
// offset from the first index. Parts that are outside just get no indices.
void Batch::AddGrid(const Atlas::Place& place, std::span<const Vertex> corners, std::size_t columns, Colour colour) {
  const int first = Continue(place.texture);
  for (const Vertex& corner : corners) Add(place, corner, ToSdl(colour.WithAlpha(colour.alpha * corner.alpha)));
  for (std::size_t left = 0; left + columns + 1 < corners.size(); ++left) {
    const std::size_t right = left + 1, above = left + columns;
    // The last corner of a row has no part to its right. With 3 columns and 9 corners, left runs
    // from 0 to 4 and skips 2, which leaves the four parts.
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
  // If the quad was outside, no vertices were added and this loop does nothing.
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

Batch::Triangle Batch::Frame::At(std::size_t triangle) const {
  // A grid that lies wholly outside can leave a run without triangles, which starts at the same
  // index as the next. With starts 0, 6, 6, 12, triangle 2 has index 6, and the step back from 12
  // finds the later of the two, which holds it.
  const auto next = std::ranges::upper_bound(runs, static_cast<int>(triangle * 3), {}, &Run::first_index);
  const Run& run = *std::prev(next);
  const auto corner = [&](std::size_t i) { return &vertices[run.first_vertex + indices[triangle * 3 + i]]; };
  return {&run, is_snapped[triangle], {corner(0), corner(1), corner(2)}};
}

// Compares what the corners hold rather than their indices, which shift when something is added
// earlier in the run.
bool Batch::Triangle::operator==(const Triangle& other) const {
  const auto is_same = [](const SDL_Vertex* a, const SDL_Vertex* b) { return std::memcmp(a, b, sizeof(*a)) == 0; };
  return run->texture == other.run->texture && SDL_RectEquals(&run->clip, &other.run->clip) &&
         is_snapped == other.is_snapped && std::ranges::equal(corners, other.corners, is_same);
}

// Most of what moves on a screen at rest is small, and filling pixels takes nearly all the time of a software renderer.
// They are whole rows, since smooth triangles round what is cut at its side in another way.
void Batch::FindChangedRows() {
  changed_rows_.assign(static_cast<std::size_t>(AllRows().h), false);
  const auto mark = [&](const Triangle& triangle) {
    // Rows touched in part count as well: from 10.2 to 12.5 marks 10, 11 and 12.
    const auto [upper, lower] = std::ranges::minmax(triangle.corners, {}, [](auto* c) { return c->position.y; });
    const int end = static_cast<int>(std::ceil(std::min(lower->position.y, screen_size_.y)));
    for (int row = static_cast<int>(std::max(upper->position.y, 0.f)); row < end; ++row) changed_rows_[row] = true;
  };
  const std::size_t old_count = submitted_.is_snapped.size(), count = frame_.is_snapped.size();
  std::size_t old_at = 0, at = 0;
  // Each triangle of either frame is paired with an equal one, in the same order, or marked. So a
  // row left unmarked has the same triangles in both frames, and a poor pairing merely marks more
  // rows than needed.
  while (old_at < old_count && at < count) {
    const Triangle old = submitted_.At(old_at), now = frame_.At(at);
    const std::size_t old_left = old_count - old_at, left = count - at;
    if (old == now) {
      ++old_at;
      ++at;
    } else if (left > old_left && frame_.At(at + left - old_left) == old) {
      // Something has come, and moved all that follows in the list.
      for (std::size_t i = old_left; i < left; ++i) mark(frame_.At(at++));
    } else if (old_left > left && submitted_.At(old_at + old_left - left) == now) {
      // The reverse: something has gone, and what follows has moved up.
      for (std::size_t i = left; i < old_left; ++i) mark(submitted_.At(old_at++));
    } else {
      // The old place must be cleared and the new one filled, so both are marked.
      mark(submitted_.At(old_at++));
      mark(frame_.At(at++));
    }
  }
  while (old_at < old_count) mark(submitted_.At(old_at++));
  while (at < count) mark(frame_.At(at++));
}

void Batch::Submit(SDL_Renderer& renderer, SDL_Surface* surface, bool is_surface_kept) {
  // The frames change places only in Begin, so FindChangedRows still finds the frame before this
  // one in submitted_.
  is_submitted_ = true;
  if (!surface || !is_surface_kept) return Draw(renderer, surface, AllRows());
  FindChangedRows();
  // All triangles are looked at for each band, so those that are close are drawn as one.
  constexpr auto least_gap = 32;
  const auto next = [&](auto from) { return std::find(from, changed_rows_.end(), true); };
  for (auto begin = next(changed_rows_.begin()); begin != changed_rows_.end();) {
    auto end = std::find(begin, changed_rows_.end(), false), other = next(end);
    // If rows 10 to 19 and 40 to 49 have changed, the gap of 20 is below 32 and one band of 40
    // rows is drawn. Had the second begun at 60, it would be a band of its own.
    for (; other != changed_rows_.end() && other - end < least_gap; other = next(end)) {
      end = std::find(other, changed_rows_.end(), false);
    }
    const auto top = static_cast<int>(begin - changed_rows_.begin()), height = static_cast<int>(end - begin);
    Draw(renderer, surface, {0, top, AllRows().w, height});
    begin = other;
  }
}

void Batch::Draw(SDL_Renderer& renderer, SDL_Surface* surface, const SDL_Rect& rows) const {
  // A clip left from an earlier run would also limit the filling below.
  SDL_RenderSetClipRect(&renderer, nullptr);
  SDL_SetRenderDrawColor(&renderer, 0, 0, 0, 255);
  SDL_SetRenderDrawBlendMode(&renderer, SDL_BLENDMODE_NONE);
  // SDL_RenderClear ignores clips and would wipe the rows that are to stay, so with a surface just
  // the band is filled.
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
      // With a surface, a run is split where the flag changes: two snapped triangles and a smooth
      // one give indices 0 to 5, then 6 to 8. Without one, the whole run is a single call.
      end = surface ? first : end_index;
      while (end < end_index && frame_.is_snapped[end / 3] == is_snapped) end += 3;
      if (surface && !is_snapped) {
        // SDL queues its drawing, while DrawSmoothly gets the surface itself. What was queued must
        // land first, or it would cover what comes later.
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
