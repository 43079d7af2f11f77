/*
 * Fills the campaign's three dialogs and its small pack offer from their models and turns button
 * clicks into callbacks or dialog results. Each view names its parts in Describe, wires its
 * buttons in OnStart and, where the model has something to draw, fills the parts in
 * OnModelChanged. The buttons of the dialogs go through ClosingClicks, which closes the dialog
 * before a callback runs; the small pack offer forwards its clicks as they are, so nothing closes.
 */
#include "campaign_popup_views.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/texts/id_to_text_mapping.h"
#include "foundation/texts/localised_text.h"
#include "frontend/rewards/card_viewer_helper.h"
#include "frontend/store/shop/price_label.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {
namespace {

// Closes the dialog that the view lies in, before anything else opens.
Observable<Unit> ClosingClicks(const Ref<Button>& button, const Component& view, DialogResult result) {
  // Do works only while someone is subscribed, so the returned stream must be subscribed or
  // forwarded, or the click closes nothing. The view is captured by reference and has to outlive
  // that subscription.
  return button->Clicked() | Do([&view, result](Unit) { DialogContentRoot::Close(view.Object(), result); });
}

}  // namespace

void ResetStrikesViewModel::Describe(Fields<ResetStrikesViewModel>& fields) {
  using Self = ResetStrikesViewModel;
  fields("confirmButton", &Self::confirm_button_)("cancelButton", &Self::cancel_button_);
  fields("priceText", &Self::price_text_);
}

void ResetStrikesViewModel::OnStart() {
  // No callback hangs on these clicks, so the bare Subscribe is there to keep the closing going.
  // The answer travels as the dialog's result: Ok from confirm, Abort from cancel.
  ClosingClicks(confirm_button_, *this, DialogResult::Ok).Subscribe().AddTo(Lifetime());
  ClosingClicks(cancel_button_, *this, DialogResult::Abort).Subscribe().AddTo(Lifetime());
}

void ResetStrikesViewModel::OnModelChanged() {
  StorePriceHelper::SetLabel(*price_text_, "", Model()->reset_price);
}

void CampaignUpsellPopupViewModel::Describe(Fields<CampaignUpsellPopupViewModel>& fields) {
  using Self = CampaignUpsellPopupViewModel;
  fields("subtitleText", &Self::subtitle_text_)("requireText", &Self::require_text_);
  fields("packImage", &Self::pack_image_)("characterImage", &Self::character_image_);
  fields("descriptionText", &Self::description_text_)("purchaseButton", &Self::purchase_button_);
  fields("factionToTextMapping", &Self::faction_to_text_mapping_);
}

void CampaignUpsellPopupViewModel::OnStart() {
  Forward(ClosingClicks(purchase_button_, *this, DialogResult::Ok), &CampaignUpsellPopupModel::on_purchase_clicked);
}

void CampaignUpsellPopupViewModel::OnModelChanged() {
  const CampaignUpsellPopupModel& offer = *Model();
  // The mapping may be left unbound, so it is tested before use. Both texts below get the same
  // parameter.
  const std::string faction =
      faction_to_text_mapping_ ? faction_to_text_mapping_->GetTextForFactionId(offer.player_faction) : "";
  subtitle_text_->SetLocalisedParams({{"Faction", faction}});
  require_text_->SetLocalisedParams({{"Faction", faction}});
  pack_image_->SetAsset(offer.pack_asset_id, AssetType::ShopPackImage);
  character_image_->SetCharacter(offer.character_id);
  description_text_->SetKeyOrText(offer.description);
}

void SmallPackUpsellViewModel::Describe(Fields<SmallPackUpsellViewModel>& fields) {
  using Self = SmallPackUpsellViewModel;
  fields("titleText", &Self::title_text_)("descriptionText", &Self::description_text_);
  fields("characterImage", &Self::character_image_)("packImage", &Self::pack_image_);
  fields("purchaseButton", &Self::purchase_button_);
}

void SmallPackUpsellViewModel::OnStart() {
  Forward(purchase_button_->Clicked(), &SmallPackUpsellModel::on_purchase_clicked);
}

void SmallPackUpsellViewModel::OnModelChanged() {
  title_text_->SetKeyOrText(Model()->title);
  description_text_->SetKeyOrText(Model()->description);
  // Hides the picture if the offer names no character, and brings it back when a later model names
  // one.
  character_image_->Object().SetActive(!Model()->character_id.empty());
  character_image_->SetAsset(Model()->character_id, AssetType::CharacterImage);
  pack_image_->SetAsset(Model()->pack_asset_id, AssetType::ShopPackImage);
}

void PVPCampaignMatchRetryViewModel::Describe(Fields<PVPCampaignMatchRetryViewModel>& fields) {
  using Self = PVPCampaignMatchRetryViewModel;
  fields("retryButton", &Self::retry_button_)("dismissButton", &Self::dismiss_button_);
}

void PVPCampaignMatchRetryViewModel::OnStart() {
  Forward(ClosingClicks(retry_button_, *this, DialogResult::Ok), &PVPCampaignMatchRetryModel::on_retry_clicked);
  Forward(ClosingClicks(dismiss_button_, *this, DialogResult::Abort), &PVPCampaignMatchRetryModel::on_dismiss_clicked);
}

}  // namespace OrvikGames::Tamsic
