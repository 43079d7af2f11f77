/*
 * Turns rectangles, pictures, text and triangles into textured geometry for a batch, with textures
 * that are rendered on demand and found again in an atlas by key. Most calls take the same path:
 * the projection tells how many pixels a unit covers, the Appearance settles on a resolution, the
 * atlas finds or renders the picture, and its corners go to the batch. What is upright and has its
 * exact size is copied to whole pixels; the rest is stretched or projected. A frame runs from
 * BeginFrame() through the drawing calls to Submit(), and the projection applies to the calls that
 * follow it.
 */
#include "engine/draw/painter.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <functional>
#include <vector>

#include "atlas.h"
#include "batch.h"
#include "cutting.h"
#include "font_file.h"

namespace OrvikGames::Tamsic {
namespace {

// Glyphs are rendered for sizes in quarters of a pixel, and for pens that stand at quarters of one.
constexpr float size_steps = 4, pen_steps = 4;
// In pixels. Larger text is stretched from glyphs of this size.
constexpr float greatest_glyph = 1024;
// Sets the keys of glyphs apart from those of pictures.
constexpr std::uint64_t glyph_mark = std::uint64_t{1} << 63;

bool IsNear(Vec2 a, Vec2 b) {
  // The tolerance is a ten-thousandth of `a`, so 0.1 pixels at 1000. Where `a` is 0, only 0 is
  // near.
  return std::abs(a.x - b.x) <= 1e-4f * a.x && std::abs(a.y - b.y) <= 1e-4f * a.y;
}

// To one of so many steps in each octave, which things of the same size share.
float RoundUp(float length, float steps) {
  // With 2 steps, 100 becomes 128: its logarithm of 6.64 goes up to 7. With 8 steps it goes up to
  // 6.75, which is about 108.
  return std::exp2(std::ceil(std::log2(length) * steps) / steps);
}

// Against the clock from the lower left. Screen and texel corners are paired by their index, so
// both must come from here.
std::array<Vec2, 4> CornersOf(const Rect& rect) {
  return {rect.min, rect.At({1, 0}), rect.Max(), rect.At({0, 1})};
}

// The colours at the corners of a part of a text.
std::array<Colour, 4> Shaded(const CornerColours& gradient, const Rect& part, Vec2 text_size, Colour tint) {
  std::array<Colour, 4> colours;
  std::ranges::transform(CornersOf(part), colours.begin(), [&](Vec2 corner) {
    // Glyphs hang below the upper left of the text, so their y runs from minus its height to 0. In
    // a text of 200 by 50, the corner (100, -50) becomes (0.5, 0), the middle of the lower edge.
    return gradient.At(corner / text_size + Vec2{0, 1}) * tint;
  });
  return colours;
}

// A colour, as what is rendered into the pixels and what is left for the renderer to do.
struct Tint {
  Pixel rendered = white;
  Colour rest;

  static constexpr Pixel white = Pixel::Of(255, 255, 255);

  // The four bytes as one number, so that the same picture in two prepared colours takes two
  // places in the atlas.
  std::uint32_t Key() const { return std::bit_cast<std::uint32_t>(rendered); }
  Pixels Apply(Pixels pixels) const {
    if (rendered == white) return pixels;
    for (Pixel& p : pixels.values) {
      // White is 255, so the division keeps it neutral: 200 under 128 becomes 100.
      p = Pixel::Of(p.red * rendered.red / 255, p.green * rendered.green / 255, p.blue * rendered.blue / 255,
                    p.alpha * rendered.alpha / 255);
    }
    return pixels;
  }
};

}  // namespace

bool Appearance::Rests(Colour colour, Vec2 size) {
  // Compared before the new values are stored, so a second question in the same frame would always
  // be answered with yes.
  const bool rests = !size_ || (colour == colour_ && size == *size_);
  colour_ = colour;
  size_ = size;
  return rests;
}

Vec2 Appearance::Resolution(Vec2 wanted) {
  const Vec2 last = std::exchange(wanted_, wanted);
  // What was rendered at 100 serves from 55 to 115: stretching it up blurs sooner than shrinking
  // it harms.
  const auto serves = [](float chosen, float wanted) { return wanted <= chosen * 1.15f && wanted >= chosen * 0.55f; };
  // Seen for the first time, or unchanged since the last frame: worth rendering at exactly this
  // size.
  if (last == Vec2() || IsNear(last, wanted)) {
    chosen_ = wanted;
  } else if (!serves(chosen_.x, wanted.x) || !serves(chosen_.y, wanted.y)) {
    // Rounding up leaves room to grow. At 116 a picture of 100 no longer serves, and 128 is
    // chosen, which lasts until about 147.
    chosen_ = {RoundUp(wanted.x, 2), RoundUp(wanted.y, 2)};
  }
  return chosen_;
}

struct Painter::State {
  explicit State(SDL_Renderer& renderer) : renderer(renderer), atlas(renderer) {}

