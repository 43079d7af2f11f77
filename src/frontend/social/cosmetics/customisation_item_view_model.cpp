/*
 * Fills one cosmetic tile from its model and passes a press on it back to that model.
 * OnModelChanged draws the cosmetic, what it frames and the marks for its state. UnloadResources
 * lets the pictures go when the pool takes the tile back.
 */
#include "frontend/social/cosmetics/customisation_item_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "frontend/plates/customisation_description_text.h"

namespace OrvikGames::Tamsic {

void CustomisationItemViewModel::Describe(Fields<CustomisationItemViewModel>& fields) {
  using View = CustomisationItemViewModel;
  fields("itemImage", &View::cosmetic_image)("imageTransform", &View::cosmetic_transform);
  fields("itemSwatchContainer", &View::swatch_panel)("itemSwatchImage", &View::swatch_image);
  fields("itemText", &View::cosmetic_text)("cardSleeveIconScale", &View::card_sleeve_icon_scale);
  fields("framedImage", &View::framed_image_);
  fields("selectButton", &View::select_button_)("equippedIcons", &View::equipped_icons_);
  fields("newItemCTA", &View::new_item_cta_)("lockedOverlay", &View::locked_overlay_);
}

void CustomisationItemViewModel::OnStart() {
  const auto choose = [this] {
    // The model is looked up at the press and not captured, so a reused tile reports the item it
    // shows now.
    if (const auto model = Model()) model->on_clicked(model->id, model->type, model->is_new);
  };
  select_button_->Clicked().Subscribe(choose).AddTo(Lifetime());
}

void CustomisationItemViewModel::OnModelChanged() {
  const CustomisationItemModel& item = *Model();
  ShowCosmetic(item.id, item.type);
  framed_image_->Object().SetActive(!item.framed.empty());
  const bool is_border = item.type == CustomisationType::Border;
  // A border goes round an avatar, a warlord frame round a character, so the same field needs
  // another asset type.
  framed_image_->SetAsset(item.framed, is_border ? AssetType::ProfileAvatar : AssetType::CharacterImage);
  select_button_->SetInteractable(item.unlocked);
  for (const Ref<SceneObject>& icon : equipped_icons_) icon->SetActive(item.equipped);
  // A locked item gets no mark as new, even if its model says is_new.
  new_item_cta_->SetActive(item.unlocked && item.is_new);
  locked_overlay_->SetActive(!item.unlocked);
}

void CustomisationItemViewModel::UnloadResources() const {
  UnloadCosmetic();
  framed_image_->UnloadResources();
}

}  // namespace OrvikGames::Tamsic
