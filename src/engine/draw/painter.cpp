#include "engine/draw/painter.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <limits>
#include <vector>

#include "atlas.h"
#include "batch.h"
#include "font_file.h"

namespace OrvikGames::Tamsic {
namespace {

// Glyphs are rendered for sizes in quarters of a pixel, and for pens that stand at quarters of one.
constexpr float size_steps = 4, pen_steps = 4;
constexpr float greatest_glyph = 1024;
// Sets the keys of glyphs apart from those of pictures.
constexpr std::uint64_t glyph_mark = std::uint64_t{1} << 63;

// Halves go up on both sides of 0, and a little early: what lies on one must not flicker with the last bit.
float Snap(float value) {
  return std::floor(value + 0.501f);
}
Vec2 Snap(Vec2 point) {
  return {Snap(point.x), Snap(point.y)};
}

bool IsNear(Vec2 a, Vec2 b) {
  return std::abs(a.x - b.x) <= 1e-4f * a.x && std::abs(a.y - b.y) <= 1e-4f * a.y;
}

// To one of so many steps in each octave, which things of the same size share.
float RoundUp(float length, float steps) {
  return std::exp2(std::ceil(std::log2(length) * steps) / steps);
}

// Renderers stretch a texture evenly over each triangle. What is tilted is shorter where it is farther away, so it goes
// out in parts for which that is no longer seen.
constexpr int most_parts = 24;
// Of all triangles of a mesh. What passes right by the viewer must not hold up the frame.
constexpr float most_pieces = 1 << 14;

// `deep` is as a projection's matrix gives it.
template <class Points>
int PartsFor(const Points& deep) {
  float nearest = std::numeric_limits<float>::max(), farthest = 0;
  for (const Vec3 point : deep) {
    nearest = std::min(nearest, point.z);
    farthest = std::max(farthest, point.z);
  }
  if (!(farthest > std::max(nearest, 0.f) * 1.0001f)) return 1;
  if (!(nearest > 0)) return most_parts;
  float length = 0;
  for (std::size_t i = 1; i < deep.size(); ++i) {
    length = std::max(length, (deep[i].Flat() / deep[i].z - deep[i - 1].Flat() / deep[i - 1].z).Length());
  }
  return std::clamp(static_cast<int>(std::ceil(std::sqrt(length * (farthest / nearest - 1) / 2))), 1, most_parts);
}

// A line across a picture, along one axis.
struct Line {
  float at, texel, alpha = 1;
};

// From the last line to this one.
void Continue(std::vector<Line>& lines, const Line& end, int parts) {
  const Line begin = lines.back();
  if (begin.at == end.at && begin.texel == end.texel) return;
  for (int i = 1; i <= parts; ++i) {
    const float share = static_cast<float>(i) / static_cast<float>(parts);
    lines.push_back({Lerp(begin.at, end.at, share), Lerp(begin.texel, end.texel, share)});
  }
}

// Renderers know only pixels that belong to a triangle and pixels that do not. So a picture fades out within one.
void Soften(std::vector<Line>& lines, float half_pixel) {
  if (lines.size() < 2) return;
  const auto fade = [&](Line& edge, const Line& next) {
    const float way = next.at - edge.at, share = std::min(half_pixel / std::abs(way), 0.5f);
    const Line outer = {edge.at - std::copysign(half_pixel, way), edge.texel, 0};
    edge = {Lerp(edge.at, next.at, share), Lerp(edge.texel, next.texel, share)};
    return outer;
  };
  const Line first = fade(lines.front(), lines[1]), last = fade(lines.back(), lines[lines.size() - 2]);
  lines.insert(lines.begin(), first);
  lines.push_back(last);
}

using Triangle = std::array<Corner, 3>;

Corner Blend(const Triangle& corners, float a, float b, float c) {
  const auto blend = [&](auto Corner::*member) {
    return corners[0].*member * a + corners[1].*member * b + corners[2].*member * c;
  };
  return {blend(&Corner::position), blend(&Corner::uv), blend(&Corner::colour)};
}

// A texture that repeats has neighbours in the atlas. So a triangle is cut where it passes from one repetition to the
// next, and each part shows the one picture that there is.
template <class Use>
void CutIntoTiles(const Triangle& corners, float Vec2::*axis, const Use& use) {
  constexpr float slack = 1e-4f, most_tiles = 16;
  const auto [least, greatest] = std::minmax({corners[0].uv.*axis, corners[1].uv.*axis, corners[2].uv.*axis});
  const float tile = std::floor(least + slack), cut = tile + 1;
  // Beyond some millions, there is no next repetition.
  if (greatest <= cut + slack || cut == tile || !(greatest - least < most_tiles)) {
    Triangle moved = corners;
    for (Corner& corner : moved) corner.uv.*axis = std::clamp(corner.uv.*axis - tile, 0.f, 1.f);
    return use(moved);
  }
  const auto is_below = [&](std::size_t i) { return corners[i % 3].uv.*axis < cut; };
  std::size_t lone = 0;
  while (is_below(lone) == is_below(lone + 1) || is_below(lone) == is_below(lone + 2)) ++lone;
  const Triangle turned = {corners[lone], corners[(lone + 1) % 3], corners[(lone + 2) % 3]};
  const auto cut_towards = [&](std::size_t other) {
    const float share = (cut - turned[0].uv.*axis) / (turned[other].uv.*axis - turned[0].uv.*axis);
    Corner corner = Blend(turned, 1 - share, other == 1 ? share : 0, other == 2 ? share : 0);
    corner.uv.*axis = cut;
    return corner;
  };
  const Corner first = cut_towards(1), second = cut_towards(2);
  for (const Triangle& part : {Triangle{turned[0], first, second}, Triangle{first, turned[1], turned[2]},
                               Triangle{first, turned[2], second}}) {
    CutIntoTiles(part, axis, use);
  }
}

// So many for each side.
template <class Use>
void CutIntoParts(const Triangle& corners, int parts, const Use& use) {
  const auto share = [&](int steps) { return static_cast<float>(steps) / static_cast<float>(parts); };
  const auto corner = [&](int i, int j) { return Blend(corners, share(parts - i - j), share(i), share(j)); };
  for (int i = 0; i < parts; ++i) {
    for (int j = 0; i + j < parts; ++j) {
      use(Triangle{corner(i, j), corner(i + 1, j), corner(i, j + 1)});
      if (i + j + 1 < parts) use(Triangle{corner(i + 1, j), corner(i + 1, j + 1), corner(i, j + 1)});
    }
  }
}

std::array<Vec2, 4> CornersOf(const Rect& rect) {
  return {rect.min, rect.At({1, 0}), rect.Max(), rect.At({0, 1})};
}

// The four lines that cut a length into two borders and what lies between them.
std::array<float, 4> Cuts(float begin, float length, float first_border, float last_border) {
  const float squeeze = first_border + last_border > length ? length / (first_border + last_border) : 1;
  return {begin, begin + first_border * squeeze, begin + length - last_border * squeeze, begin + length};
}

// Moves the lines together, so that only this part of the length is left, and its texels with it.
void Trim(std::array<float, 4>& at, std::array<float, 4>& texels, float begin, float end) {
  const auto whole = at, whole_texels = texels;
  for (std::size_t i = 0; i < at.size(); ++i) {
    at[i] = std::clamp(at[i], begin, end);
    for (std::size_t slice = 0; slice < 3; ++slice) {
      if (at[i] == whole[i] || at[i] < whole[slice] || at[i] >= whole[slice + 1]) continue;
      const float share = (at[i] - whole[slice]) / (whole[slice + 1] - whole[slice]);
      texels[i] = Lerp(whole_texels[slice], whole_texels[slice + 1], share);
    }
  }
}

std::array<Line, 4> Joined(const std::array<float, 4>& at, const std::array<float, 4>& texels) {
  return {Line{at[0], texels[0]}, Line{at[1], texels[1]}, Line{at[2], texels[2]}, Line{at[3], texels[3]}};
}

// For each new pixel along one axis, the old one that it shows.
std::vector<int> SlicedSources(const std::array<float, 4>& from, const std::array<float, 4>& to) {
  std::vector<int> sources;
  for (std::size_t slice = 0; slice < 3; ++slice) {
    for (float at = static_cast<float>(sources.size()) + 0.5f; at < to[slice + 1]; ++at) {
      const float source = Lerp(from[slice], from[slice + 1], (at - to[slice]) / (to[slice + 1] - to[slice]));
      sources.push_back(static_cast<int>(std::min(source, from[3] - 1)));
    }
  }
  return sources;
}

// The borders of a texture that was rendered in this size, in whole pixels: at rest the corners are then copied as they
// are.
Borders BordersAt(const Texture& texture, Vec2 size) {
  const Vec2 factor = size / texture.Size();
  const auto& [left, top, right, bottom] = texture.GetBorders();
  return {Snap(left * factor.x), Snap(top * factor.y), Snap(right * factor.x), Snap(bottom * factor.y)};
}

Pixels Stretched(const Pixels& pixels, const Borders& borders, Vec2 size) {
  const auto sources = [](int old_length, float length, float first, float last) {
    return SlicedSources(Cuts(0, static_cast<float>(old_length), first, last), Cuts(0, length, first, last));
  };
  const std::vector<int> columns = sources(pixels.width, size.x, borders.left, borders.right);
  const std::vector<int> rows = sources(pixels.height, size.y, borders.top, borders.bottom);
  Pixels stretched(static_cast<int>(size.x), static_cast<int>(size.y));
  auto next = stretched.values.begin();
  for (const int row : rows) {
    for (const int column : columns) *next++ = pixels.At(column, row);
  }
  return stretched;
}

// The colours at the corners of a part of a text.
std::array<Colour, 4> Shaded(const CornerColours& gradient, const Rect& part, Vec2 text_size, Colour tint) {
  std::array<Colour, 4> colours;
  std::ranges::transform(CornersOf(part), colours.begin(), [&](Vec2 corner) {
    return gradient.At(corner / text_size + Vec2{0, 1}) * tint;
  });
  return colours;
}

// A colour, as what is rendered into the pixels and what is left for the renderer to do.
struct Tint {
  Pixel rendered = white;
  Colour rest;