  // Both are as the projection's matrix gives them.
  static float DensityAlong(Vec3 axis, Vec3 deep) {
    // The derivative of the division by depth: moving along the axis shifts the point and also
    // changes its depth. With an axis of (2, 0, 0) at a depth of 4, a unit covers half a pixel.
    return ((axis.Flat() - deep.Flat() * (axis.z / deep.z)) / deep.z).Length();
  }
  // Pixels for one unit, near a point. None where nothing can be seen.
  std::optional<Vec2> DensityAt(Vec2 point) const {
    const Matrix& matrix = projection.matrix;
    const Vec3 deep = matrix.Point(Vec3(point));
    // Written this way round so that a depth that is not a number fails as well.
    if (!(deep.z > 0)) return std::nullopt;
    const Vec2 density = {DensityAlong(matrix.x, deep), DensityAlong(matrix.y, deep)};
    // Callers divide by the density, so a product of 0, infinity or not a number counts as unseen.
    return std::isnormal(density.x * density.y) ? std::optional(density) : std::nullopt;
  }

  // The same for what is not flat: along the axis that is seen best. 0 where nothing can be seen.
  float GreatestDensityAt(Vec3 point) const {
    const Matrix& matrix = projection.matrix;
    const Vec3 deep = matrix.Point(point);
    if (!(deep.z > 0)) return 0;
    return std::max({DensityAlong(matrix.x, deep), DensityAlong(matrix.y, deep), DensityAlong(matrix.z, deep)});
  }

  // These two only while it is upright. Each edge goes to a whole pixel by itself, so that neighbours meet.
  Vec2 ToScreen(Vec2 point) const { return upright->min + upright->size * point; }
  Rect Snapped(const Rect& rect) const { return Rect::Between(Snap(ToScreen(rect.min)), Snap(ToScreen(rect.Max()))); }

  // Lists draw far more than the screen shows, and what is not seen must not be rendered either.
  bool CanSee(const Rect& rect) const {
    // Also turns away a size that is not a number.
    if (!(rect.size.x > 0 && rect.size.y > 0)) return false;
    if (!upright) return true;
    const Vec2 min = ToScreen(rect.min), max = ToScreen(rect.Max());
    const Rect& clip = batch.Clip();
    return max.x > clip.min.x && max.y > clip.min.y && min.x < clip.Max().x && min.y < clip.Max().y;
  }

  // What is tilted is never copied as it is. So it has its size in common with all that is about as large, and keeps it
  // while the view shakes.
  Vec2 Choose(Appearance& appearance, Vec2 wanted) {
    constexpr float steps = 8;  // for each octave
    if (!upright) wanted = {RoundUp(wanted.x, steps), RoundUp(wanted.y, steps)};
    const Vec2 chosen = appearance.Resolution(wanted);
    // Something is shown stretched. If the next frame wants the same size, Resolution() grants it
    // exactly, and the request ends.
    wants_frame |= chosen != wanted;
    return chosen;
  }

  // In software, tinting and stretching cost five times as much as copying. So what is at rest is rendered with both.
  bool Prepares(Appearance& appearance, Colour colour, Vec2 size) const {
    // Rests() also stores what it is given, so this is called once for each drawing. On a graphics
    // card it is not asked at all.
    return atlas.IsInSoftware() && appearance.Rests(colour, size);
  }
  static Tint TintOf(Colour colour, bool is_prepared) {
    // The colour goes either into the pixels or to the renderer; in both it would be applied
    // twice.
    return is_prepared ? Tint{ToPixel(colour), {}} : Tint{.rest = colour};
  }

  // In software a plain rectangle is faster than a stretched pixel; on a graphics card the pixel keeps the run going.
  const Atlas::Place& Plain() {
    static const Atlas::Place none;
    if (atlas.IsInSoftware()) return none;
    // Looked up each time rather than remembered, since the atlas can be cleared between calls.
    if (const Atlas::Place* const known = atlas.Find({})) return *known;
    Pixels white(1, 1);
    white.At(0, 0) = Pixel::Of(255, 255, 255);
    return atlas.Add({}, white);
  }

