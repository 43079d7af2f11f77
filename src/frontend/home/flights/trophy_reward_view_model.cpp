/*
 * Shows one faction's trophy as won or lost. The faction string picks the sprite for both images,
 * while the loss flag decides whether the removed elements appear and which animation plays.
 */
#include "trophy_reward_view_model.h"

#include "engine/animation/animation.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "ui/controls/mapped_sprite_image.h"

namespace OrvikGames::Tamsic {

void TrophyRewardViewModel::Describe(Fields<TrophyRewardViewModel>& fields) {
  using Self = TrophyRewardViewModel;
  fields("trophyImage", &Self::trophy_image_)("trophyLossImage", &Self::trophy_loss_image_);
  fields("trophyRemovedElements", &Self::trophy_removed_elements_);
  fields("animationPlayer", &Self::animation_player_);
}

void TrophyRewardViewModel::SetReward(const std::string& faction, bool is_loss) {
  trophy_image_->SetSprite(faction);
  // Both images are set whatever the outcome, so neither keeps an earlier faction.
  trophy_loss_image_->SetSprite(faction);
  trophy_removed_elements_->SetActive(is_loss);
  animation_player_->Play(is_loss ? "drop" : "arc");
}

}  // namespace OrvikGames::Tamsic
