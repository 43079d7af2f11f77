#pragma once

#include <string_view>
#include <vector>

#include "engine/content/asset.h"
#include "engine/draw/texture.h"
#include "engine/geometry/colour.h"
#include "engine/geometry/vectors.h"

namespace OrvikGames::Tamsic {

// A shape made of triangles.
class Mesh final : public Asset {
 public:
  // Triangles are three indices each, clockwise as seen from their front. Texture points run from (0, 0) at the lower
  // left to (1, 1); like the normals, they are one for each position, or none. Throws std::invalid_argument.
  Mesh(std::vector<Vec3> positions, std::vector<Vec2> uvs, std::vector<Vec3> normals, std::vector<int> triangles);

  const std::vector<Vec3> positions;
  const std::vector<Vec2> uvs;
  const std::vector<Vec3> normals;
  const std::vector<int> triangles;
};

// What the surface of a mesh looks like.
struct Material final : Asset {
  Shared<const Texture> main_texture;
  Colour colour;
};

}  // namespace OrvikGames::Tamsic