  // Whether what has the same place as in the last picture also looks the same.
  bool HasLostNothing() const { return submitted_losses == atlas.LossCount(); }

  float GreatestSide() const { return static_cast<float>(atlas.GreatestSize() / 2); }

  // With `stretched`, it is sliced to that size.
  const Atlas::Place& Rendered(const Texture& texture, Vec2 wanted, const Tint& tint = {}, Vec2 stretched = {}) {
    const auto side = [&](float Vec2::*axis) {
      // Beyond its own size a texture gains no detail, so one of 64 that is wanted at 200 is
      // rendered at 64 and stretched by the caller. A drawing is rendered at 200. Callers must
      // therefore go by the size of the place, not by the one they asked for.
      const float greatest = texture.IsDrawing() ? GreatestSide() : std::min(texture.Size().*axis, GreatestSide());
      return std::clamp(Snap(wanted.*axis), 1.f, greatest);
    };
    const Vec2 size = {side(&Vec2::x), side(&Vec2::y)};
    const auto whole = [](float length) { return static_cast<std::uint32_t>(length); };
    // The last number packs the sliced width above its height, and is 0 for a picture that is not
    // sliced. 300 by 40 gives 300 * 65536 + 40, so the height must stay below 65536.
    const Atlas::Key key = {texture.Id(), whole(size.x), whole(size.y), tint.Key(),
                            whole(stretched.x) << 16 | whole(stretched.y)};
    if (const Atlas::Place* const known = atlas.Find(key)) return *known;
    ++statistics.renderings;
    const Pixels pixels = tint.Apply(texture.Render(static_cast<int>(size.x), static_cast<int>(size.y)));
    // The borders are measured at the rendered size, as they are applied to those pixels.
    return key.stretched ? atlas.Add(key, Stretched(pixels, BordersAt(texture, size), stretched))
                         : atlas.Add(key, pixels);
  }

  const Atlas::Place& Rendered(const TextBlock::Placed& glyph, float size, float pen_step, const Tint& tint) {
    // The size is a multiple of a quarter and the pen step is 0 to 3, so no two pairs share a
    // number: 12.25 with step 3 gives 196 + 3 = 199.
    const Atlas::Key key = {glyph_mark | glyph.file->Id(),
                            static_cast<std::uint32_t>(size * size_steps * pen_steps + pen_step), glyph.index,
                            tint.Key()};
    if (const Atlas::Place* const known = atlas.Find(key)) return *known;
    ++statistics.renderings;
    const FontFile::Picture picture = glyph.file->Draw(glyph.index, size, pen_step / pen_steps);
    Atlas::Place& place = atlas.Add(key, tint.Apply(picture.pixels));
    // From the pen to the lower left corner of the picture, with y upwards. A top of 9 and a
    // height of 12 give -3. It is stored with the place, so that a glyph found again has it too.
    place.glyph_offset = Vec2::Of(picture.left, picture.top - picture.pixels.height);
    return place;
  }

  void AddOnScreen(const Atlas::Place& place, const Rect& screen, const Rect& texels, const auto& colour) {
    const auto points = CornersOf(screen), from = CornersOf(texels);
    // The last argument says that this is an exact rectangle along the axes, which AddFreely()
    // cannot promise.
    batch.AddQuad(place, {{{points[0], from[0]}, {points[1], from[1]}, {points[2], from[2]}, {points[3], from[3]}}},
                  colour, true);
  }

  void Add(const Atlas::Place& place, const Rect& rect, const Rect& texels, Colour colour) {
    upright ? AddOnScreen(place, Snapped(rect), texels, colour) : AddTilted(place, rect, texels, colour);
  }

  // For glyphs: they are small, and have a clear frame.
  void AddFreely(const Atlas::Place& place, const Rect& rect, const Rect& texels, const auto& colour) {
    std::array<Batch::Vertex, 4> corners;
    for (std::size_t i = 0; i < 4; ++i) {
      const auto point = projection.ToScreen(Vec3(CornersOf(rect)[i]));
      // A glyph with a corner that cannot be projected is left out as a whole.
      if (!point) return;
      corners[i] = {*point, CornersOf(texels)[i]};
    }
    batch.AddQuad(place, corners, colour, false);
  }

