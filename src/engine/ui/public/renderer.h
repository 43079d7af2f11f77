#pragma once

#include <functional>
#include <memory>
#include <span>

#include "engine/ui/graphic.h"
#include "engine/ui/material.h"

namespace OrvikGames::Tamsic {

// A graphic that can have a material.
class Renderer : public Graphic {
 public:
  static void Describe(Fields<Renderer>& fields);

  // The material that it is drawn with, which others may have too.
  const Shared<const Material>& SharedMaterial() const { return material_; }
  void SetSharedMaterial(Shared<const Material> material);
  // A copy of that, which it uses from now on and which changes no other renderer. Ask again for each change.
  Material& OwnMaterial();

 protected:
  // What it is drawn with now; null without a material.
  const Material* BuiltMaterial();
  // For a derived class whose picture has changed.
  void ForgetBuiltMaterial() { is_built_ = false; }
  // Its layers of a picture. There must be a material.
  std::span<Finish::Layer> Layers(const Shared<const Texture>& picture, Colour colour);
  // Three corners each, with all that the material says, or plain without one. See Painter for the size. The corners
  // are changed on the way.
  void DrawTriangles(Painter& painter, std::span<Corner> corners, Colour colour,
                     const std::function<Vec2(const Texture& texture)>& size_of = {});

 private:
  void OnEnable() override { ForgetBuiltMaterial(); }
  // A derived class can draw with another material than the one it was given. Asked before it is next drawn, after it
  // was enabled or has got another material or picture.
  virtual Shared<const Material> BuildMaterial(const Shared<const Material>& material) { return material; }

  Shared<const Material> material_, built_;
  Shared<Material> own_;
  std::unique_ptr<Finish> finish_;  // most images never need it
  bool is_built_ = false;
};

}  // namespace OrvikGames::Tamsic
