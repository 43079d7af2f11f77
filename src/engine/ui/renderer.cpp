/*
 * Settles which material a graphic is drawn with and turns it into layers. The given material goes
 * through BuildMaterial once, and the result, even a null one, is kept until ForgetBuiltMaterial
 * is called; drawing then sends the same triangles once for each layer.
 */
#include "engine/ui/renderer.h"

#include <utility>

#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void Renderer::Describe(Fields<Renderer>& fields) {
  fields.Inherit<Graphic>()("material", &Renderer::material_);
}

void Renderer::SetSharedMaterial(Shared<const Material> material) {
  if (Change(material_, std::move(material))) ForgetBuiltMaterial();
}

Material& Renderer::OwnMaterial() {
  // Not if a copy of this component shows it too.
  const bool is_sole = own_ && own_ == material_ && own_.use_count() <= (built_ == own_ ? 3 : 2);
  // The copy counts as its own while just own_ and material_ hold it, and built_ if that is the
  // same: 2 or 3 holders. One more means that it is shared, so a fresh copy is made.
  if (!is_sole) material_ = own_ = material_ ? std::make_shared<Material>(*material_) : std::make_shared<Material>();
  ForgetBuiltMaterial();
  MarkChanged();
  return *own_;
}

const Material* Renderer::BuiltMaterial() {
  if (!std::exchange(is_built_, true)) built_ = BuildMaterial(material_);
  return built_.get();
}

std::span<Finish::Layer> Renderer::Layers(const Shared<const Texture>& picture, Colour colour) {
  if (!finish_) finish_ = std::make_unique<Finish>();
  return finish_->Apply(*BuiltMaterial(), picture, colour);
}

void Renderer::DrawTriangles(Painter& painter, std::span<Corner> corners, Colour colour,
                             const std::function<Vec2(const Texture& texture)>& size_of) {
  const auto draw = [&](const Texture* texture, Colour tint, Appearance& appearance) {
    painter.Triangles(texture, corners, appearance,
                      texture && size_of ? std::optional(size_of(*texture)) : std::nullopt, tint);
  };
  const Material* const material = BuiltMaterial();
  if (!material) return draw(nullptr, colour, appearance_);
  // Shifted once, before the loop, because all layers are drawn from the same corners.
  for (Corner& corner : corners) corner.uv = corner.uv + material->main_texture_offset;
  for (Finish::Layer& layer : Layers(material->main_texture, colour)) {
    draw(layer.texture.get(), layer.colour, layer.appearance);
  }
}

}  // namespace OrvikGames::Tamsic
