/*
 * Ties each rarity to the colours and gradients of the light around its card, as a data asset that
 * is also a BaseMapping. Both structs have a Describe for their fields, and the alias names one
 * pair of that mapping.
 */
#pragma once

#include "engine/geometry/curve.h"
#include "engine/scene/data_asset.h"
#include "foundation/types/enums.h"
#include "ui/mappings/base_mapping.h"

namespace OrvikGames::Tamsic {

// The light around a card of one rarity.
struct RarityVisualConfig {
  Colour glow_colour, glow_highlight_colour;
  Gradient nebula_colour, nebula_colour2;
  Gradient environment_light_colour1, environment_light_colour2;
  Colour particle_colour, particle_colour2;

  static void Describe(Fields<RarityVisualConfig>& fields);
};

using RarityVisualIdDataPair = BaseIdDataPair<Rarity, RarityVisualConfig>;

struct IdToRarityVisualMapping final : DataAsset<IdToRarityVisualMapping>, BaseMapping<Rarity, RarityVisualConfig> {
  static void Describe(Fields<IdToRarityVisualMapping>& fields);
};

}  // namespace OrvikGames::Tamsic
