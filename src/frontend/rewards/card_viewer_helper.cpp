/*
 * Shows one card by its id and opens the matching screen when it is pressed. The id comes from
 * SetCharacter and the models from the player's collection, and either may arrive first, so both
 * paths end in ShowCard, which draws from whatever is known by then. The picture needs only the
 * id, while the name, the glow's material and the press need the model.
 */
#include "frontend/rewards/card_viewer_helper.h"

#include <algorithm>

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<CardViewMode>& names) {
  using enum CardViewMode;
  names(Upgrade, "Upgrade")(UpgradePreview, "UpgradePreview")(New, "New")(View, "View");
}

void CardViewerHelper::Describe(Fields<CardViewerHelper>& fields) {
  using View = CardViewerHelper;
  fields("itemButton", &View::item_button_)("downloadedSprite", &View::downloaded_sprite_);
  fields("viewMode", &View::view_mode_)("rarityGlowImage", &View::rarity_glow_image_);
  fields("rarityGlowMaterialMapping", &View::rarity_glow_material_mapping_)("newBanner", &View::new_banner_);
  fields("nameText", &View::name_text_);
}

void CardViewerHelper::OnStart() {
  // The models are stored before ShowCard looks the card up in them. A card set before the
  // collection arrived gets its name and glow here, and a changed collection refreshes it.
  const auto keep = [this](const std::vector<Shared<CharacterModel>>& models) {
    character_models_ = models;
    ShowCard();
  };
  collection_service_->Items().Subscribe(keep).AddTo(Lifetime());
  item_button_->Clicked().Subscribe([this] { Open(); }).AddTo(Lifetime());
}

void CardViewerHelper::SetCharacter(const std::string& character_id, bool show_rarity_glow, bool show_new_banner) {
  // Has to come before ShowCard, which takes the card from this field and not from an argument.
  card_id_ = character_id;
  downloaded_sprite_->SetAsset(character_id, AssetType::CharacterImage);
  rarity_glow_image_->Object().SetActive(show_rarity_glow);
  ShowCard();
  new_banner_->SetActive(show_new_banner);
}

Rarity CardViewerHelper::GetCharacterRarity(const std::string& character_id) const {
  const Shared<CharacterModel> character = Find(character_id);
  return character ? character->rarity : Rarity::Invalid;
}

void CardViewerHelper::UnloadResources() const {
  downloaded_sprite_->UnloadResources();
}

Shared<CharacterModel> CardViewerHelper::Find(const std::string& character_id) const {
  // Searches the list from the front and returns the first match, or null if the collection has
  // none, so callers must test the result.
  const auto found = std::ranges::find(character_models_, character_id, &CharacterModel::id);
  return found == character_models_.end() ? nullptr : *found;
}

void CardViewerHelper::ShowCard() const {
  const Shared<CharacterModel> character = Find(card_id_);
  const std::string name = character ? character->character->name : "";
  // The name is passed both as the text to look up and as the fallback. It is empty while the card
  // is unknown, which also clears the name of the card shown before.
  name_text_->SetLocalisedText(name, {}, name, /*localise_fallback_string=*/false, /*is_localisation_service=*/true);
  if (!rarity_glow_material_mapping_) return;
  // An unknown card gets a null material, so the glow of the previous card's rarity does not
  // linger.
  rarity_glow_image_->SetSharedMaterial(
      character ? rarity_glow_material_mapping_->GetMaterialForObjectiveId(NameOf(character->rarity)) : nullptr);
}

void CardViewerHelper::Open() const {
  // Looked up at the time of the press, so the screen gets the latest model. Until the collection
  // has the card, pressing does nothing.
  const Shared<CharacterModel> character = Find(card_id_);
  if (!character) return;
  // New and View both lead to the plain viewer. The two upgrade modes share one screen and differ
  // only in the preview flag.
  const bool is_upgrade = view_mode_ == CardViewMode::Upgrade || view_mode_ == CardViewMode::UpgradePreview;
  is_upgrade ? card_viewer_service_->ShowUpgradeScreen(character, view_mode_ == CardViewMode::UpgradePreview)
             : card_viewer_service_->ShowCardViewer(character);
}

}  // namespace OrvikGames::Tamsic
