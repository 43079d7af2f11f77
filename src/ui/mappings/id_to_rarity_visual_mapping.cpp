/*
 * Names the colours of a RarityVisualConfig for data files, and lets the table that maps each
 * Rarity to such a set take its description from BaseMapping.
 */
#include "ui/mappings/id_to_rarity_visual_mapping.h"

namespace OrvikGames::Tamsic {

void RarityVisualConfig::Describe(Fields<RarityVisualConfig>& fields) {
  fields("glowColour", &RarityVisualConfig::glow_colour);
  fields("glowHighlightColour", &RarityVisualConfig::glow_highlight_colour);
  fields("nebulaColour", &RarityVisualConfig::nebula_colour)("nebulaColour2", &RarityVisualConfig::nebula_colour2);
  fields("environmentLightColour1", &RarityVisualConfig::environment_light_colour1);
  fields("environmentLightColour2", &RarityVisualConfig::environment_light_colour2);
  fields("particleColour", &RarityVisualConfig::particle_colour);
  fields("particleColour2", &RarityVisualConfig::particle_colour2);
}

void IdToRarityVisualMapping::Describe(Fields<IdToRarityVisualMapping>& fields) {
  // Brings in `fallbackId`, `fallbackData` and `data`; the fallback and each row's data then use
  // the colour names above.
  fields.Inherit<BaseMapping<Rarity, RarityVisualConfig>>();
}

}  // namespace OrvikGames::Tamsic
