#include "engine/draw/mesh.h"

#include <algorithm>
#include <stdexcept>

namespace OrvikGames::Tamsic {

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
}

}  // namespace OrvikGames::Tamsic
