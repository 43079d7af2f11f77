#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/store.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "foundation/types/price.h"
#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

struct AdPlacement;
struct StoreItemModel;

// What the screens of the shop show. Texts are as the backend sends them, in the player's language.

// The cards that a pack draws from, and at which chance.
struct ShopGachaPoolContentsModel {
  std::string title, description;
  std::vector<std::string> character_ids;
  DropOdds::Map rarity_odds;
  CharacterModels character_models;  // the player's cards, to tell which are new; known when it is looked at
};

struct ShopItemDropRatesModel {
  DropOdds::Map rarity_odds;
};

// One of the things that an offer gives.
struct StoreContentStripItemModel {
  RewardType reward_type = RewardType::None;
  std::string asset_id;
  int amount = 0;
  Tamsic::Rarity rarity = Tamsic::Rarity::Invalid;
  bool is_new_card = false;
  std::optional<ShopGachaPoolContentsModel> gacha_pool_contents;
  Delegate<const ShopGachaPoolContentsModel&> on_show_gacha_pool_contents_clicked;
};

struct StoreContentStripModel {
  StoreContentStripModel() = default;
  explicit StoreContentStripModel(const CardShopItem& item);
  StoreContentStripModel(const AdPlacement& placement, const CharacterModels& cards);

  std::vector<StoreContentStripItemModel> items;
};

// A cell of the shop: an item of the store, a slot of the card shop, or a video that pays.
struct ShopItemModel {
  ShopItemModel() = default;
  ShopItemModel(const StoreItemModel& item, StoreContentStripModel strip, const CharacterModels& cards);
  ShopItemModel(const CardShopItem& item, std::string_view language);
  ShopItemModel(const AdPlacement& placement, bool is_ready, const CharacterModels& cards, Instant now);

  // Can be pressed at this moment.
  bool IsAvailableAt(Instant now) const {
    return !is_disabled && !sold_out && !maxed_out && (!start_date || *start_date <= now);
  }

  std::string item_id;  // empty for the card shop
  // The main thing that it gives, which decides how the cell looks.
  RewardType large_item_type = RewardType::None;
  std::string asset_id;
  Tamsic::Rarity rarity = Tamsic::Rarity::Invalid;
  std::string campaign_asset_id;
  std::string title, description, badge_text, additional_text;
  std::optional<Instant> start_date, end_date;
  int num_items_awarded = 0, award_bonus_count = 0;
  Amounts currency_awarded;
  bool is_locked = false;
  bool show_promotion_button = false, show_cta = false;
  int rank_unlock = 0;
  std::string localised_price;  // the key of what stands in place of a price
  std::optional<Tamsic::Price> price;
  StoreContentStripModel content_strip;
  bool is_disabled = false, hide_pack_glow = false;
  Shared<CharacterModel> character;  // as the player has it, for the card shop
  bool show_character_upgrade_stats = false;
  bool sold_out = false, maxed_out = false, is_new_card = false;
  Delegate<> on_item_clicked, on_show_promotion_popup_clicked;
};

struct StoreListHeadingModel {
  std::string title;
};

struct TimerHeadingModel {
  Instant refresh_time;
};

struct ShopScreenCategoryModel {
  StoreCategoryId id = StoreCategoryId::Invalid;
  StoreCategoryDisplayType display_type = StoreCategoryDisplayType::Invalid;
  Shared<StoreListHeadingModel> heading_model;
  // Each builds its cell when somebody listens, once for all of them, and anew when something has changed in it.
  std::vector<Observable<Shared<ShopItemModel>>> item_models;
  bool is_card_shop = false;
  std::string tab_id;
};

struct ShopSubTabModel {
  std::string id, title;
  // Whether one of its cells is new to the player: now, then at each change. It needs no cell for that.
  Observable<bool> show_cta;
};

struct ShopScreenModel {
  std::vector<Shared<ShopScreenCategoryModel>> categories;
  std::vector<Shared<ShopSubTabModel>> tabs;
  Shared<TimerHeadingModel> card_shop_refresh_time;
  // Called with the new offers that are wholly in view, whenever these are others, be it none.
  Delegate<const std::vector<std::string>&> on_shop_cta_visible;
};

// What is looked at before it is bought: an item of the store, or a card of the card shop.
struct StoreItemPreviewModel {
  struct StorePreviewGuaranteedItem {
    Tamsic::Faction faction = Tamsic::Faction::Invalid;
    int amount = 0;
  };
  using ItemPurchaseClicked = std::function<Observable<Unit>()>;

  StoreItemPreviewModel() = default;
  StoreItemPreviewModel(const StoreItemModel& item, StoreContentStripModel strip);
  StoreItemPreviewModel(const CardShopItem& item, Instant card_shop_refresh, std::string_view language);

  // Of the card that is certainly in it, as the player has it.
  void ShowProgress(const CharacterModel& card);

  std::string title, description, secondary_description, badge_text;
  std::optional<Instant> end_date;  // the preview closes then
  std::string image_asset_id, background_image_asset_id;
  bool show_pack_highlight = false, show_pack_vfx = false;
  OrderedMap<std::string, StorePreviewGuaranteedItem> guaranteed_items;
  OrderedMap<std::string, Range> currency_ranges;
  Amounts currency_awarded;
  int award_item_count = 0;
  // Of the first card that is certainly in it. The last is -1 for one that cannot be upgraded further.
  Rarity character_rarity = Rarity::Invalid;
  int num_character_owned = 0, next_character_upgrade_amount = -1;
  StoreContentStripModel content_strip;
  std::optional<Tamsic::Price> price;
  bool hide_content_strip = false, is_new_card = false;
  // Ends when the purchase has.
  ItemPurchaseClicked on_item_purchase_clicked;
};

}  // namespace OrvikGames::Tamsic
