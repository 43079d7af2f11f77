#pragma once

#include <string_view>
#include <vector>

#include "engine/geometry/vectors.h"

namespace OrvikGames::Tamsic {

// One entry of each list for each corner of each face; nothing is shared.
struct MeshData {
  std::vector<Vec3> vertices;
  std::vector<Vec2> uv;
  std::vector<Vec3> normals;
  std::vector<int> triangles;
};

// Meshes in the Wavefront OBJ format: positions, texture points, normals and faces. All else is read past. `flip_x`
// mirrors the positions, and nothing else.
namespace ObjImporter {

// On any thread. Throws std::invalid_argument.
MeshData ParseFile(std::string_view entire_text, bool flip_x);

}  // namespace ObjImporter

}  // namespace OrvikGames::Tamsic
