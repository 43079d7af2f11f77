/*
 * Shows a trait either as an icon that explains itself when pressed or as its title or
 * description. The shared base keeps the trait id and the latest card data, and has the view draw
 * itself again when either one is set. They may therefore come in any order, and each view must
 * cope with a trait that is not found yet. The icon is then switched off, and the text falls back
 * to a key for an invalid trait.
 */
#include "frontend/rewards/trait_views.h"

#include "api/records/card_data.h"
#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {

void TraitView::Describe(Fields<TraitView>& fields) {
  fields("traitId", &TraitView::trait_id_);
}

// May be called before the card data has come; the view then draws its fallback, and is drawn
// again when the data arrives.
void TraitView::SetTrait(const std::string& trait_id) {
  trait_id_ = trait_id;
  Show();
}

void TraitView::OnStart() {
  const auto follow = [this](const Shared<const CardData>& cards) {
    // Kept so that a later change of the trait can be looked up without waiting for new data.
    cards_ = cards;
    Show();
  };
  game_state_repository_->CardData().Subscribe(follow).AddTo(Lifetime());
}

// Null without card data or for an unknown id. The result points into the card data held here, so
// it should be fetched anew for each drawing and not be stored.
const TraitData* TraitView::Trait() const {
  return cards_ ? cards_->traits.Find(trait_id_) : nullptr;
}

void TraitViewerHelper::Describe(Fields<TraitViewerHelper>& fields) {
  fields.Inherit<TraitView>();
  fields("itemButton", &TraitViewerHelper::item_button_)("downloadedSprite", &TraitViewerHelper::downloaded_sprite_);
}

void TraitViewerHelper::UnloadResources() const {
  downloaded_sprite_->UnloadResources();
}

void TraitViewerHelper::OnStart() {
  // Without this call the icon would not follow the card data.
  TraitView::OnStart();
  // The id is read at the time of the press, so it is that of the trait shown then, not of the one
  // at the start.
  const auto explain = [this] { card_viewer_service_->ShowTraitDisplayScreen({{TraitId()}}, /*battle=*/false); };
  item_button_->Clicked().Subscribe(explain).AddTo(Lifetime());
}

void TraitViewerHelper::Show() {
  if (const TraitData* const trait = Trait()) {
    return downloaded_sprite_->SetAsset(trait->asset_id, AssetType::TraitIcon);
  }
  // An icon left from the trait before would stand for the wrong one.
  UnloadResources();
  Ref<Image>(downloaded_sprite_->Object().GetComponent<Image>())->SetEnabled(false);  // until it has an icon again
}

void Describe(EnumNames<TraitTextType>& names) {
  names(TraitTextType::Title, "Title")(TraitTextType::Description, "Description");
}

void TraitText::Describe(Fields<TraitText>& fields) {
  fields.Inherit<TraitView>()("textType", &TraitText::text_type_);
}

void TraitText::Declare(ComponentRules& rules) {
  // Show uses the label without checking for it, and so relies on this rule.
  rules.Needs<LocalisedText>();
}

void TraitText::Show() {
  const Ref<LocalisedText> label = Object().GetComponent<LocalisedText>();
  const TraitData* const trait = Trait();
  // The fallback is a key to be localised, whereas the texts of a trait are shown as they come
  // with the card data.
  if (!trait) return label->SetLocalisedText("INVALID_TRAIT");
  label->SetUnlocalisedText(text_type_ == TraitTextType::Title ? trait->title : trait->description);
}

}  // namespace OrvikGames::Tamsic
