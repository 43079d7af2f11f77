/*
 * Turns either a store item or a card shop item into the same preview model, so that the view
 * needs no separate path for each. The constructors take the upgrade progress from the card that
 * comes with the offer, and StorePreviews calls ShowProgress again when it finds the player's own
 * card, which overwrites those figures.
 */
#include <algorithm>

#include "frontend/store/shop/shop_models.h"
#include "frontend/store/shop/store_item_model.h"

namespace OrvikGames::Tamsic {

StoreItemPreviewModel::StoreItemPreviewModel(const StoreItemModel& item, StoreContentStripModel strip)
    : title(item.display_name),
      description(item.description),
      secondary_description(item.secondary_description),
      badge_text(item.badge_text),
      end_date(item.end_date),
      image_asset_id(item.asset_id),
      background_image_asset_id(item.campaign_asset_id),
      currency_awarded(item.currency_awarded),
      award_item_count(item.awards.items),
      content_strip(std::move(strip)),
      price(item.Price()) {
  // Offers of plain currency get neither the highlight nor the effects.
  const bool is_pack = item.store_category != StoreCategoryId::Gems && item.store_category != StoreCategoryId::Coins;
  show_pack_highlight = show_pack_vfx = is_pack;
  // The card's id is the key, so a card listed twice keeps the later count.
  for (const auto& [card, copies] : item.guaranteed_items) guaranteed_items[card->id] = {card->faction, copies};
  // Progress has room for one card, so the first guaranteed one is taken.
  if (!item.guaranteed_items.empty()) ShowProgress(*item.guaranteed_items.front().first);
}

StoreItemPreviewModel::StoreItemPreviewModel(const CardShopItem& item, Instant card_shop_refresh,
                                             std::string_view language)
    : title(item.character->Name(language)),
      description(item.character->Subtitle(language)),
      end_date(card_shop_refresh),
      image_asset_id(item.character->id),
      show_pack_highlight(true),
      show_pack_vfx(true),
      award_item_count(item.quantity),
      content_strip(item),
      price(ShopItemModel(item, language).price),
      hide_content_strip(true),
      is_new_card(item.character->quantity < 1) {
  const CharacterModel card(item.character);
  guaranteed_items[card.id] = {card.faction, item.quantity};
  ShowProgress(card);
}

void StoreItemPreviewModel::ShowProgress(const CharacterModel& card) {
  character_rarity = card.rarity;
  num_character_owned = card.Owned();
  // -1 stands for a card that can go no higher: with a MaxLevel of 10, 9 upgrades still ask for
  // CardsNeededToUpgrade(), and 10 give -1.
  next_character_upgrade_amount = card.num_upgrades < card.MaxLevel() ? card.CardsNeededToUpgrade() : -1;
}

}  // namespace OrvikGames::Tamsic
