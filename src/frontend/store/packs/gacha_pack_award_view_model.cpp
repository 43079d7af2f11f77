/*
 * Shows the picture of a pack and plays one of two clips on it, to transform the pack or to
 * destroy it. Either clip reports its end through the AnimationEnded operation, so playing one is
 * half of an exchange whose other half arrives by event.
 */
#include "frontend/store/packs/gacha_pack_award_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/animation/animation.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void GachaPackAwardViewModel::Describe(Fields<GachaPackAwardViewModel>& fields) {
  using Self = GachaPackAwardViewModel;
  fields("itemImage", &Self::item_image_)("animationPlayer", &Self::animation_player_);
}

void GachaPackAwardViewModel::Declare(ComponentRules& rules) {
  rules.Operation("AnimationEnded", &GachaPackAwardViewModel::AnimationEnded);
}

// A clip without this event would play and never report its end; the names must match those played
// below.
void GachaPackAwardViewModel::Verify(IMistakes& mistakes) const {
  for (const char* const clip : {"transform", "destroy"}) {
    animation_player_->ExpectEvent(mistakes, clip, "AnimationEnded");
  }
}

void GachaPackAwardViewModel::SetImage(const std::string& pack_id) {
  item_image_->SetAsset(pack_id, AssetType::ShopPackImage);
}

void GachaPackAwardViewModel::TransformPack() {
  animation_player_->Play("transform");
}

void GachaPackAwardViewModel::DestroyPack() {
  animation_player_->Play("destroy");
}

}  // namespace OrvikGames::Tamsic