  void AddTilted(const Atlas::Place& place, const Rect& rect, const Rect& texels, Colour colour) {
    // Two cuts along each axis, its ends, make this the plain case of the version below.
    const Vec2 max = rect.Max(), last = texels.Max();
    AddTilted(place, std::array{Cut{rect.min.x, texels.min.x}, Cut{max.x, last.x}},
              std::array{Cut{rect.min.y, texels.min.y}, Cut{max.y, last.y}}, colour);
  }

  // Between its cuts, a picture is stretched evenly.
  void AddTilted(const Atlas::Place& place, std::span<const Cut> x_cuts, std::span<const Cut> y_cuts, Colour colour) {
    const Rect rect = Rect::Between({x_cuts.front().at, y_cuts.front().at}, {x_cuts.back().at, y_cuts.back().at});
    std::array<Vec3, 4> deep;
    std::ranges::transform(CornersOf(rect), deep.begin(),
                           [&](Vec2 corner) { return projection.matrix.Point(Vec3(corner)); });
    // The division follows from the corners in depth, before the perspective is applied.
    const int parts = PartsFor(deep);
    // The size of a pixel in units, at the centre: 0.5 where the density is 2.
    const Vec2 pixel = Vec2{1, 1} / DensityAt(rect.Centre()).value_or(Vec2{1, 1});
    Divide(columns, x_cuts, parts, pixel.x);
    Divide(rows, y_cuts, parts, pixel.y);
    AddGrid(place, colour);
  }

  // Of the present columns and rows.
  void AddGrid(const Atlas::Place& place, Colour colour) {
    grid.clear();
    for (const Cut& row : rows) {
      for (const Cut& column : columns) {
        const auto point = projection.ToScreen({column.at, row.at, 0});
        // A point that cannot be projected still takes its entry, because the batch tells rows
        // apart only by the number of columns. The two alphas multiply, so 0.5 and 0.5 leave 0.25.
        grid.push_back({point.value_or(Batch::Vertex::nowhere), {column.texel, row.texel}, column.alpha * row.alpha});
      }
    }
    batch.AddGrid(place, grid, columns.size(), colour);
  }

  void Add(const Atlas::Place& place, const Triangle& corners, Colour tint) {
    std::array<Batch::Vertex, 3> vertices;
    for (std::size_t i = 0; i < 3; ++i) {
      const auto& [position, uv, colour] = corners[i];
      // Texture points are shares of the whole, while the batch takes texels. A corner that cannot
      // be projected is marked and left to the batch.
      vertices[i] = {projection.ToScreen(position).value_or(Batch::Vertex::nowhere), uv * place.pixels.size};
    }
    batch.AddTriangle(place, vertices, {corners[0].colour * tint, corners[1].colour * tint, corners[2].colour * tint});
  }

  SDL_Renderer& renderer;
  Atlas atlas;
  Batch batch;
  Vec2 screen_size;
  Projection projection;
  // Where the unit square lies on the screen, if the projection neither turns nor mirrors it.
  std::optional<Rect> upright;
  // Cleared by BeginFrame(), and set again by what is drawn stretched or by forgetting.
  bool wants_frame = true;
  // The loss count of the atlas at the last Submit(). If it has moved on, places of that frame may
  // now hold something else.
  int submitted_losses = 0;
  Statistics statistics;

