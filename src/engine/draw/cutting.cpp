/*
 * Divides pictures and triangles into pieces for renderers that stretch textures evenly. The
 * PartsFor functions choose how finely to divide from the depth of the corners, and Divide and
 * CutUp carry that out for lines and for triangles. Slices places the lines of a picture with
 * borders, which Trimmed shortens and Stretched uses to resize pixels.
 */
#include "cutting.h"

#include <algorithm>
#include <limits>

namespace OrvikGames::Tamsic {
namespace {

constexpr int most_parts = 24;
// Of all triangles of a mesh. What passes right by the viewer must not hold up the frame.
constexpr float most_pieces = 1 << 14;

// From the last line to this one.
void Continue(std::vector<Cut>& lines, const Cut& end, int parts) {
  // A copy, since push_back may move the list. A step without length in place and texel adds
  // nothing, but a jump of the texel on one spot is kept.
  const Cut begin = lines.back();
  if (begin.at == end.at && begin.texel == end.texel) return;
  for (int i = 1; i <= parts; ++i) {
    const float share = static_cast<float>(i) / static_cast<float>(parts);
    lines.push_back({Lerp(begin.at, end.at, share), Lerp(begin.texel, end.texel, share)});
  }
}

// Renderers know only pixels that belong to a triangle and pixels that do not. So a picture fades out within one.
void Soften(std::vector<Cut>& lines, float half_pixel) {
  if (lines.size() < 2) return;
  // Puts the middle of the fade on the true edge: for an edge at 0, the next line at 10 and half a
  // pixel of 0.5, alpha is 0 at -0.5 and 1 at 0.5. The share stops at one half so that the two
  // edges of a narrow picture cannot cross, and copysign serves lines that run backwards.
  const auto fade = [&](Cut& edge, const Cut& next) {
    const float way = next.at - edge.at, share = std::min(half_pixel / std::abs(way), 0.5f);
    const Cut outer = {edge.at - std::copysign(half_pixel, way), edge.texel, 0};
    edge = {Lerp(edge.at, next.at, share), Lerp(edge.texel, next.texel, share)};
    return outer;
  };
  // Both fades come before the insertions, which would invalidate their references.
  const Cut first = fade(lines.front(), lines[1]), last = fade(lines.back(), lines[lines.size() - 2]);
  lines.insert(lines.begin(), first);
  lines.push_back(last);
}

// For each new pixel along one axis, the old one that it shows.
std::vector<int> SlicedSources(const std::array<float, 4>& from, const std::array<float, 4>& to) {
  std::vector<int> sources;
  for (std::size_t slice = 0; slice < 3; ++slice) {
    // Samples at pixel centres and goes on where the last slice stopped. From {0, 2, 6, 8} to {0,
    // 2, 10, 12}, new pixel 4 has its centre at 4.5, which is 3.25 in the old picture, so it shows
    // pixel 3. An empty slice is never entered, so nothing is divided by its zero length.
    for (float at = static_cast<float>(sources.size()) + 0.5f; at < to[slice + 1]; ++at) {
      const float source = Lerp(from[slice], from[slice + 1], (at - to[slice]) / (to[slice + 1] - to[slice]));
      sources.push_back(static_cast<int>(std::min(source, from[3] - 1)));
    }
  }
  return sources;
}

Corner Blend(const Triangle& corners, float a, float b, float c) {
  const auto blend = [&](auto Corner::*member) {
    return corners[0].*member * a + corners[1].*member * b + corners[2].*member * c;
  };
  return {blend(&Corner::position), blend(&Corner::uv), blend(&Corner::colour)};
}

// Cuts a triangle where it passes from one repetition of its texture to the next.
template <class Use>
void CutIntoTiles(const Triangle& corners, float Vec2::*axis, const Use& use) {
  constexpr float slack = 1e-4f, most_tiles = 16;
  const auto [least, greatest] = std::minmax({corners[0].uv.*axis, corners[1].uv.*axis, corners[2].uv.*axis});
  // The slack puts a corner that rounding left just below a whole number into the next tile, so no
  // slivers are cut.
  const float tile = std::floor(least + slack), cut = tile + 1;
  // Beyond some millions, there is no next repetition.
  if (greatest <= cut + slack || cut == tile || !(greatest - least < most_tiles)) {
    Triangle moved = corners;
    // Also reached by a triangle that spans 16 tiles or more, or whose span is no number: it is
    // not cut, and what lies past its first tile is clamped to the edge.
    for (Corner& corner : moved) corner.uv.*axis = std::clamp(corner.uv.*axis - tile, 0.f, 1.f);
    return use(moved);
  }
  const auto is_below = [&](std::size_t i) { return corners[i % 3].uv.*axis < cut; };
  // The cut lies between the least and the greatest corner, so exactly one is alone on its side
  // and the search ends.
  std::size_t lone = 0;
  while (is_below(lone) == is_below(lone + 1) || is_below(lone) == is_below(lone + 2)) ++lone;
  const Triangle turned = {corners[lone], corners[(lone + 1) % 3], corners[(lone + 2) % 3]};
  const auto cut_towards = [&](std::size_t other) {
    const float share = (cut - turned[0].uv.*axis) / (turned[other].uv.*axis - turned[0].uv.*axis);
    Corner corner = Blend(turned, 1 - share, other == 1 ? share : 0, other == 2 ? share : 0);
    // Set exactly, so that rounding in the blend cannot move the corner off the cut.
    corner.uv.*axis = cut;
    return corner;
  };
  const Corner first = cut_towards(1), second = cut_towards(2);
  // The lone corner keeps a triangle, and the remaining four-sided part becomes two. All three
  // keep the winding of the whole, and each is cut again if it reaches further tiles.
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
  // Gives parts * parts triangles: for 2, three that stand like the whole and one turned round
  // between them.
  for (int i = 0; i < parts; ++i) {
    for (int j = 0; i + j < parts; ++j) {
      use(Triangle{corner(i, j), corner(i + 1, j), corner(i, j + 1)});
      if (i + j + 1 < parts) use(Triangle{corner(i + 1, j), corner(i + 1, j + 1), corner(i, j + 1)});
    }
  }
}

}  // namespace

int PartsFor(std::span<const Vec3> corners) {
  float nearest = std::numeric_limits<float>::max(), farthest = 0;
  for (const Vec3 corner : corners) {
    nearest = std::min(nearest, corner.z);
    farthest = std::max(farthest, corner.z);
  }
  // At an even depth, or wholly behind the viewer, one part is enough.
  if (!(farthest > std::max(nearest, 0.f) * 1.0001f)) return 1;
  // What reaches the viewer's plane cannot be divided by its depth below.
  if (!(nearest > 0)) return most_parts;
  float length = 0;
  for (std::size_t i = 1; i < corners.size(); ++i) {
    const Vec2 side = corners[i].Flat() / corners[i].z - corners[i - 1].Flat() / corners[i - 1].z;
    length = std::max(length, side.Length());
  }
  // A longest side of 200 with depths in the ratio 1.5 gives the root of 200 * 0.5 / 2, about
  // 7.07, so 8 parts.
  return std::clamp(static_cast<int>(std::ceil(std::sqrt(length * (farthest / nearest - 1) / 2))), 1, most_parts);
}

void Divide(std::vector<Cut>& lines, std::span<const Cut> cuts, int parts, float pixel) {
  const float length = cuts.back().at - cuts.front().at;
  lines.assign(1, cuts.front());
  for (const Cut& cut : cuts.subspan(1)) {
    // Spreads the parts by length, with at least one for each stretch: 8 parts over cuts at 0, 10,
    // 90 and 100 become 1, 7 and 1.
    const float share = (cut.at - lines.back().at) / length;
    Continue(lines, cut, std::max(static_cast<int>(std::ceil(static_cast<float>(parts) * share)), 1));
  }
  Soften(lines, pixel / 2);
}

std::array<float, 4> Slices(float begin, float length, float first_border, float last_border) {
  // Borders too long for the length shrink alike until they meet: 12 and 8 in a length of 10 give
  // 0, 6, 6, 10.
  const float squeeze = first_border + last_border > length ? length / (first_border + last_border) : 1;
  return {begin, begin + first_border * squeeze, begin + length - last_border * squeeze, begin + length};
}

std::array<Cut, 4> Trimmed(const std::array<float, 4>& at, const std::array<float, 4>& texels, float begin, float end) {
  std::array<Cut, 4> trimmed;
  for (std::size_t i = 0; i < at.size(); ++i) {
    Cut& line = trimmed[i] = {std::clamp(at[i], begin, end), texels[i]};
    for (std::size_t slice = 0; slice < 3; ++slice) {
      // Lines that did not move keep their texel; others take it from the slice they land in. With
      // lines at 0, 10, 90, 100 and texels 0, 10, 20, 30, a beginning at 50 gives the first two
      // lines texel 15.
      if (line.at == at[i] || line.at < at[slice] || line.at >= at[slice + 1]) continue;
      const float share = (line.at - at[slice]) / (at[slice + 1] - at[slice]);
      line.texel = Lerp(texels[slice], texels[slice + 1], share);
    }
  }
  return trimmed;
}

Borders BordersAt(const Texture& texture, Vec2 size) {
  const Vec2 factor = size / texture.Size();
  const auto& [left, top, right, bottom] = texture.GetBorders();
  return {Snap(left * factor.x), Snap(top * factor.y), Snap(right * factor.x), Snap(bottom * factor.y)};
}

// The size must be in whole pixels, so that there is one source for each column and row and the
// values are filled exactly.
Pixels Stretched(const Pixels& pixels, const Borders& borders, Vec2 size) {
  const auto sources = [](int old_length, float length, float first, float last) {
    return SlicedSources(Slices(0, static_cast<float>(old_length), first, last), Slices(0, length, first, last));
  };
  const std::vector<int> columns = sources(pixels.width, size.x, borders.left, borders.right);
  const std::vector<int> rows = sources(pixels.height, size.y, borders.top, borders.bottom);
  Pixels stretched = Pixels::ToBeWritten(static_cast<int>(size.x), static_cast<int>(size.y));
  auto next = stretched.values.begin();
  for (const int row : rows) {
    for (const int column : columns) *next++ = pixels.At(column, row);
  }
  return stretched;
}

int PartsFor(std::span<const Corner> corners, const Matrix& projection) {
  int parts = 1;
  for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
    const auto deep = [&](std::size_t corner) { return projection.Point(corners[i + corner].position); };
    // The first corner comes again at the end, so that the third side is measured too.
    parts = std::max(parts, PartsFor(std::array{deep(0), deep(1), deep(2), deep(0)}));
  }
  // Each triangle becomes the square of this many, hence the root: 1024 triangles may have 4 parts
  // a side, which makes 16384 pieces.
  return std::clamp(static_cast<int>(std::sqrt(most_pieces * 3 / static_cast<float>(corners.size()))), 1, parts);
}

void CutUp(const Triangle& triangle, int parts, bool into_tiles, const std::function<void(const Triangle& part)>& use) {
  if (!into_tiles) return CutIntoParts(triangle, parts, use);
  CutIntoParts(triangle, parts, [&](const Triangle& part) {
    CutIntoTiles(part, &Vec2::x, [&](const Triangle& column) { CutIntoTiles(column, &Vec2::y, use); });
  });
}

}  // namespace OrvikGames::Tamsic
