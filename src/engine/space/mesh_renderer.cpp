#include "engine/space/mesh_renderer.h"

#include <algorithm>

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void MeshRenderer::Describe(Fields<MeshRenderer>& fields) {
  fields.Inherit<Renderer>()("mesh", &MeshRenderer::mesh_);
}

Cuboid MeshRenderer::Bounds() const {
  return (mesh_ ? mesh_->Bounds() : Cuboid()).Through(Object().ToWorld());
}

std::vector<Corner> MeshRenderer::FacingCorners(const Projection& projection) const {
  struct Facing {
    float depth;
    const int* indices;
  };
  std::vector<Facing> facing;
  for (std::size_t i = 0; i < mesh_->triangles.size(); i += 3) {
    const int* const indices = &mesh_->triangles[i];
    const auto seen = [&](int corner) { return projection.matrix.Point(mesh_->positions[indices[corner]]); };
    const Vec3 a = seen(0), b = seen(1), c = seen(2);
    if (Dot(Cross(a, b), c) < 0) facing.push_back({a.z + b.z + c.z, indices});
  }
  std::ranges::stable_sort(facing, std::greater(), &Facing::depth);

  std::vector<Corner> corners;
  corners.reserve(facing.size() * 3);
  for (const Facing& triangle : facing) {
    for (const int index : std::span(triangle.indices, 3)) {
      corners.push_back({mesh_->positions[index], mesh_->uvs.empty() ? Vec2() : mesh_->uvs[index]});
    }
  }
  return corners;
}

void MeshRenderer::Draw(Painter& painter, Colour colour) {
  if (!mesh_) return;
  std::vector<Corner> corners = FacingCorners(painter.GetProjection());
  const auto draw = [&](const Texture* texture, Colour tint, Appearance& appearance) {
    for (Corner& corner : corners) corner.colour = tint;
    painter.Triangles(texture, corners, appearance, texture ? mesh_->SizeOf(texture->Size()) : Vec2());
  };
  const Material* const material = BuiltMaterial();
  if (!material) return draw(nullptr, colour, appearance_);
  for (Corner& corner : corners) corner.uv = corner.uv + material->main_texture_offset;
  for (Finish::Layer& layer : Layers(material->main_texture, colour)) {
    draw(layer.texture.get(), layer.colour, layer.appearance);
  }
}

}  // namespace OrvikGames::Tamsic
