#pragma once

#include <memory>
#include <optional>
#include <span>

#include "engine/draw/corner_colours.h"
#include "engine/draw/text_block.h"
#include "engine/draw/texture.h"
#include "engine/geometry/colour.h"
#include "engine/geometry/matrix.h"

struct SDL_Renderer;
struct SDL_Surface;

namespace OrvikGames::Tamsic {

// How one thing on the screen was last drawn; whoever draws it keeps this from frame to frame. What is at rest is
// rendered just as it is shown. What is changing makes do with what there is, so that an animation renders nothing anew
// in most of its frames. Each question is asked at most once in a frame.
class Appearance {
 public:
  // The resolution to render in: the wanted one, or while that changes, one that can be stretched to it.
  Vec2 Resolution(Vec2 wanted);
  // Whether these are what they were, or it is drawn for the first time.
  bool Rests(Colour colour, Vec2 size);

 private:
  Vec2 wanted_, chosen_;
  Colour colour_;
  std::optional<Vec2> size_;
};

// A corner of a triangle. The texture point runs from (0, 0) at the lower left to (1, 1); beyond that it repeats.
struct Corner {
  Vec3 position;
  Vec2 uv = {};
  Colour colour = {};
};

// Collects the shapes, pictures and glyphs of a frame as triangles, and sends them to the screen in few calls. What
// stands upright is moved to whole pixels, and so stays sharp.
class Painter final {
 public:
  struct Statistics {
    // That were submitted.
    int frames = 0;
    // Of the last frame.
    int calls = 0, triangles = 0;
    // Pictures and glyphs that had to be rendered, in all frames.
    int renderings = 0;
    int textures = 0;
  };

  explicit Painter(SDL_Renderer& renderer);
  ~Painter();

  void BeginFrame(Vec2 screen_size);
  // From the space in which the following is given to the screen.
  void SetProjection(const Projection& projection);
  const Projection& GetProjection() const;
  // Nothing outside this part of the screen is drawn.
  void SetClip(const std::optional<Rect>& clip);

  void Fill(const Rect& rect, Colour colour);
  // `part` of both the texture and the rectangle, in shares of them.
  void Picture(const Texture& texture, const Rect& rect, Colour colour, Appearance& appearance,
               const Rect& part = {{0, 0}, {1, 1}});
  // The borders of the texture keep their size, or shrink together where the rectangle is too small for them. `part` is
  // what is drawn of that.
  void Sliced(const Texture& texture, const Rect& rect, Colour colour, Appearance& appearance,
              const Rect& part = {{0, 0}, {1, 1}});
  // Three corners each. `size` is about how large the whole texture would be in their space; without one it is used in
  // its own resolution. Without a texture they are plain.
  void Triangles(const Texture* texture, std::span<const Corner> corners, Appearance& appearance,
                 std::optional<Vec2> size = {}, Colour tint = {});
  // The same for pictures that face the viewer: four corners each, from the lower left against the clock, in the colour
  // of the first. In software, those that are not turned take a fraction of the time of triangles.
  void Quads(const Texture* texture, std::span<const Corner> corners, Appearance& appearance, Vec2 size);
  // Without its pictures. The gradient tints the block as a whole.
  void Write(const TextBlock& text, Vec2 upper_left, Colour colour, Appearance& appearance,
             const CornerColours& gradient = {});

  // Draws what was collected since BeginFrame(). It can do so again, until the next one. It must be given the surface
  // that a software renderer draws on; one that still shows what was submitted last takes less time.
  void Submit(SDL_Surface* surface, bool is_surface_kept = false);
  // Whether what was collected since BeginFrame() would look like what was submitted last. What has changed may lie
  // outside of its list, or beneath a mask.
  bool HasSubmitted() const;
  // Whether the same frame would look better if it were drawn once more, or has been forgotten.
  bool WantsFrame() const;
  // Frees all that it has rendered.
  void Forget();
  // The same but for large pictures, such as a backdrop that the next screen may have too.
  void ForgetSmall();

  Statistics GetStatistics() const;

 private:
  struct State;

  const std::unique_ptr<State> state_;
};

}  // namespace OrvikGames::Tamsic
