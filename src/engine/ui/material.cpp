/*
 * Turns the named values of a material into the layers an image is drawn in, from back to front:
 * the picture, tinted and perhaps greyed, an effect texture, and a silhouette in the material's
 * colour. Recoloured pictures are kept in a Variant, which holds one at a time. Apply returns a
 * view of layers_, so its result lasts until the next call.
 */
#include "engine/ui/material.h"

#include <cmath>

#include "engine/text/whole_numbers.h"

namespace OrvikGames::Tamsic {
namespace {

// A picture that turns grey slowly is rendered anew for each of them.
constexpr float grey_steps = 16;

Pixel Greyed(Pixel pixel, float amount) {
  // The weights add up to 1, so white stays white. Full red comes to 76 in every channel at amount
  // 1.
  const float grey = 0.299f * pixel.red + 0.587f * pixel.green + 0.114f * pixel.blue;
  const auto blend = [&](int channel) {
    return static_cast<int>(Lerp(static_cast<float>(channel), grey, amount) + 0.5f);
  };
  return Pixel::Of(blend(pixel.red), blend(pixel.green), blend(pixel.blue), pixel.alpha);
}

Pixel Whitened(Pixel pixel, float) {
  return Pixel::Of(255, 255, 255, pixel.alpha);
}

}  // namespace

void Material::Describe(Fields<Material>& fields) {
  fields("mainTexture", &Material::main_texture)("mainTextureOffset", &Material::main_texture_offset);
  fields("colour", &Material::colour)("covers", &Material::covers)("effectTexture", &Material::effect_texture);
  fields("values", &Material::values);
}

float Material::Number(std::string_view name, float otherwise) const {
  const Numbers* const value = values.Find(name);
  // A value with another count of numbers is treated as if it were not there.
  return value && value->count == 1 ? value->values[0] : otherwise;
}

Colour Material::ColourOf(std::string_view name, Colour otherwise) const {
  const Numbers* const value = values.Find(name);
  return value && value->count == 4 ? value->As<Colour>() : otherwise;
}

const Shared<const Texture>& Finish::Variant::Of(const Texture& picture, float wanted,
                                                 Pixel (*recolour)(Pixel, float)) {
  // Amounts are compared exactly, which works because Apply rounds them to steps first; a
  // free-running amount would recolour the texture on almost every call.
  if (original != picture.Id() || amount != wanted) {
    original = picture.Id();
    amount = wanted;
    texture = picture.Recoloured([=](Pixel pixel) { return recolour(pixel, wanted); });
  }
  return texture;
}

std::span<Finish::Layer> Finish::Apply(const Material& material, const Shared<const Texture>& picture, Colour colour) {
  // Done before any layer is added, so it thins all of them: 0.25 leaves three quarters of the
  // alpha.
  colour.alpha *= 1 - Clamp(material.Number("_Multiplier"), 0, 1);
  std::size_t count = 0;
  const auto add = [&](const Shared<const Texture>& texture, Colour own) {
    // Only texture and colour are written. The layer's appearance carries over from one call to
    // the next.
    layers_[count].texture = texture;
    layers_[count++].colour = colour * own;
  };
  // 0.4 becomes 6 of 16 steps, 0.375. Anything under half a step becomes 0 and uses the picture
  // itself.
  const float grey = std::round(Clamp(material.Number("_Desaturate"), 0, 1) * grey_steps) / grey_steps;
  // A material that covers leaves its colour out of this layer, because it is laid over the
  // picture as a silhouette below.
  add(picture && grey > 0 ? grey_.Of(*picture, grey, &Greyed) : picture,
      material.ColourOf("_TintColor") * (material.covers ? Colour() : material.colour));
  if (material.effect_texture) add(material.effect_texture, material.ColourOf("_EffectColour", {0, 0, 0, 0}));
  if (material.covers && material.colour.alpha > 0) {
    add(picture ? silhouette_.Of(*picture, 1, &Whitened) : nullptr, material.colour);
  }
  return std::span(layers_).first(count);
}

}  // namespace OrvikGames::Tamsic
