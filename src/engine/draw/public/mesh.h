#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

#include "engine/content/asset.h"
#include "engine/geometry/ray.h"

namespace OrvikGames::Tamsic {

// A shape made of triangles. Files in the OBJ format are mirrored along x, as our z axis points away from the viewer.
class Mesh final : public Asset {
 public:
  static constexpr std::string_view endings[] = {".obj"};
  static Shared<Mesh> Load(const AssetFile& file);

  // Triangles are three indices each, clockwise as seen from their front. Texture points run from (0, 0) at the lower
  // left to (1, 1); like the normals, they are one for each position, or none. Throws std::invalid_argument.
  Mesh(std::vector<Vec3> positions, std::vector<Vec2> uvs, std::vector<Vec3> normals, std::vector<int> triangles);

  // Around all positions.
  const Cuboid& Bounds() const { return bounds_; }
  // Beyond the side of a triangle that begins at this one of its corners; -1 where the mesh ends.
  int Neighbour(std::size_t triangle, std::size_t side) const { return neighbours_[triangle * 3 + side]; }
  // How large a texture of this size would be on the mesh, if its texels were square there.
  Vec2 SizeOf(Vec2 texture) const;

  const std::vector<Vec3> positions;
  const std::vector<Vec2> uvs;
  const std::vector<Vec3> normals;
  const std::vector<int> triangles;

 private:
  void Measure();
  void FindNeighbours();

  std::vector<int> neighbours_;
  Cuboid bounds_;
  // Of all triangles, on the mesh and on the texture, where that is 1.
  float area_ = 0, texture_area_ = 0;
};

}  // namespace OrvikGames::Tamsic