  static constexpr Pixel white = Pixel::Of(255, 255, 255);

  std::uint32_t Key() const { return std::bit_cast<std::uint32_t>(rendered); }
  Pixels Apply(Pixels pixels) const {
    if (rendered == white) return pixels;
    for (Pixel& p : pixels.values) {
      p = Pixel::Of(p.red * rendered.red / 255, p.green * rendered.green / 255, p.blue * rendered.blue / 255,
                    p.alpha * rendered.alpha / 255);
    }
    return pixels;
  }
};

}  // namespace

bool Appearance::Rests(Colour colour, Vec2 size) {
  const bool rests = !size_ || (colour == colour_ && size == *size_);
  colour_ = colour;
  size_ = size;
  return rests;
}

Vec2 Appearance::Resolution(Vec2 wanted) {
  const Vec2 last = std::exchange(wanted_, wanted);
  const auto serves = [](float chosen, float wanted) { return wanted <= chosen * 1.15f && wanted >= chosen * 0.55f; };
  if (last == Vec2() || IsNear(last, wanted)) {
    chosen_ = wanted;
  } else if (!serves(chosen_.x, wanted.x) || !serves(chosen_.y, wanted.y)) {
    chosen_ = {RoundUp(wanted.x, 2), RoundUp(wanted.y, 2)};
  }
  return chosen_;
}

struct Painter::State {
  explicit State(SDL_Renderer& renderer) : renderer(renderer), atlas(renderer) {}

