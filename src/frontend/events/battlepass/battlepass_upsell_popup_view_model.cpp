/*
 * Fills the dialog that offers a track of the pass. Each model it is given either closes the
 * dialog, when the pass is over, or writes the texts, banner and timer anew, and then the price
 * and the state of the button. Nothing is kept between two models, so one that brings the store
 * item later is enough to open the button.
 */
#include "battlepass_upsell_popup_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/loop/clock.h"
#include "engine/scene/links.h"
#include "foundation/texts/i_localisation_service.h"
#include "foundation/texts/localised_text.h"
#include "frontend/rewards/reward_model.h"
#include "frontend/store/shop/price_label.h"
#include "frontend/store/shop/purchase_store_item.h"
#include "frontend/store/shop/store_item_model.h"
#include "ui/controls/localised_timestamp.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

void BattlepassUpsellPopupViewModel::Describe(Fields<BattlepassUpsellPopupViewModel>& fields) {
  using Self = BattlepassUpsellPopupViewModel;
  fields("title", &Self::title_)("seasonEndsIn", &Self::season_ends_in_)("banner", &Self::banner_);
  fields("perks", &Self::perks_)("purchaseDescription", &Self::purchase_description_);
  fields("priceText", &Self::price_text_)("purchaseButton", &Self::purchase_button_);
  fields("battlepassInactiveObject", &Self::battlepass_inactive_object_);
  fields("battlepassActiveObject", &Self::battlepass_active_object_);
}

void BattlepassUpsellPopupViewModel::OnModelChanged() {
  const BattlepassUpsellPopupModel& offer = *Model();
  // The store sells the pass only while it runs.
  if (offer.end_time <= clock_->Now()) return DialogContentRoot::Close(Object(), DialogResult::Abort);
  title_->SetUnlocalisedText(offer.title);
  season_ends_in_->SetTimestamp(offer.end_time);
  banner_->SetAsset(offer.asset_id, AssetType::BattlepassUpsellBanner);
  perks_->SetUnlocalisedText(offer.perks);
  // The text takes what it needs by name. NumRewardsMinusOne serves a wording that names one
  // reward and counts the others: 5 rewards give "this one and 4 more".
  purchase_description_->SetLocalisedText(offer.purchase_description, {{"LevelUnlocks", offer.level_unlocks},
                                                                       {"NumRewards", offer.num_rewards},
                                                                       {"NumRewardsMinusOne", offer.num_rewards - 1},
                                                                       {"NextRewardTitle", NextRewardTitle()}});
  // Just one of the two objects is active, as both follow the same flag.
  battlepass_active_object_->SetActive(offer.battlepass_active);
  battlepass_inactive_object_->SetActive(!offer.battlepass_active);
  ShowPrice();
}

// What the store does not sell cannot be bought.
void BattlepassUpsellPopupViewModel::ShowPrice() const {
  const Shared<const StoreItemModel>& item = Model()->pack_store_item;
  purchase_button_->SetShopItemId(Model()->pack_id);
  Button* const button = purchase_button_->Object().GetComponent<Button>();
  // A model may arrive in the middle of a purchase; without the second test it would make the
  // button pressable again.
  if (button) button->SetInteractable(item && !purchase_button_->IsPurchaseInProgress());
  // Without an item there is no price to read, and the label keeps what it had.
  if (item) StorePriceHelper::SetLabel(*price_text_, "", item->Price());
}

// For a character the title is looked up in the live texts here; for other rewards the key is
// handed on and resolved by whoever shows it. No reward gives an empty title.
LocalisedValue BattlepassUpsellPopupViewModel::NextRewardTitle() const {
  const Shared<const RewardModel>& reward = Model()->next_reward_model;
  if (!reward) return "";
  if (reward->reward_type != RewardType::Character) return TextKey(reward->reward_title);
  return live_texts_->GetStringValue(reward->reward_title);
}

}  // namespace OrvikGames::Tamsic
