/*
 * Describes two shops that arrive as separate answers. StoreItemsResponse keeps its items in a
 * map, with categories and tabs beside it that refer to packs and tabs by id instead of nesting
 * them. CardShopItemsResponse lists single cards with a price and a slot, and
 * CardShopItemPurchaseRequest buys one of them. Times arrive as offsets and become moments only
 * through CalculateTimes, so call that before reading a date.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/amounts.h"
#include "api/records/card_data.h"
#include "api/records/rewards.h"
#include "engine/lifetime/subscription.h"
#include "engine/records/record.h"
#include "foundation/types/drop_odds.h"

namespace OrvikGames::Tamsic {

struct Range {
  int min = 0, max = 0;

  static void Describe(Fields<Range>& fields);
};

struct StoreItemAward {
  int items = 0, bonus_count = 0;
  // A key without a number is a third case, apart from a missing key and from an amount of 0.
  OrderedMap<std::string, std::optional<int>> currency;
  // Check the length of the inner list before indexing it by rank: with three ranges, index 3 is
  // already past the end.
  OrderedMap<std::string, std::vector<Range>> currency_ranges;  // by currency, then rank
  Amounts items_guaranteed;

  static void Describe(Fields<StoreItemAward>& fields);
};

struct StoreGachaPoolContents {
  std::string title, description;
  std::vector<std::string> characters;
  DropOdds::Map rarity_odds;

  static void Describe(Fields<StoreGachaPoolContents>& fields);
};

struct StoreContentStripItem {
  RewardType reward_type = RewardType::None;
  std::string asset_id;
  int amount = 0;
  Rarity rarity = Rarity::Invalid;
  bool is_new_card = false;
  std::optional<StoreGachaPoolContents> gacha_pool_contents;

  static void Describe(Fields<StoreContentStripItem>& fields);
};

struct StoreItem {
  enum class PurchaseConfirmation { FullPreview, MiniPreview, None };
  enum class LayoutType { Pack, Character, Customisation };
  // An enum cannot have a static Describe as the structs do, so these are friends.
  // Argument-dependent lookup finds them through StoreItem, the class that the enums are nested
  // in.
  friend void Describe(EnumNames<PurchaseConfirmation>& names);
  friend void Describe(EnumNames<LayoutType>& names);

  std::string id, display_name, description, secondary_description, short_description, asset_id, campaign_asset_id;
  PurchaseConfirmation purchase_confirmation = PurchaseConfirmation::FullPreview;
  LayoutType layout_type = LayoutType::Pack;
  bool is_focused = false;
  // Has three states, and testing the optional only asks whether a value is there: one that holds
  // false still tests as true.
  std::optional<bool> is_seen;
  bool hide_pack_glow = false;
  Amounts currency_price;
  StoreItemAward awards;
  OrderedMap<std::string, std::string> content_strip_asset_overrides;
  std::vector<StoreContentStripItem> store_content_strip_items;
  std::string promotion_text, promotion_description, badge_text, additional_text;
  int rank_unlock = 0;
  std::optional<int> start_time_offset, end_time_offset;
  Rarity rarity = Rarity::Invalid;
  StoreCategoryId store_category = StoreCategoryId::Invalid;
  std::vector<Reward> rewards;
  std::optional<Instant> start_date, end_date;

  static void Describe(Fields<StoreItem>& fields);

  // StoreItemsResponse has no such method of its own, so this has to be called for each item.
  // Either offset may be missing, and both dates are empty to begin with.
  void CalculateTimes(Instant now);
};

struct StoreCategory {
  StoreCategoryId id = StoreCategoryId::Invalid;
  std::string title;
  StoreCategoryDisplayType display_type = StoreCategoryDisplayType::Invalid;
  std::vector<std::string> pack_ids;
  bool is_card_shop = false, is_ad_placement = false;
  std::string tab_id;

  static void Describe(Fields<StoreCategory>& fields);
};

struct StoreTab {
  std::string id, title;

  static void Describe(Fields<StoreTab>& fields);
};

struct StoreItemsResponse {
  OrderedMap<std::string, StoreItem> store_items;
  std::vector<StoreCategory> categories;
  std::vector<StoreTab> tabs;
  int call_to_action_total = 0;

  static void Describe(Fields<StoreItemsResponse>& fields);
};

struct StoreMarkAsSeenSeenRequest {
  std::vector<std::string> store_item_ids;

  static void Describe(Fields<StoreMarkAsSeenSeenRequest>& fields);
};

struct CardShopItem {
  Shared<const Character> character = Character::EmptyCharacter();
  int quantity = 0;
  Amounts cost;
  // The item keeps its slot because SortByRarity moves it within shop_items. An item of slot 4
  // that is sorted to the front sits at position 0, but is still slot 4 in a purchase request.
  int slot_index = 0;

  static void Describe(Fields<CardShopItem>& fields);
};

struct CardShopItemsResponse {
  std::vector<CardShopItem> shop_items;
  int refresh_at_offset = 0;
  Instant refresh_time;

  static void Describe(Fields<CardShopItemsResponse>& fields);

  // The offset is in seconds from now: 300 gives a refresh five minutes later. Pass the time at
  // which the answer came, since a repeated call with a later now moves the refresh back by the
  // difference.
  void CalculateTimes(Instant now) { refresh_time = now + std::chrono::seconds(refresh_at_offset); }
  // The rarest first; equal ones keep their order.
  void SortByRarity();
};

struct CardShopItemPurchaseRequest {
  std::string character_id;
  int quantity = 0, slot_index = 0;

  static void Describe(Fields<CardShopItemPurchaseRequest>& fields);
};

}  // namespace OrvikGames::Tamsic
