#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "engine/draw/painter.h"
#include "engine/draw/texture.h"
#include "engine/geometry/numbers.h"
#include "engine/records/ordered_map.h"
#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

// What the surface of a mesh, a ribbon or an image looks like, as a file:
//
//   <Material mainTexture="art/backdrop" colour="#80C0FF">
//     <values key="_Desaturate">1</values>
//   </Material>
//
// A value can have any name, and is kept for whoever asks for it. These show on the screen:
//
//   _Desaturate     from 0 to 1: how far the picture is grey
//   _TintColor      tints it, as its colour does
//   _EffectColour   the colour in which the effect texture lies over it; without one that is not seen
//   _Multiplier     from 0 to 1: how far it has faded away
//   _MaskOffset     from 0 to 1: how much of an image is hidden, from above
//   _UVDriver       on a ribbon: at 0.5 all of it is seen; before that it grows from its start, then it goes from there
struct Material final : DataAsset<Material> {
  Shared<const Texture> main_texture;
  // In shares of the texture, which repeats.
  Vec2 main_texture_offset;
  Colour colour;
  // Instead of tinting the picture, the colour lies over it, as strong as its alpha.
  bool covers = false;
  // Such as a glowing edge.
  Shared<const Texture> effect_texture;
  OrderedMap<std::string, Numbers> values;

  static void Describe(Fields<Material>& fields);

  void Set(std::string_view name, float value) { values[name] = {{value}, 1}; }
  void Set(std::string_view name, Colour value) { values[name] = Numbers::Of(value); }
  // What it does not have, or has as something else, is 0 or white unless told otherwise.
  float Number(std::string_view name, float otherwise = 0) const;
  Colour ColourOf(std::string_view name, Colour otherwise = {}) const;
};

// What a material makes of a picture: layers, which are drawn one over the other.
class Finish final {
 public:
  struct Layer {
    Shared<const Texture> texture;  // a plain colour without one
    Colour colour;
    Appearance appearance;
  };

  // `picture` can be another one than the material's own. Valid until the next call.
  std::span<Layer> Apply(const Material& material, const Shared<const Texture>& picture, Colour colour);

 private:
  // A picture in other colours, for as long as it is that of the same one.
  struct Variant {
    std::uint64_t original = 0;  // the id of its texture
    float amount = 0;
    Shared<const Texture> texture;

    const Shared<const Texture>& Of(const Texture& picture, float amount, Pixel (*recolour)(Pixel, float));
  };

  std::array<Layer, 3> layers_;
  Variant grey_, silhouette_;
};

}  // namespace OrvikGames::Tamsic