  // Both are as the projection's matrix gives them.
  static float DensityAlong(Vec3 axis, Vec3 deep) {
    return ((axis.Flat() - deep.Flat() * (axis.z / deep.z)) / deep.z).Length();
  }
  // Pixels for one unit, near a point. None where nothing can be seen.
  std::optional<Vec2> DensityAt(Vec2 point) const {
    const Matrix& matrix = projection.matrix;
    const Vec3 deep = matrix.Point(Vec3(point));
    if (!(deep.z > 0)) return std::nullopt;
    const Vec2 density = {DensityAlong(matrix.x, deep), DensityAlong(matrix.y, deep)};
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
    wants_frame |= chosen != wanted;
    return chosen;
  }

  // In software, tinting and stretching cost five times as much as copying. So what is at rest is rendered with both.
  bool Prepares(Appearance& appearance, Colour colour, Vec2 size) const {
    return atlas.IsInSoftware() && appearance.Rests(colour, size);
  }
  static Tint TintOf(Colour colour, bool is_prepared) {
    return is_prepared ? Tint{ToPixel(colour), {}} : Tint{.rest = colour};
  }

  // In software a plain rectangle is faster than a stretched pixel; on a graphics card the pixel keeps the run going.
  const Atlas::Place& Plain() {
    static const Atlas::Place none;
    if (atlas.IsInSoftware()) return none;
    if (const Atlas::Place* const known = atlas.Find({})) return *known;
    Pixels white(1, 1);
    white.At(0, 0) = Pixel::Of(255, 255, 255);
    return atlas.Add({}, white);
  }

