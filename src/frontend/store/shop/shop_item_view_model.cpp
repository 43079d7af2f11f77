/*
 * Draws one cell of the shop from its model and hands taps back to that model. Follow binds the
 * cell to a stream, and each model that arrives goes through OnModelChanged, which draws texts,
 * pictures, contents, times and progress in turn. Only the times are drawn again without a new
 * model, at the moment an offer opens. When the cell returns to its pool, Forget ends its
 * subscriptions and unloads its pictures.
 */
#include "shop_item_view_model.h"

#include <algorithm>

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/localisation/text_tables.h"
#include "engine/loop/clock.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/helpers/look_until.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/scene_names.h"
#include "frontend/rewards/reward_view_model.h"
#include "frontend/store/shop/price_label.h"
#include "game/state/init_operators.h"
#include "ui/controls/localised_timestamp.h"
#include "ui/controls/progress_bar.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/mappings/id_mappings.h"

#include "store_content_strip_view_model.h"

namespace OrvikGames::Tamsic {
namespace {

// These name no currency if there is nothing to tell.
PriceLabelModel AmountOf(const ShopItemModel& item) {
  // The bonus has a text of its own, so it is taken off here: 12 items with a bonus of 2 give 10.
  // Items win over currency, and with two or more currencies no single amount would tell the
  // whole, so none is named.
  if (item.num_items_awarded >= 1) return {item.num_items_awarded - item.award_bonus_count, "ITEM"};
  if (item.currency_awarded.size() != 1) return {};
  const auto& [currency, amount] = *item.currency_awarded.begin();
  return {amount - item.award_bonus_count, currency};
}

PriceLabelModel AmountOf(const StoreContentStripItemModel& thing) {
  // Things that are neither currency nor characters get an empty label, which keeps the number
  // panel hidden.
  if (thing.reward_type == RewardType::Currency) return {thing.amount, thing.asset_id};
  return thing.reward_type == RewardType::Character ? PriceLabelModel{thing.amount, "ITEM"} : PriceLabelModel();
}

}  // namespace

void ShopItemViewModel::Describe(Fields<ShopItemViewModel>& fields) {
  using Cell = ShopItemViewModel;
  fields("titleText", &Cell::title_text_)("descriptionText", &Cell::description_text_);
  fields("priceText", &Cell::price_text_)("badgeLayout", &Cell::badge_layout_)("badgeText", &Cell::badge_text_);
  fields("additionalTextLayout", &Cell::additional_text_layout_)("additionalText", &Cell::additional_text_);
  fields("purchaseButton", &Cell::purchase_button_)("showPromotionButton", &Cell::show_promotion_button_);
  fields("background", &Cell::background_)("backgroundOverlay", &Cell::background_overlay_);
  fields("mainReward", &Cell::main_reward_);
  fields("glowImages", &Cell::glow_images_)("rarityColours", &Cell::rarity_colours_);
  fields("countDownPanel", &Cell::count_down_panel_)("countDownText", &Cell::count_down_text_);
  fields("ctaNotification", &Cell::cta_notification_)("newBanner", &Cell::new_banner_);
  fields("lockedPanel", &Cell::locked_panel_)("rankUnlockLabel", &Cell::rank_unlock_label_);
  fields("itemNumberPanel", &Cell::item_number_panel_)("itemPriceLabel", &Cell::item_price_label_);
  fields("itemNumberBonusText", &Cell::item_number_bonus_text_);
  fields("storeContentStrip", &Cell::store_content_strip_);
  fields("upgradeProgressPanel", &Cell::upgrade_progress_panel_)("upgradeText", &Cell::upgrade_text_);
  fields("upgradeProgressSlider", &Cell::upgrade_progress_slider_);
}

void ShopItemViewModel::OnStart() {
  (purchase_button_->Clicked() | OnlyWhenInitComplete(Object(), InitFlags::CardDatabase | InitFlags::Store))
      .Subscribe([this] { Press(); })
      .AddTo(Lifetime());
  Forward(show_promotion_button_->Clicked(), &ShopItemModel::on_show_promotion_popup_clicked);
}

void ShopItemViewModel::Follow(const Observable<Shared<ShopItemModel>>& models) {
  // The flag goes down before the binding, because a stream that already has a value can call
  // OnModelChanged while Bind still runs. In that case the flag is up again afterwards and the
  // cell stays visible; otherwise it hides until the first model comes.
  has_model_ = false;
  models_.Set([&] { return ViewModel::Bind(*this, models); });
  Object().SetActive(has_model_);
}

void ShopItemViewModel::OnModelChanged() {
  has_model_ = true;
  Object().SetActive(true);
  ShowTexts();
  ShowPictures();
  ShowContents();
  ShowTimes();
  ShowProgress();
}

void ShopItemViewModel::ShowTexts() {
  const ShopItemModel& item = *Model();
  title_text_->SetUnlocalisedText(item.title);
  description_text_->SetUnlocalisedText(item.description);
  badge_text_->SetUnlocalisedText(item.badge_text);
  additional_text_->SetUnlocalisedText(item.additional_text);
  // A locked cell hides its badge, additional text, notification and promotion button even if the
  // model asks for them. The banner for new cards does not depend on the lock.
  badge_layout_->SetActive(!item.badge_text.empty() && !item.is_locked);
  additional_text_layout_->SetActive(!item.additional_text.empty() && !item.is_locked);
  cta_notification_->SetActive(item.show_cta && !item.is_locked);
  show_promotion_button_->Object().SetActive(item.show_promotion_button && !item.is_locked);
  new_banner_->SetActive(item.is_new_card);
  locked_panel_->SetActive(item.is_locked);
  // Ranks count from zero in the model and from one on the screen, so 4 is shown as 5.
  rank_unlock_label_->SetUnlocalisedText(ToText(item.rank_unlock + 1));

  // Either state takes the place of the price, and sold out wins if both are set.
  if (item.sold_out || item.maxed_out) {
    price_text_->SetLocalisedText(item.sold_out ? "SOLD_OUT" : "MAX_LEVEL");
  } else {
    StorePriceHelper::SetLabel(*price_text_, item.localised_price, item.price);
  }
}

void ShopItemViewModel::ShowPictures() {
  const ShopItemModel& item = *Model();
  background_->SetAsset(item.campaign_asset_id, AssetType::CampaignBanner, /*hide_if_empty_or_null=*/true);
  background_overlay_->SetActive(!item.campaign_asset_id.empty());
  // The amount stays hidden on the picture, since ShowContents tells it elsewhere in the cell.
  main_reward_->SetModel(std::make_shared<RewardModel>(
      RewardModel{.reward_type = item.large_item_type, .asset_id = item.asset_id, .always_hide_amount = true}));
  for (const Ref<Image>& glow : glow_images_) {
    glow->Object().SetActive(!item.hide_pack_glow);
    if (rarity_colours_) glow->SetColour(rarity_colours_->GetColourForId(NameOf(item.rarity)));
  }
}

// One thing is told by its amount, and several by a strip of their own. Where there is no strip, the first has to do.
void ShopItemViewModel::ShowContents() {
  const ShopItemModel& item = *Model();
  // An empty strip counts as one thing too, so front() is only read from a list of at least two.
  const bool is_one_thing = item.content_strip.items.size() <= 1;
  const PriceLabelModel label = is_one_thing ? AmountOf(item) : AmountOf(item.content_strip.items.front());
  item_number_panel_->SetActive((is_one_thing || !store_content_strip_) && !label.currency_id.empty());
  item_price_label_->SetModel(std::make_shared<PriceLabelModel>(label));
  item_number_bonus_text_->Object().SetActive(item.award_bonus_count > 0);
  item_number_bonus_text_->SetLocalisedText("SHOP_BONUS_VALUE", {{"Value", item.award_bonus_count}});
  store_content_strip_->Object().SetActive(!is_one_thing);
  // The strip is a part of the model, so the pointer to it shares ownership of the whole model. It
  // stays valid for as long as somebody holds it, without a copy.
  store_content_strip_->SetModel({Model(), &Model()->content_strip});
}

void ShopItemViewModel::ShowTimes() {
  const ShopItemModel& item = *Model();
  const Instant now = clock_->Now();
  // An empty date compares as earlier than any time. An offer without a start therefore counts as
  // begun, and one that has begun and has no end shows no countdown.
  const bool is_to_come = item.start_date > now;
  const std::optional<Instant>& deadline = is_to_come ? item.start_date : item.end_date;
  count_down_panel_->SetActive(deadline > now);
  if (deadline > now) count_down_text_->SetTimestamp(*deadline);

  purchase_button_->SetInteractable(!item.is_locked && item.IsAvailableAt(now));
  // The timer of the former model has to go, or it would fire for an offer that is no longer
  // shown. At the start of an offer the times are drawn anew: the countdown then turns to the end
  // date, and no further timer is set.
  opening_.Clear();
  if (is_to_come) opening_.SubscribeTo(When(*item.start_date, *clock_), [this] { ShowTimes(); });
}

void ShopItemViewModel::ShowProgress() {
  const Shared<CharacterModel>& card = Model()->character;
  upgrade_progress_panel_->SetActive(Model()->show_character_upgrade_stats);
  if (!Model()->show_character_upgrade_stats || !card) return;
  const int owned = card->Owned(), needed = card->CardsNeededToUpgrade();
  // More cards than needed still fill the bar only to its end: 5 of 20 give 0.25, and 30 of 20
  // give 1. Where none are needed it stays at 0, which also avoids a division by zero.
  upgrade_progress_slider_->SetProgress(
      needed > 0 ? std::min(static_cast<float>(owned) / static_cast<float>(needed), 1.f) : 0);
  if (card->num_upgrades >= card->MaxLevel()) return upgrade_text_->SetLocalisedText("MAX_LEVEL");
  upgrade_text_->SetUnlocalisedText(Format("{0}/{1}", texts_->Amount(owned), texts_->Amount(needed)));
}

// A second tap can come before the dialog that the first one has opened.
void ShopItemViewModel::Press() const {
  // Any visible dialog swallows the tap, except the one for too little currency, under which cells
  // still answer. If nothing is known of dialogs yet, the tap goes through.
  const bool is_covered = PresentValue(dialogs_->DialogVisible()).value_or(false) &&
                          PresentValue(dialogs_->VisibleDialog()) != ContentSceneNames::not_enough_currency;
  // Holding the model keeps it alive during its own callback, even if the click brings a new model
  // to this cell.
  const Shared<ShopItemModel> item = Model();
  if (!is_covered && item && !item->is_locked) item->on_item_clicked();
}

void ShopItemViewModel::Forget() {
  // Subscriptions end first, so that no late model or timer can draw into a cell that lies in the
  // pool.
  models_.Clear();
  opening_.Clear();
  background_->UnloadResources();
  main_reward_->UnloadResources();
  store_content_strip_->UnloadResources();
}

}  // namespace OrvikGames::Tamsic
