#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

class Image;
class LocalisedText;
class Sprite;

// The signs of the tiers: <MissionTierConfig tierIcons="art/…, art/…"/>.
struct MissionTierConfig final : DataAsset<MissionTierConfig> {
  std::vector<Shared<const Sprite>> tier_icons;

  static void Describe(Fields<MissionTierConfig>& fields);

  // The last tier always has the last icon. None if there are no icons.
  Shared<const Sprite> GetTierIcon(int tier_index, int num_tiers) const;
};

// What a view shows of a tier. It inherits this.
struct MissionTierParts {
  Ref<LocalisedText> tier_text;
  Ref<Image> tier_icon;
  Shared<const MissionTierConfig> tier_config;

  static void Describe(Fields<MissionTierParts>& fields);

  void ShowTier(int tier, int num_tiers) const;
};

}  // namespace OrvikGames::Tamsic