  // What is rendered may take the place of something else.
  bool HasRenderedSinceSubmitted() const { return submitted_renderings != statistics.renderings; }

  float GreatestSide() const { return static_cast<float>(atlas.GreatestSize() / 2); }

  // With `stretched`, it is sliced to that size.
  const Atlas::Place& Rendered(const Texture& texture, Vec2 wanted, const Tint& tint = {}, Vec2 stretched = {}) {
    const auto side = [&](float Vec2::*axis) {
      const float greatest = texture.IsDrawing() ? GreatestSide() : std::min(texture.Size().*axis, GreatestSide());
      return std::clamp(Snap(wanted.*axis), 1.f, greatest);
    };
    const Vec2 size = {side(&Vec2::x), side(&Vec2::y)};
    const auto whole = [](float length) { return static_cast<std::uint32_t>(length); };
    const Atlas::Key key = {texture.Id(), whole(size.x), whole(size.y), tint.Key(),
                            whole(stretched.x) << 16 | whole(stretched.y)};
    if (const Atlas::Place* const known = atlas.Find(key)) return *known;
    ++statistics.renderings;
    const Pixels pixels = tint.Apply(texture.Render(static_cast<int>(size.x), static_cast<int>(size.y)));
    return key.stretched ? atlas.Add(key, Stretched(pixels, BordersAt(texture, size), stretched))
                         : atlas.Add(key, pixels);
  }

  const Atlas::Place& Rendered(const TextBlock::Placed& glyph, float size, float pen_step, const Tint& tint) {
    const Atlas::Key key = {glyph_mark | glyph.file->Id(),
                            static_cast<std::uint32_t>(size * size_steps * pen_steps + pen_step), glyph.index,
                            tint.Key()};
    if (const Atlas::Place* const known = atlas.Find(key)) return *known;
    ++statistics.renderings;
    const FontFile::Picture picture = glyph.file->Draw(glyph.index, size, pen_step / pen_steps);
    Atlas::Place& place = atlas.Add(key, tint.Apply(picture.pixels));
    place.glyph_offset = Vec2::Of(picture.left, picture.top - picture.pixels.height);
    return place;
  }

  void AddOnScreen(const Atlas::Place& place, const Rect& screen, const Rect& texels, const auto& colour) {
    const auto points = CornersOf(screen), from = CornersOf(texels);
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
      if (!point) return;
      corners[i] = {*point, CornersOf(texels)[i]};
    }
    batch.AddQuad(place, corners, colour, false);
  }

  void AddTilted(const Atlas::Place& place, const Rect& rect, const Rect& texels, Colour colour) {
    const Vec2 max = rect.Max(), last = texels.Max();
    AddTilted(place, std::array{Line{rect.min.x, texels.min.x}, Line{max.x, last.x}},
              std::array{Line{rect.min.y, texels.min.y}, Line{max.y, last.y}}, colour);
  }

