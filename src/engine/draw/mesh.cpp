/*
 * Checks the lists of a mesh, then measures its bounds and areas and finds which triangles touch
 * along each side. The constructor does all this once, and the checks must come first, since the
 * later steps use the indices without testing them.
 */
#include "engine/draw/mesh.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>

#include "engine/draw/obj_importer.h"

namespace OrvikGames::Tamsic {

Shared<Mesh> Mesh::Load(const AssetFile& file) {
  MeshData data = ObjImporter::ParseFile(file.Read(), /*flip_x=*/true);
  return std::make_shared<Mesh>(std::move(data.vertices), std::move(data.uv), std::move(data.normals),
                                std::move(data.triangles));
}

Mesh::Mesh(std::vector<Vec3> points, std::vector<Vec2> texture_points, std::vector<Vec3> directions,
           std::vector<int> indices)
    : positions(std::move(points)),
      uvs(std::move(texture_points)),
      normals(std::move(directions)),
      triangles(std::move(indices)) {
  const auto matches = [&](const auto& list) { return list.empty() || list.size() == positions.size(); };
  if (!matches(uvs) || !matches(normals)) {
    throw std::invalid_argument("A mesh has one texture point and one normal for each position, or none.");
  }
  const auto exists = [&](int index) { return index >= 0 && index < std::ssize(positions); };
  if (triangles.size() % 3 != 0 || !std::ranges::all_of(triangles, exists)) {
    throw std::invalid_argument("Each triangle of a mesh names three of its positions.");
  }
  Measure();
  FindNeighbours();
}

void Mesh::Measure() {
  if (positions.empty()) return;
  Vec3 min = positions.front(), max = min;
  for (const Vec3 position : positions) {
    min = {std::min(min.x, position.x), std::min(min.y, position.y), std::min(min.z, position.z)};
    max = {std::max(max.x, position.x), std::max(max.y, position.y), std::max(max.z, position.z)};
  }
  bounds_ = Cuboid::Between(min, max);
  const auto area = [&](const auto& corners, std::size_t triangle, auto spatial) {
    const auto side = [&](std::size_t i) {
      return spatial(corners[triangles[triangle + i]] - corners[triangles[triangle]]);
    };
    // This is twice the triangle's area. SizeOf divides one sum by the other, so the factor
    // cancels out.
    return Cross(side(1), side(2)).Length();
  };
  for (std::size_t i = 0; i < triangles.size(); i += 3) {
    area_ += area(positions, i, [](Vec3 side) { return side; });
    if (!uvs.empty()) texture_area_ += area(uvs, i, [](Vec2 side) { return Vec3(side); });
  }
}

// By place, since corners that share one often have different texture points, and so are several.
void Mesh::FindNeighbours() {
  struct Side {
    std::array<float, 6> ends;
    int index;
  };
  std::vector<Side> sides;
  const auto ends_of = [](Vec3 a, Vec3 b) { return std::array{a.x, a.y, a.z, b.x, b.y, b.z}; };
  for (int i = 0; i < std::ssize(triangles); ++i) {
    // The third side leads back to the first corner: side 5 goes from corner 5 to corner 3.
    const Vec3 from = positions[triangles[i]], to = positions[triangles[i % 3 == 2 ? i - 2 : i + 1]];
    // Neighbours usually run along a shared side in opposite directions, so the smaller of both
    // orders serves as the key for either.
    sides.push_back({std::min(ends_of(from, to), ends_of(to, from)), i});
  }
  std::ranges::sort(sides, {}, &Side::ends);
  neighbours_.assign(triangles.size(), -1);
  // Equal sides are now next to each other. A side without a partner keeps -1; where three or more
  // meet, later pairs overwrite earlier ones.
  for (std::size_t i = 1; i < sides.size(); ++i) {
    if (sides[i].ends != sides[i - 1].ends) continue;
    neighbours_[sides[i].index] = sides[i - 1].index / 3;
    neighbours_[sides[i - 1].index] = sides[i].index / 3;
  }
}

Vec2 Mesh::SizeOf(Vec2 texture) const {
  if (!(texture_area_ > 0)) return {};  // all of it shows one point
  // Finds the size at which the texture covers the surface without a change of scale on average:
  // with areas 100 and 1, a texture of 100 by 100 gives 10 by 10.
  return texture * std::sqrt(area_ / (texture_area_ * texture.x * texture.y));
}

}  // namespace OrvikGames::Tamsic
