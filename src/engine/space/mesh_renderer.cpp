#include "engine/space/mesh_renderer.h"

#include <algorithm>
#include <vector>

namespace OrvikGames::Tamsic {

Material& MeshRenderer::OwnMaterial() {
  const auto own = material_ ? std::make_shared<Material>(*material_) : std::make_shared<Material>();
  SetSharedMaterial(own);
  return *own;
}

void MeshRenderer::Draw(Painter& painter, Colour colour) {
  if (!mesh_) return;
  struct Facing {
    float depth;
    const int* indices;
  };
  std::vector<Facing> facing;
  for (std::size_t i = 0; i < mesh_->triangles.size(); i += 3) {
    const int* const indices = &mesh_->triangles[i];
    const auto seen = [&](int corner) {
      return painter.GetProjection().matrix.Point(mesh_->positions[indices[corner]]);
    };
    const Vec3 a = seen(0), b = seen(1), c = seen(2);
    if (Dot(Cross(a, b), c) < 0) facing.push_back({a.z + b.z + c.z, indices});
  }
  std::ranges::stable_sort(facing, std::greater(), &Facing::depth);

  const Colour tint = material_ ? colour * material_->colour : colour;
  std::vector<Corner> corners;
  for (const Facing& triangle : facing) {
    for (const int index : std::span(triangle.indices, 3)) {
      corners.push_back({mesh_->positions[index], mesh_->uvs.empty() ? Vec2() : mesh_->uvs[index], tint});
    }
  }
  painter.Triangles(material_ ? material_->main_texture.get() : nullptr, corners, appearance_);
}

}  // namespace OrvikGames::Tamsic
