#pragma once

#include <utility>

#include "engine/draw/mesh.h"
#include "engine/ui/graphic.h"

namespace OrvikGames::Tamsic {

// A mesh in the space of its object. The triangles that face the viewer are drawn, from the back to the front.
class MeshRenderer final : public Graphic {
 public:
  const Shared<const Mesh>& GetMesh() const { return mesh_; }
  void SetMesh(Shared<const Mesh> mesh) { Change(mesh_, std::move(mesh)); }

  // The material that it is drawn with, which others may have too.
  const Shared<const Material>& SharedMaterial() const { return material_; }
  void SetSharedMaterial(Shared<const Material> material) { Change(material_, std::move(material)); }
  // A copy of that, which it uses from now on and which changes no other renderer. Ask again for each change.
  Material& OwnMaterial();

  void Draw(Painter& painter, Colour colour) override;

 private:
  Shared<const Mesh> mesh_;
  Shared<const Material> material_;
};

}  // namespace OrvikGames::Tamsic