  // Between its cuts, a picture is stretched evenly.
  void AddTilted(const Atlas::Place& place, std::span<const Line> x_cuts, std::span<const Line> y_cuts, Colour colour) {
    const Rect rect = Rect::Between({x_cuts.front().at, y_cuts.front().at}, {x_cuts.back().at, y_cuts.back().at});
    std::array<Vec3, 4> deep;
    std::ranges::transform(CornersOf(rect), deep.begin(),
                           [&](Vec2 corner) { return projection.matrix.Point(Vec3(corner)); });
    const int parts = PartsFor(deep);
    const Vec2 pixel = Vec2{1, 1} / DensityAt(rect.Centre()).value_or(Vec2{1, 1});
    const auto divide = [&](std::vector<Line>& lines, std::span<const Line> cuts, float length, float pixel_size) {
      lines.assign(1, cuts.front());
      for (const Line& cut : cuts.subspan(1)) {
        const float share = (cut.at - lines.back().at) / length;
        Continue(lines, cut, std::max(static_cast<int>(std::ceil(static_cast<float>(parts) * share)), 1));
      }
      Soften(lines, pixel_size / 2);
    };
    divide(columns, x_cuts, rect.size.x, pixel.x);
    divide(rows, y_cuts, rect.size.y, pixel.y);
    AddGrid(place, colour);
  }

  // Of the present columns and rows.
  void AddGrid(const Atlas::Place& place, Colour colour) {
    grid.clear();
    for (const Line& row : rows) {
      for (const Line& column : columns) {
        const auto point = projection.ToScreen({column.at, row.at, 0});
        grid.push_back({point.value_or(Batch::Vertex::nowhere), {column.texel, row.texel}, column.alpha * row.alpha});
      }
    }
    batch.AddGrid(place, grid, columns.size(), colour);
  }

