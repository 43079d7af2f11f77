#pragma once

#include <string>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Animation;
class DownloadedSprite;

// One of the cards that fly in while the battle presents both players. It shows its back.
class VersusSequenceCard final : public Component {
 public:
  static void Describe(Fields<VersusSequenceCard>& fields);

  void SetCardBackAsset(const std::string& asset_id);
  void PlayIntroAnimation();

 private:
  Ref<DownloadedSprite> card_back_;
  Ref<Animation> animation_;
};

}  // namespace OrvikGames::Tamsic