 private:
  // Kept for their memory.
  std::vector<Cut> columns, rows;
  std::vector<Batch::Vertex> grid;
};

Painter::Painter(SDL_Renderer& renderer) : state_(std::make_unique<State>(renderer)) {}
Painter::~Painter() = default;

void Painter::BeginFrame(Vec2 screen_size) {
  state_->batch.Begin(screen_size);
  state_->atlas.BeginFrame();
  state_->screen_size = screen_size;
  state_->wants_frame = false;
  // Back to the default, so that no projection carries over from the last frame.
  SetProjection({});
}

void Painter::SetProjection(const Projection& projection) {
  state_->projection = projection;
  const auto& [x, y, z, origin] = projection.matrix;
  // Less than a tenth of a pixel across the whole screen.
  const float slack = 5e-5f * std::min(x.x, y.y);
  // A positive slack also requires both scales to be positive, which rules out mirroring. Depth
  // gets a far tighter limit, as it divides coordinates that can run to thousands of pixels.
  const bool is_upright = origin.z > 0 && slack > 0 && std::abs(x.y) < slack && std::abs(y.x) < slack &&
                          std::abs(x.z) + std::abs(y.z) < slack / 2000;
  state_->upright.reset();
  // Dividing by the common depth leaves a plain scale and offset: 200 at a depth of 2 is 100
  // pixels for a unit.
  if (is_upright) state_->upright = Rect{origin.Flat() / origin.z, Vec2{x.x, y.y} / origin.z};
}

const Projection& Painter::GetProjection() const {
  return state_->projection;
}

void Painter::SetClip(const std::optional<Rect>& clip) {
  state_->batch.SetClip(clip);
}

void Painter::Fill(const Rect& rect, Colour colour) {
  if (!state_->CanSee(rect)) return;
  // Only an opaque rectangle covers what lies beneath it. The batch is told before the rectangle
  // itself is added, so that this concerns earlier things alone.
  if (state_->upright && colour.alpha >= 1) state_->batch.Hide(state_->Snapped(rect));
  state_->Add(state_->Plain(), rect, {{}, {1, 1}}, colour);
}

void Painter::Picture(const Texture& texture, const Rect& rect, Colour colour, Appearance& appearance,
                      const Rect& part) {
  const auto density = state_->DensityAt(rect.Centre());
  if (texture.IsDestroyed() || !density || !state_->CanSee(rect)) return;
  // For the whole rectangle even if only a part is shown, so that different parts share one
  // rendering.
  const Vec2 wanted = rect.size * *density;
  // The size is left out, so only a change of colour counts as unrest here.
  const Tint tint = State::TintOf(colour, state_->Prepares(appearance, colour, {}));
  const Atlas::Place& place = state_->Rendered(texture, state_->Choose(appearance, wanted), tint);
  const Vec2 size = place.pixels.size;
  const Rect texels = Rect::Between(Snap(size * part.min), Snap(size * part.Max()));
  if (state_->upright && size == Snap(wanted)) {
    // The size is already whole, so only one corner is snapped. Snapping both edges could make the
    // picture a pixel wider or narrower, and it would no longer be a plain copy.
    const Vec2 corner = Snap(state_->ToScreen(rect.Centre()) - size / 2);
    state_->AddOnScreen(place, {corner + texels.min, texels.size}, texels, tint.rest);
  } else {
    // Also for upright pictures of another size. They are not snapped, so they grow and move
    // smoothly.
    state_->AddTilted(place, {rect.At(part.min), rect.size * part.size}, {size * part.min, size * part.size},
                      tint.rest);
  }
}

void Painter::Sliced(const Texture& texture, const Rect& rect, Colour colour, Appearance& appearance,
                     const Rect& part) {
  const auto density = state_->DensityAt(rect.Centre());
  const Rect shown = {rect.At(part.min), rect.size * part.size};
  if (texture.IsDestroyed() || !density || !state_->CanSee(shown)) return;
  // From the size of the texture, not of the rectangle: the borders keep their size however far
  // the middle is stretched.
  const Vec2 wanted = texture.Size() * *density, resolution = state_->Choose(appearance, wanted);
  // Here the size of the rectangle counts too, since the sliced result would have to be rendered
  // anew with each change of it.
  const bool is_prepared = state_->Prepares(appearance, colour, rect.size);
  // At rest, the whole sliced rectangle becomes one picture that is merely copied. One too large
  // for that falls through to the nine slices below.
  if (is_prepared && state_->upright && resolution == wanted && texture.IsDrawing()) {
    const Rect screen = state_->Snapped(rect);
    if (std::min(screen.size.x, screen.size.y) < 1) return;
    if (std::max(screen.size.x, screen.size.y) <= state_->GreatestSide()) {
      const Atlas::Place& whole = state_->Rendered(texture, wanted, State::TintOf(colour, true), screen.size);
      const Rect texels = Rect::Between(Snap(screen.size * part.min), Snap(screen.size * part.Max()));
      // The colour is already in the pixels, so the default tint leaves them as they are.
      return state_->AddOnScreen(whole, {screen.min + texels.min, texels.size}, texels, Colour());
    }
  }

  const Tint tint = State::TintOf(colour, is_prepared);
  const Atlas::Place& place = state_->Rendered(texture, resolution, tint);
  const Vec2 size = place.pixels.size;
  // At the exact size the true density makes borders cover whole pixels. Otherwise the ratio of
  // the sizes does: a texture 30 wide that is rendered at 45 has 1.5 for each unit, and a border
  // of 6 pixels takes 4 units.
  const Vec2 per_unit = size == Snap(wanted) ? *density : size / texture.Size();
  const auto [left, top, right, bottom] = BordersAt(texture, size);
  // The same lines twice, in the rectangle and in the picture, then cut down to what is shown.
  // Four cuts along each axis bound three slices.
  const std::array x = Trimmed(Slices(rect.min.x, rect.size.x, left / per_unit.x, right / per_unit.x),
                               Slices(0, size.x, left, right), shown.min.x, shown.Max().x);
  const std::array y = Trimmed(Slices(rect.min.y, rect.size.y, bottom / per_unit.y, top / per_unit.y),
                               Slices(0, size.y, bottom, top), shown.min.y, shown.Max().y);
  if (!state_->upright) return state_->AddTilted(place, x, y, tint.rest);
  for (std::size_t row = 0; row < 3; ++row) {
    for (std::size_t column = 0; column < 3; ++column) {
      const auto between = [&](float Cut::*line) {
        return Rect::Between({x[column].*line, y[row].*line}, {x[column + 1].*line, y[row + 1].*line});
      };
      // Neighbouring slices share a cut, and it snaps to the same pixel for both, so no gap opens
      // between them.
      state_->AddOnScreen(place, state_->Snapped(between(&Cut::at)), between(&Cut::texel), tint.rest);
    }
  }
}

void Painter::Triangles(const Texture* texture, std::span<const Corner> corners, Appearance& appearance,
                        std::optional<Vec2> size, Colour tint) {
  if (corners.empty() || (texture && texture->IsDestroyed())) return;
  // The first corner stands for all. Where it cannot be seen the density is 0, and the texture is
  // used in its own resolution rather than left out, since other corners may be visible.
  const float density = size ? state_->GreatestDensityAt(corners.front().position) : 0;
  const Atlas::Place& place =
      !texture
          ? state_->Plain()
          : state_->Rendered(*texture, density > 0 ? state_->Choose(appearance, *size * density) : texture->Size());
  const int parts = PartsFor(corners, state_->projection.matrix);
  const std::function<void(const Triangle&)> add = [&](const Triangle& part) { state_->Add(place, part, tint); };
  // One or two corners left at the end are ignored.
  for (; corners.size() >= 3; corners = corners.subspan(3)) {
    // Texture points beyond 1 repeat, so a textured triangle is also cut along its tiles. A plain
    // one has nothing to repeat.
    CutUp({corners[0], corners[1], corners[2]}, parts, /*into_tiles=*/texture != nullptr, add);
  }
}

void Painter::Quads(const Texture* texture, std::span<const Corner> corners, Appearance& appearance, Vec2 size) {
  if (corners.empty() || (texture && texture->IsDestroyed())) return;
  // They face the viewer, so the plane of their space does not count.
  const float density = state_->GreatestDensityAt(corners.front().position);
  // Unlike Triangles(), this gives up on all quads if the first corner cannot be seen.
  if (!(density > 0)) return;
  const Atlas::Place& place =
      texture ? state_->Rendered(*texture, state_->Choose(appearance, size * density)) : state_->Plain();
  for (; corners.size() >= 4; corners = corners.subspan(4)) {
    std::array<Batch::Vertex, 4> vertices;
    const auto project = [&](std::size_t i) {
      const auto point = state_->projection.ToScreen(corners[i].position);
      if (point) vertices[i] = {*point, corners[i].uv * place.pixels.size};
      return point.has_value();
    };
    // All four are needed for a quad, so one that reaches behind the viewer is skipped and the
    // others go on.
    if (!project(0) || !project(1) || !project(2) || !project(3)) continue;
    // Only the lower edge is compared, which is enough for pictures that face the viewer.
    const bool is_upright = std::abs(vertices[0].screen.y - vertices[1].screen.y) < 0.1f;
    if (is_upright) {
      // Perspective leaves a hair, and SDL copies only what is exactly a rectangle. Of other large ones it may crash.
      const Vec2 low = vertices[0].screen, high = vertices[2].screen;
      vertices[1].screen = {high.x, low.y};
      vertices[3].screen = {low.x, high.y};
    }
    state_->batch.AddQuad(place, vertices, corners.front().colour, is_upright);
  }
}

void Painter::Write(const TextBlock& text, Vec2 upper_left, Colour colour, Appearance& appearance,
                    const CornerColours& gradient) {
  // Glyphs may reach beyond the measured block, so it counts as visible a little earlier.
  const Vec2 margin = {text.type_size, text.type_size};
  const Rect bounds = {upper_left - Vec2{0, text.size.y} - margin, text.size + margin * 2};
  const auto density = state_->DensityAt(bounds.Centre());
  if (!density || !(text.type_size > 0) || !state_->CanSee(bounds)) return;
  const float wanted = text.type_size * std::max(density->x, density->y);
  const float chosen = state_->Choose(appearance, {wanted, wanted}).x;
  // To quarters of a pixel, so that nearly equal sizes share their glyphs: 13.1 becomes 13.
  const float size = std::clamp(Snap(chosen * size_steps) / size_steps, 1.f, greatest_glyph);
  // Rounding to quarters is off by at most 0.125, so this fails only if the size was clamped or an
  // animation makes do with another one.
  const bool is_exact = state_->upright && IsNear(*density, {density->y, density->x}) && std::abs(size - wanted) < 0.2f;
  const Vec2 origin = is_exact ? Snap(state_->ToScreen(upper_left)) : Vec2();
  const bool has_gradient = gradient != CornerColours();
  // A gradient leaves tinting to the renderer in any case, so preparing the colour would gain
  // nothing.
  const bool is_prepared = !has_gradient && state_->Prepares(appearance, colour, {});
  for (const TextBlock::Placed& glyph : text.glyphs) {
    // The pen in quarters of a pixel: 10.6 gives 42, which is 10 whole pixels and step 2. Rounding
    // down keeps the step between 0 and 3 left of the origin too, where -1 is pixel -1 and step 3.
    const float steps = is_exact ? Snap(glyph.pen.x * density->x * pen_steps) : 0;
    const float whole = std::floor(steps / pen_steps);
    const Tint tint = State::TintOf(glyph.ColourWithin(colour), is_prepared);
    const Atlas::Place& place = state_->Rendered(glyph, size, steps - whole * pen_steps, tint);
    // There is nothing to draw for a glyph without a picture.
    if (!place.texture) continue;
    const float units = text.type_size / size;
    const Rect texels = {{}, place.pixels.size}, rect = {glyph.pen + place.glyph_offset * units, texels.size * units};
    const auto add = [&](const auto& tints) {
      if (!is_exact) return state_->AddFreely(place, {upper_left + rect.min, rect.size}, texels, tints);
      // Along y the pen goes to whole pixels, so that the glyphs of a line stand level.
      const Vec2 pen = origin + Vec2{whole, Snap(glyph.pen.y * density->y)};
      state_->AddOnScreen(place, {pen + place.glyph_offset, texels.size}, texels, tints);
    };
    has_gradient ? add(Shaded(gradient, rect, text.size, tint.rest)) : add(tint.rest);
  }
}

void Painter::Submit(SDL_Surface* surface, bool is_surface_kept) {
  ++state_->statistics.frames;
  // A kept surface helps only while the atlas has lost nothing since the last submission. So this
  // is asked before the count is updated below.
  state_->batch.Submit(state_->renderer, surface, is_surface_kept && state_->HasLostNothing());
  state_->submitted_losses = state_->atlas.LossCount();
}

bool Painter::HasSubmitted() const {
  return state_->HasLostNothing() && state_->batch.IsSubmitted();
}

bool Painter::WantsFrame() const {
  return state_->wants_frame;
}

void Painter::Forget() {
  // First, so that the batch is emptied before the textures its entries refer to are freed.
  ForgetSmall();
  state_->atlas.Clear();
}

void Painter::ForgetSmall() {
  // Drops what was collected, since it refers to places that the next line clears. The screen size
  // stays.
  state_->batch.Begin(state_->screen_size);
  state_->atlas.ClearPages();
  state_->wants_frame = true;
}

Painter::Statistics Painter::GetStatistics() const {
  // Frames and renderings add up over time; the other numbers are read from the batch and the
  // atlas as they are now.
  Statistics statistics = state_->statistics;
  statistics.calls = state_->batch.CallCount();
  statistics.triangles = state_->batch.TriangleCount();
  statistics.textures = state_->atlas.TextureCount();
  return statistics;
}

}  // namespace OrvikGames::Tamsic