  void Add(const Atlas::Place& place, const Triangle& corners, Colour tint) {
    std::array<Batch::Vertex, 3> vertices;
    for (std::size_t i = 0; i < 3; ++i) {
      const auto& [position, uv, colour] = corners[i];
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
  bool wants_frame = true;
  int submitted_renderings = 0;
  Statistics statistics;

 private:
  // Kept for their memory.
  std::vector<Line> columns, rows;
  std::vector<Batch::Vertex> grid;
};

Painter::Painter(SDL_Renderer& renderer) : state_(std::make_unique<State>(renderer)) {}
Painter::~Painter() = default;

void Painter::BeginFrame(Vec2 screen_size) {
  state_->batch.Begin(screen_size);
  state_->atlas.BeginFrame();
  state_->screen_size = screen_size;
  state_->wants_frame = false;
  SetProjection({});
}

void Painter::SetProjection(const Projection& projection) {
  state_->projection = projection;
  const auto& [x, y, z, origin] = projection.matrix;
  // Less than a tenth of a pixel across the whole screen.
  const float slack = 5e-5f * std::min(x.x, y.y);
  const bool is_upright = origin.z > 0 && slack > 0 && std::abs(x.y) < slack && std::abs(y.x) < slack &&
                          std::abs(x.z) + std::abs(y.z) < slack / 2000;
  state_->upright.reset();
  if (is_upright) state_->upright = Rect{origin.Flat() / origin.z, Vec2{x.x, y.y} / origin.z};
}

const Projection& Painter::GetProjection() const {
  return state_->projection;
}

void Painter::SetClip(const std::optional<Rect>& clip) {
  state_->batch.SetClip(clip);
}

void Painter::Fill(const Rect& rect, Colour colour) {
  if (state_->CanSee(rect)) state_->Add(state_->Plain(), rect, {{}, {1, 1}}, colour);
}

void Painter::Picture(const Texture& texture, const Rect& rect, Colour colour, Appearance& appearance,
                      const Rect& part) {
  const auto density = state_->DensityAt(rect.Centre());
  if (texture.IsDestroyed() || !density || !state_->CanSee(rect)) return;
  const Vec2 wanted = rect.size * *density;
  const Tint tint = State::TintOf(colour, state_->Prepares(appearance, colour, {}));
  const Atlas::Place& place = state_->Rendered(texture, state_->Choose(appearance, wanted), tint);
  const Vec2 size = place.pixels.size;
  const Rect texels = Rect::Between(Snap(size * part.min), Snap(size * part.Max()));
  if (state_->upright && size == Snap(wanted)) {
    const Vec2 corner = Snap(state_->ToScreen(rect.Centre()) - size / 2);
    state_->AddOnScreen(place, {corner + texels.min, texels.size}, texels, tint.rest);
  } else {
    state_->AddTilted(place, {rect.At(part.min), rect.size * part.size}, {size * part.min, size * part.size},
                      tint.rest);
  }
}

void Painter::Sliced(const Texture& texture, const Rect& rect, Colour colour, Appearance& appearance,
                     const Rect& part) {
  const auto density = state_->DensityAt(rect.Centre());
  const Rect shown = {rect.At(part.min), rect.size * part.size};
  if (texture.IsDestroyed() || !density || !state_->CanSee(shown)) return;
  const Vec2 wanted = texture.Size() * *density, resolution = state_->Choose(appearance, wanted);
  const bool is_prepared = state_->Prepares(appearance, colour, rect.size);
  if (is_prepared && state_->upright && resolution == wanted && texture.IsDrawing()) {
    const Rect screen = state_->Snapped(rect);
    if (std::min(screen.size.x, screen.size.y) < 1) return;
    if (std::max(screen.size.x, screen.size.y) <= state_->GreatestSide()) {
      const Atlas::Place& whole = state_->Rendered(texture, wanted, State::TintOf(colour, true), screen.size);
      const Rect texels = Rect::Between(Snap(screen.size * part.min), Snap(screen.size * part.Max()));
      return state_->AddOnScreen(whole, {screen.min + texels.min, texels.size}, texels, Colour());
    }
  }

  const Tint tint = State::TintOf(colour, is_prepared);
  const Atlas::Place& place = state_->Rendered(texture, resolution, tint);
  const Vec2 size = place.pixels.size;
  const Vec2 per_unit = size == Snap(wanted) ? *density : size / texture.Size();
  const auto [left, top, right, bottom] = BordersAt(texture, size);
  auto from_x = Cuts(0, size.x, left, right), from_y = Cuts(0, size.y, bottom, top);
  auto to_x = Cuts(rect.min.x, rect.size.x, left / per_unit.x, right / per_unit.x);
  auto to_y = Cuts(rect.min.y, rect.size.y, bottom / per_unit.y, top / per_unit.y);
  Trim(to_x, from_x, shown.min.x, shown.Max().x);
  Trim(to_y, from_y, shown.min.y, shown.Max().y);
  if (!state_->upright) return state_->AddTilted(place, Joined(to_x, from_x), Joined(to_y, from_y), tint.rest);
  for (std::size_t y = 0; y < 3; ++y) {
    for (std::size_t x = 0; x < 3; ++x) {
      const Rect cell = Rect::Between({to_x[x], to_y[y]}, {to_x[x + 1], to_y[y + 1]});
      const Rect texels = Rect::Between({from_x[x], from_y[y]}, {from_x[x + 1], from_y[y + 1]});
      state_->AddOnScreen(place, state_->Snapped(cell), texels, tint.rest);
    }
  }
}

void Painter::Triangles(const Texture* texture, std::span<const Corner> corners, Appearance& appearance,
                        std::optional<Vec2> size, Colour tint) {
  if (corners.empty() || (texture && texture->IsDestroyed())) return;
  const float density = size ? state_->GreatestDensityAt(corners.front().position) : 0;
  const Atlas::Place& place =
      !texture
          ? state_->Plain()
          : state_->Rendered(*texture, density > 0 ? state_->Choose(appearance, *size * density) : texture->Size());
  // The same for all of them, or neighbours would not meet.
  int parts = 1;
  for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
    const auto deep = [&](std::size_t corner) { return state_->projection.matrix.Point(corners[i + corner].position); };
    parts = std::max(parts, PartsFor(std::array{deep(0), deep(1), deep(2), deep(0)}));
  }
  parts = std::clamp(static_cast<int>(std::sqrt(most_pieces * 3 / static_cast<float>(corners.size()))), 1, parts);
  const auto add = [&](const Triangle& triangle) { state_->Add(place, triangle, tint); };
  const auto add_tiles = [&](const Triangle& part) {
    if (!texture) return add(part);
    CutIntoTiles(part, &Vec2::x, [&](const Triangle& column) { CutIntoTiles(column, &Vec2::y, add); });
  };
  for (; corners.size() >= 3; corners = corners.subspan(3)) {
    CutIntoParts({corners[0], corners[1], corners[2]}, parts, add_tiles);
  }
}

void Painter::Quads(const Texture* texture, std::span<const Corner> corners, Appearance& appearance, Vec2 size) {
  if (corners.empty() || (texture && texture->IsDestroyed())) return;
  // They face the viewer, so the plane of their space does not count.
  const float density = state_->GreatestDensityAt(corners.front().position);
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
    if (!project(0) || !project(1) || !project(2) || !project(3)) continue;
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
  const Vec2 margin = {text.type_size, text.type_size};
  const Rect bounds = {upper_left - Vec2{0, text.size.y} - margin, text.size + margin * 2};
  const auto density = state_->DensityAt(bounds.Centre());
  if (!density || !(text.type_size > 0) || !state_->CanSee(bounds)) return;
  const float wanted = text.type_size * std::max(density->x, density->y);
  const float chosen = state_->Choose(appearance, {wanted, wanted}).x;
  const float size = std::clamp(Snap(chosen * size_steps) / size_steps, 1.f, greatest_glyph);
  const bool is_exact = state_->upright && IsNear(*density, {density->y, density->x}) && std::abs(size - wanted) < 0.2f;
  const Vec2 origin = is_exact ? Snap(state_->ToScreen(upper_left)) : Vec2();
  const bool has_gradient = gradient != CornerColours();
  const bool is_prepared = !has_gradient && state_->Prepares(appearance, colour, {});
  for (const TextBlock::Placed& glyph : text.glyphs) {
    const float steps = is_exact ? Snap(glyph.pen.x * density->x * pen_steps) : 0;
    const float whole = std::floor(steps / pen_steps);
    const Tint tint = State::TintOf(glyph.ColourWithin(colour), is_prepared);
    const Atlas::Place& place = state_->Rendered(glyph, size, steps - whole * pen_steps, tint);
    if (!place.texture) continue;
    const float units = text.type_size / size;
    const Rect texels = {{}, place.pixels.size}, rect = {glyph.pen + place.glyph_offset * units, texels.size * units};
    const auto add = [&](const auto& tints) {
      if (!is_exact) return state_->AddFreely(place, {upper_left + rect.min, rect.size}, texels, tints);
      const Vec2 pen = origin + Vec2{whole, Snap(glyph.pen.y * density->y)};
      state_->AddOnScreen(place, {pen + place.glyph_offset, texels.size}, texels, tints);
    };
    has_gradient ? add(Shaded(gradient, rect, text.size, tint.rest)) : add(tint.rest);
  }
}

void Painter::Submit(SDL_Surface* surface, bool is_surface_kept) {
  ++state_->statistics.frames;
  state_->batch.Submit(state_->renderer, surface, is_surface_kept && !state_->HasRenderedSinceSubmitted());
  state_->submitted_renderings = state_->statistics.renderings;
}

bool Painter::HasSubmitted() const {
  return !state_->HasRenderedSinceSubmitted() && state_->batch.IsSubmitted();
}

bool Painter::WantsFrame() const {
  return state_->wants_frame;
}

void Painter::Forget() {
  ForgetSmall();
  state_->atlas.Clear();
}

void Painter::ForgetSmall() {
  state_->batch.Begin(state_->screen_size);
  state_->atlas.ClearPages();
  state_->wants_frame = true;
}

Painter::Statistics Painter::GetStatistics() const {
  Statistics statistics = state_->statistics;
  statistics.calls = state_->batch.CallCount();
  statistics.triangles = state_->batch.TriangleCount();
  statistics.textures = state_->atlas.TextureCount();
  return statistics;
}

}  // namespace OrvikGames::Tamsic
