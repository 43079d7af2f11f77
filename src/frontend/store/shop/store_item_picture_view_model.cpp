/*
 * Draws the picture of a shop item in one of two layouts, pack or single card, then what surrounds
 * it. OnModelChanged() chooses the layout first, and the methods that fill it rely on that choice
 * when they take the first guaranteed card without a check. Optional parts are set both on and
 * off, so that one from an earlier model does not linger.
 */
#include "store_item_picture_view_model.h"

#include <algorithm>

#include "assets/downloaded_assets.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/constants.h"
#include "frontend/rewards/card_viewer_helper.h"
#include "ui/controls/progress_bar.h"
#include "ui/mappings/id_to_rarity_visual_mapping.h"

namespace OrvikGames::Tamsic {

void StoreItemPictureViewModel::Describe(Fields<StoreItemPictureViewModel>& fields) {
  using View = StoreItemPictureViewModel;
  fields("background", &View::background_)("backgroundOverlay", &View::background_overlay_);
  fields("badgeLayout", &View::badge_layout_)("badgeText", &View::badge_text_)("newBanner", &View::new_banner_);
  fields("packLayout", &View::pack_layout_)("packImage", &View::pack_image_);
  fields("packHighlight", &View::pack_highlight_)("packVFX", &View::pack_vfx_);
  fields("guaranteedItemLayout", &View::guaranteed_item_layout_)("guaranteedItemImage", &View::guaranteed_item_image_);
  fields("guaranteedItemAmount", &View::guaranteed_item_amount_)("currencyRangeLayout", &View::currency_range_layout_);
  fields("gemsRangeContainer", &View::gems_range_container_)("gemsRangeText", &View::gems_range_text_);
  fields("coinsRangeContainer", &View::coins_range_container_)("coinsRangeText", &View::coins_range_text_);
  fields("singleCardLayout", &View::single_card_layout_)("singleCardItemImage", &View::single_card_item_image_);
  fields("singleCardItemAmount", &View::single_card_item_amount_);
  fields("singleCardUpgradeText", &View::single_card_upgrade_text_);
  fields("singleCardUpgradeBar", &View::single_card_upgrade_bar_)("upgradeBarPanel", &View::upgrade_bar_panel_);
  fields("cardGlowImage", &View::card_glow_image_)("cardHighlightImage", &View::card_highlight_image_);
  fields("rarityParticleSystem", &View::rarity_particle_system_);
  fields("nebulaParticleSystem", &View::nebula_particle_system_);
  fields("environmentParticleSystem", &View::environment_particle_system_);
  fields("rarityVisualMapping", &View::rarity_visual_mapping_);
}

void StoreItemPictureViewModel::OnModelChanged() {
  const LayoutType layout = ChooseLayout();
  // The pack layout also serves guaranteed items and currency ranges, so it is off only for a
  // single card.
  pack_layout_->SetActive(layout != LayoutType::SingleCard);
  single_card_layout_->SetActive(layout == LayoutType::SingleCard);
  layout == LayoutType::SingleCard ? ShowCard() : ShowPack(layout);
  ShowSurroundings();
}

StoreItemPictureViewModel::LayoutType StoreItemPictureViewModel::ChooseLayout() const {
  const auto& cards = Model()->guaranteed_items;
  // The card must be all that the item gives: 10 copies with an award_item_count of 10 make a
  // single card, while a count of 12 means there is more, and the choice goes on below.
  if (cards.size() == 1 && cards.begin()->GetValue().amount == Model()->award_item_count) return LayoutType::SingleCard;
  // Ranges come before cards, so an item with both shows its ranges.
  if (!Model()->currency_ranges.empty()) return LayoutType::CurrencyRange;
  return cards.empty() ? LayoutType::Pack : LayoutType::GuaranteedItems;
}

void StoreItemPictureViewModel::ShowPack(LayoutType layout) const {
  pack_image_->SetAsset(Model()->image_asset_id, AssetType::ShopPackImage);
  pack_highlight_->SetActive(Model()->show_pack_highlight);
  for (const Ref<SceneObject>& effect : pack_vfx_) effect->SetActive(Model()->show_pack_vfx);

  guaranteed_item_layout_->SetActive(layout == LayoutType::GuaranteedItems);
  if (layout == LayoutType::GuaranteedItems) {
    // ChooseLayout() returns GuaranteedItems only if there is a card, so begin() is valid. Of
    // several cards just the first is pictured.
    const auto& [id, card] = *Model()->guaranteed_items.begin();
    guaranteed_item_image_->SetCharacter(id);
    guaranteed_item_amount_->SetLocalisedText("SHOP_TIMES", {{"Number", card.amount}});
  }
  // Stays on for a plain pack too, as that may still award a fixed amount of currency, which
  // UpdateCurrencyRange() writes in the same labels.
  currency_range_layout_->SetActive(layout != LayoutType::GuaranteedItems);
  gems_range_container_->SetActive(UpdateCurrencyRange(CurrencyIds::gems, gems_range_text_));
  coins_range_container_->SetActive(UpdateCurrencyRange(CurrencyIds::coins, coins_range_text_));
}

// Returns whether the currency has something to show, which the caller uses to switch its
// container. A range goes before a fixed amount.
bool StoreItemPictureViewModel::UpdateCurrencyRange(const std::string& currency_key,
                                                    const Ref<LocalisedText>& range_label) const {
  if (const Range* const range = Model()->currency_ranges.Find(currency_key)) {
    range_label->SetLocalisedText("SHOP_MIN_MAX", {{"MinValue", range->min}, {"MaxValue", range->max}});
    return true;
  }
  // A purse has no strip that would tell.
  const int amount = Model()->content_strip.items.empty() ? Model()->currency_awarded.ValueOr(currency_key, 0) : 0;
  // With 0 the label keeps its old text, which is hidden with the container.
  if (amount > 0) range_label->SetAmount(amount);
  return amount > 0;
}

void StoreItemPictureViewModel::ShowCard() const {
  // Valid because ShowCard() runs only for SingleCard, which takes exactly one card.
  const auto& [id, card] = *Model()->guaranteed_items.begin();
  const int owned = Model()->num_character_owned, needed = Model()->next_character_upgrade_amount;
  single_card_item_image_->SetCharacter(id);
  single_card_item_amount_->SetLocalisedText("SHOP_TIMES", {{"Number", card.amount}});
  // A negative amount stands for a card with no further upgrade; otherwise the text reads like
  // 5/10.
  needed < 0 ? single_card_upgrade_text_->SetLocalisedText("MAX_LEVEL")
             : single_card_upgrade_text_->SetUnlocalisedText(Format("{0}/{1}", owned, needed));
  upgrade_bar_panel_->SetActive(owned > 0);
  // 5 of 10 fills half the bar, and 12 of 10 is held at 1. A needed amount below 1 gives an empty
  // bar, which avoids a division by 0.
  single_card_upgrade_bar_->SetProgress(
      needed < 1 ? 0 : std::min(static_cast<float>(owned) / static_cast<float>(needed), 1.f));
  ShowRarity();
}

void StoreItemPictureViewModel::ShowRarity() const {
  // Without a mapping the colours stay as they were.
  if (!rarity_visual_mapping_) return;
  const RarityVisualConfig visuals = rarity_visual_mapping_->GetDataForId(Model()->character_rarity);
  card_glow_image_->SetColour(visuals.glow_colour);
  card_highlight_image_->SetColour(visuals.glow_highlight_colour);
  rarity_particle_system_->SetStartColours({visuals.particle_colour, visuals.particle_colour2});
  nebula_particle_system_->SetColours({visuals.nebula_colour, visuals.nebula_colour2});
  environment_particle_system_->SetColours({visuals.environment_light_colour1, visuals.environment_light_colour2});
}

void StoreItemPictureViewModel::ShowSurroundings() const {
  const std::string &badge = Model()->badge_text, &background = Model()->background_image_asset_id;
  badge_layout_->SetActive(!badge.empty());
  badge_text_->SetKeyOrText(badge);
  new_banner_->SetActive(Model()->is_new_card);
  background_->SetAsset(background, AssetType::CampaignBanner, /*hide_if_empty_or_null=*/true);
  // Follows the background, so that no overlay lies over an empty space.
  background_overlay_->Object().SetActive(!background.empty());
}

}  // namespace OrvikGames::Tamsic
