#pragma once

#include <array>
#include <cmath>
#include <functional>
#include <span>
#include <vector>

#include "engine/draw/painter.h"
#include "engine/draw/texture.h"
#include "engine/geometry/matrix.h"
#include "engine/geometry/vectors.h"
#include "engine/pictures/pixels.h"

// How the painter's pictures and triangles are cut into parts that a renderer draws as they should look.

namespace OrvikGames::Tamsic {

// Halves go up on both sides of 0, and a little early: what lies on one must not flicker with the last bit.
inline float Snap(float value) {
  return std::floor(value + 0.501f);
}
inline Vec2 Snap(Vec2 point) {
  return {Snap(point.x), Snap(point.y)};
}

// A line across a picture, along one axis.
struct Cut {
  float at, texel, alpha = 1;
};

// Renderers stretch a texture evenly over each triangle. What is tilted is shorter where it is farther away, so it goes
// out in parts for which that is no longer seen: in so many along each side. The corners are as a projection's matrix
// gives them.
int PartsFor(std::span<const Vec3> corners);
// Fills `lines` with the cuts and those that divide the whole into so many parts, and has it fade out within a pixel.
void Divide(std::vector<Cut>& lines, std::span<const Cut> cuts, int parts, float pixel);

// The four lines that cut a length into two borders and what lies between them.
std::array<float, 4> Slices(float begin, float length, float first_border, float last_border);
// Moves the lines together, so that only this part of the length is left, and its texels with it.
std::array<Cut, 4> Trimmed(const std::array<float, 4>& at, const std::array<float, 4>& texels, float begin, float end);
// The borders of a texture that was rendered in this size, in whole pixels: at rest the corners are then copied as they
// are.
Borders BordersAt(const Texture& texture, Vec2 size);
// Only what lies between the borders changes its size.
Pixels Stretched(const Pixels& pixels, const Borders& borders, Vec2 size);

using Triangle = std::array<Corner, 3>;

// For all triangles of a mesh, three corners each, or neighbours would not meet.
int PartsFor(std::span<const Corner> corners, const Matrix& projection);
// Uses so many parts for each side. A texture that repeats has neighbours in the atlas; with `into_tiles` each part
// shows the one picture that there is.
void CutUp(const Triangle& triangle, int parts, bool into_tiles, const std::function<void(const Triangle& part)>& use);

}  // namespace OrvikGames::Tamsic
