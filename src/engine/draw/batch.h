#pragma once

#include <array>
#include <cstddef>
#include <optional>
#include <span>
#include <vector>

#include <SDL_render.h>

#include "engine/geometry/colour.h"
#include "engine/geometry/vectors.h"

#include "atlas.h"

namespace OrvikGames::Tamsic {

// As the screen takes it.
Pixel ToPixel(Colour colour);

// The triangles of one frame, in runs that share a texture and a clip. Places are pixels from the lower-left corner of
// the screen, and for textures pixels within the picture from its lower-left corner.
class Batch final {
 public:
  struct Vertex {
    // No renderer can draw what lies here.
    static constexpr Vec2 nowhere = {1e9f, 1e9f};

    Vec2 screen, texel;
    float alpha = 1;
  };

  void Begin(Vec2 screen_size);
  void SetClip(const std::optional<Rect>& clip);
  // The whole screen, if nothing else was set.
  const Rect& Clip() const { return clip_; }

  // Forgets what was added so far, if it lies beneath this part of the screen: full screens open over busy ones.
  void Hide(const Rect& part);

  // Lower left, lower right, upper right, upper left. One that is snapped stands upright on whole pixels.
  void AddQuad(const Atlas::Place& place, const std::array<Vertex, 4>& corners, Colour colour, bool is_snapped);
  void AddQuad(const Atlas::Place& place, const std::array<Vertex, 4>& corners, const std::array<Colour, 4>& colours,
               bool is_snapped);
  // Rows of so many corners, from below. Neighbouring parts share theirs.
  void AddGrid(const Atlas::Place& place, std::span<const Vertex> corners, std::size_t columns, Colour colour);
  void AddTriangle(const Atlas::Place& place, const std::array<Vertex, 3>& corners,
                   const std::array<Colour, 3>& colours);

  // With the surface of a software renderer, what is not snapped is drawn smoothly. If that surface still shows what
  // was submitted last, only the rows that have changed are drawn.
  void Submit(SDL_Renderer& renderer, SDL_Surface* surface, bool is_surface_kept);
  // Whether these are the triangles that were submitted last.
  bool IsSubmitted() const { return is_submitted_ || frame_ == submitted_; }
  int CallCount() const { return static_cast<int>(frame_.runs.size()); }
  int TriangleCount() const { return static_cast<int>(frame_.indices.size() / 3); }

 private:
  struct Run {
    SDL_Texture* texture;
    SDL_Rect clip;
    int first_vertex, first_index;
  };

  struct Triangle {
    const Run* run;
    bool is_snapped;
    std::array<const SDL_Vertex*, 3> corners;

    // Whether it looks the same.
    bool operator==(const Triangle& other) const;
  };

  struct Frame {
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
    std::vector<bool> is_snapped;  // of each triangle
    std::vector<Run> runs;

    bool operator==(const Frame& other) const;
    Triangle At(std::size_t triangle) const;
  };

  void Clear();
  SDL_Rect AllRows() const;
  void FindChangedRows();
  void Draw(SDL_Renderer& renderer, SDL_Surface* surface, const SDL_Rect& rows) const;

  // Gives the index that the next vertex has within its run.
  int Continue(SDL_Texture* texture);
  void Add(const Atlas::Place& place, const Vertex& vertex, SDL_Color colour);
  template <class Corners>
  bool IsOutside(const Corners& corners) const;

  Vec2 screen_size_;
  Rect clip_;
  SDL_Rect sdl_clip_ = {};
  Frame frame_, submitted_;
  std::vector<bool> changed_rows_;
  bool is_submitted_ = false;  // `frame_`, which then takes the place of the other at the next beginning
};

}  // namespace OrvikGames::Tamsic
