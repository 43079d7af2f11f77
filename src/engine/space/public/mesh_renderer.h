#pragma once

#include <cstddef>
#include <utility>
#include <vector>

#include "engine/draw/mesh.h"
#include "engine/ui/renderer.h"

namespace OrvikGames::Tamsic {

// A mesh in the space of its object. The triangles that face the viewer are drawn, from the back to the front.
class MeshRenderer final : public Renderer {
 public:
  static void Describe(Fields<MeshRenderer>& fields);

  void SetMesh(Shared<const Mesh> mesh) { Change(mesh_, std::move(mesh)); }

  // In the world; a box without size in its place if it has no mesh.
  Cuboid Bounds() const;

  void Draw(Painter& painter, Colour colour) override;

 private:
  // Those of its triangles that are seen, corner by corner, in their order.
  void FindCorners(const Projection& projection);
  Corner CornerAt(std::size_t triangle, std::size_t side) const;
  void AddRim(std::size_t triangle, std::size_t side, const Projection& projection);

  Shared<const Mesh> mesh_;
  // Kept for their memory. How near each triangle is that faces the viewer, and which one it is.
  std::vector<std::pair<float, std::size_t>> facing_;
  std::vector<bool> is_facing_;
  std::vector<Corner> corners_;
};

}  // namespace OrvikGames::Tamsic
