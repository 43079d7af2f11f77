/*
 * Shows a tier's number and icon for the views that inherit these parts, with the icons taken from
 * a shared config.
 */
#include "mission_tier_parts.h"

#include "engine/scene/links.h"
#include "engine/text/format.h"
#include "engine/text/whole_numbers.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/element_at.h"

namespace OrvikGames::Tamsic {

void MissionTierConfig::Describe(Fields<MissionTierConfig>& fields) {
  fields("tierIcons", &MissionTierConfig::tier_icons);
}

Shared<const Sprite> MissionTierConfig::GetTierIcon(int tier_index, int num_tiers) const {
  const int count = static_cast<int>(tier_icons.size());
  // Aligned at the end: with 5 icons and 3 tiers, tier 0 takes icon 2 and tier 2 takes icon 4.
  // With 7 tiers, tiers 0 to 2 share icon 0.
  const Shared<const Sprite>* const icon = At(tier_icons, Clamp(tier_index + count - num_tiers, 0, count - 1));
  return icon ? *icon : nullptr;
}

void MissionTierParts::Describe(Fields<MissionTierParts>& fields) {
  using Parts = MissionTierParts;
  fields("tierText", &Parts::tier_text)("tierIcon", &Parts::tier_icon)("tierConfig", &Parts::tier_config);
}

void MissionTierParts::ShowTier(int tier, int num_tiers) const {
  // Tiers count from 0 but are shown from 1; -1, no tier yet, reads 0.
  tier_text->SetUnlocalisedText(ToText(tier + 1));
  if (tier_config) tier_icon->SetSprite(tier_config->GetTierIcon(tier, num_tiers));
}

}  // namespace OrvikGames::Tamsic
