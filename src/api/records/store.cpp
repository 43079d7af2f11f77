/*
 * Binds the records of the store and the card shop to the keys of their data format, and holds two
 * steps that work on them once they have been read. CalculateTimes turns the relative times of a
 * StoreItem into dates, and SortByRarity puts the items of the card shop in order. No Describe
 * calls either of them, so whoever receives a response has to do it.
 */
#include "api/records/store.h"

#include <algorithm>

namespace OrvikGames::Tamsic {

void CardShopItemsResponse::SortByRarity() {
  // std::greater puts the highest rarity first, and the stable sort keeps the given order among
  // equals: with A low and B and C both high, A, B, C becomes B, C, A. The projection reads
  // character without a null check and relies on never_null in CardShopItem::Describe.
  std::ranges::stable_sort(shop_items, std::greater(), [](const CardShopItem& item) { return item.character->rarity; });
}

void Describe(EnumNames<StoreItem::PurchaseConfirmation>& names) {
  using enum StoreItem::PurchaseConfirmation;
  names(FullPreview, "FullPreview")(MiniPreview, "MiniPreview")(None, "None").WrittenByName();
}

void Describe(EnumNames<StoreItem::LayoutType>& names) {
  using enum StoreItem::LayoutType;
  names(Pack, "Pack")(Character, "Character")(Customisation, "Customisation").WrittenByName();
}

void Range::Describe(Fields<Range>& fields) {
  fields("min", &Range::min)("max", &Range::max);
}

void StoreItemAward::Describe(Fields<StoreItemAward>& fields) {
  using Self = StoreItemAward;
  fields("items", &Self::items)("bonusCount", &Self::bonus_count)("currency", &Self::currency);
  fields("currencyRanges", &Self::currency_ranges)("itemsGuaranteed", &Self::items_guaranteed);
}

void StoreGachaPoolContents::Describe(Fields<StoreGachaPoolContents>& fields) {
  using Self = StoreGachaPoolContents;
  fields("title", &Self::title)("description", &Self::description)("characters", &Self::characters);
  fields("rarityOdds", &Self::rarity_odds);
}

void StoreContentStripItem::Describe(Fields<StoreContentStripItem>& fields) {
  using Self = StoreContentStripItem;
  // The key is "assetID" here but "assetId" in StoreItem. The spelling belongs to the data format,
  // so the two must not be made alike.
  fields("rewardType", &Self::reward_type)("assetID", &Self::asset_id)("amount", &Self::amount);
  fields("rarity", &Self::rarity)("isNewCard", &Self::is_new_card)("gachaPoolContents", &Self::gacha_pool_contents);
}

void StoreItem::Describe(Fields<StoreItem>& fields) {
  using Self = StoreItem;
  fields("id", &Self::id)("displayName", &Self::display_name)("description", &Self::description);
  fields("secondaryDescription", &Self::secondary_description)("shortDescription", &Self::short_description);
  fields("assetId", &Self::asset_id)("campaignAssetId", &Self::campaign_asset_id);
  fields("purchaseConfirmation", &Self::purchase_confirmation)("layoutType", &Self::layout_type);
  fields("isFocused", &Self::is_focused)("isSeen", &Self::is_seen)("hidePackGlow", &Self::hide_pack_glow);
  fields("currencyPrice", &Self::currency_price)("awards", &Self::awards);
  fields("contentStripAssetOverrides", &Self::content_strip_asset_overrides);
  fields("storeContentStripItems", &Self::store_content_strip_items)("promotionText", &Self::promotion_text);
  fields("promotionDescription", &Self::promotion_description)("badgeText", &Self::badge_text);
  fields("additionalText", &Self::additional_text)("rankUnlock", &Self::rank_unlock);
  // The data carries offsets alone. start_date and end_date have no key here, so they hold nothing
  // from the data until CalculateTimes has run.
  fields("startTimeOffset", &Self::start_time_offset)("endTimeOffset", &Self::end_time_offset)("rarity", &Self::rarity);
  fields("storeCategory", &Self::store_category)("rewards", &Self::rewards);
}

void StoreItem::CalculateTimes(Instant now) {
  // Offsets count seconds from now, so 3600 gives a date one hour after it. An absent offset
  // leaves its date as it was. A second call with a later now moves the dates, so now has to be
  // the time from which the offsets were counted.
  if (start_time_offset) start_date = now + std::chrono::seconds(*start_time_offset);
  if (end_time_offset) end_date = now + std::chrono::seconds(*end_time_offset);
}

void StoreCategory::Describe(Fields<StoreCategory>& fields) {
  using Self = StoreCategory;
  fields("id", &Self::id)("title", &Self::title)("displayType", &Self::display_type)("packIds", &Self::pack_ids);
  fields("isCardShop", &Self::is_card_shop)("isAdPlacement", &Self::is_ad_placement)("tabId", &Self::tab_id);
}

void StoreTab::Describe(Fields<StoreTab>& fields) {
  fields("id", &StoreTab::id)("title", &StoreTab::title);
}

void StoreItemsResponse::Describe(Fields<StoreItemsResponse>& fields) {
  using Self = StoreItemsResponse;
  fields("storeItems", &Self::store_items)("categories", &Self::categories)("tabs", &Self::tabs);
  fields("callToActionTotal", &Self::call_to_action_total);
}

void StoreMarkAsSeenSeenRequest::Describe(Fields<StoreMarkAsSeenSeenRequest>& fields) {
  fields("storeItemIds", &StoreMarkAsSeenSeenRequest::store_item_ids);
}

void CardShopItem::Describe(Fields<CardShopItem>& fields) {
  using Self = CardShopItem;
  // SortByRarity dereferences character, so never_null has to stay as long as it does.
  fields("character", &Self::character, {.never_null = true})("quantity", &Self::quantity)("cost", &Self::cost);
  fields("slotIndex", &Self::slot_index);
}

void CardShopItemsResponse::Describe(Fields<CardShopItemsResponse>& fields) {
  fields("shopItems", &CardShopItemsResponse::shop_items)("refreshAtOffset", &CardShopItemsResponse::refresh_at_offset);
}

void CardShopItemPurchaseRequest::Describe(Fields<CardShopItemPurchaseRequest>& fields) {
  using Self = CardShopItemPurchaseRequest;
  // The request names the slot as well as the character, under the same key "slotIndex" that
  // CardShopItem carries.
  fields("characterId", &Self::character_id)("quantity", &Self::quantity)("slotIndex", &Self::slot_index);
}

}  // namespace OrvikGames::Tamsic
