/*
 * Puts a player's card back on a card of the versus sequence and plays its entrance.
 */
#include "frontend/battle/visuals/versus_sequence_card.h"

#include "assets/downloaded_assets.h"
#include "engine/animation/animation.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void VersusSequenceCard::Describe(Fields<VersusSequenceCard>& fields) {
  fields("cardBack", &VersusSequenceCard::card_back_)("animation", &VersusSequenceCard::animation_);
}

void VersusSequenceCard::SetCardBackAsset(const std::string& asset_id) {
  // The id is looked up as a card sleeve, so ids of other asset types do not belong here. Loading
  // is left to the sprite.
  card_back_->SetAsset(asset_id, AssetType::CardSleeve);
}

void VersusSequenceCard::PlayIntroAnimation() {
  animation_->Play();
}

}  // namespace OrvikGames::Tamsic
