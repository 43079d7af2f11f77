/*
 * Turns three kinds of offer (a store item, a card for sale and a rewarded video) into the one
 * cell model that the shop draws, with a strip that lists what the offer contains. Cards and
 * videos build their strip while the cell is built, whereas a store item arrives with a strip its
 * caller has made. The initialiser lists fill the plain fields first; for store items and videos
 * the body may then replace the main picture.
 */
#include <algorithm>

#include "api/records/backend_settings.h"
#include "frontend/contracts/i_customisation_service.h"
#include "frontend/store/shop/shop_models.h"
#include "frontend/store/shop/store_item_model.h"

// The cells of the shop by what they sell, and their strips.

namespace OrvikGames::Tamsic {
namespace {

// Known to the game, and not the player's yet.
bool IsNewCard(const std::string& card_id, const CharacterModels& cards) {
  // An id that is not among the cards gives false, so an unknown card is not flagged as new.
  return std::ranges::any_of(cards, [&](const auto& card) { return card->id == card_id && card->quantity <= 0; });
}

bool IsNewCard(const Reward& reward, const CharacterModels& cards) {
  return reward.type == RewardType::Character && IsNewCard(reward.id, cards);
}

// With nothing left to sell or no cost, this is a default price. Otherwise the first entry of the
// cost counts, and further currencies are ignored.
Price PriceOf(const CardShopItem& item) {
  if (item.quantity <= 0 || item.cost.empty()) return {};
  const auto& [currency_id, amount] = *item.cost.begin();
  return {currency_id, amount};
}

}  // namespace

// The strip of a card has exactly one entry, so the cell tells it by its amount and hides the
// strip.
StoreContentStripModel::StoreContentStripModel(const CardShopItem& item)
    : items{{.reward_type = RewardType::Character,
             .asset_id = item.character->id,
             .amount = item.quantity,
             .rarity = item.character->rarity,
             .is_new_card = item.character->quantity < 1}} {}

// Rewards drawn from a character table are not listed one by one: their counts are added up into
// one entry that comes last. A currency reward of 5 and two tables of 3 and 4 give two entries,
// with the amounts 5 and 7.
StoreContentStripModel::StoreContentStripModel(const AdPlacement& placement, const CharacterModels& cards) {
  int random_cards = 0;
  for (const Reward& reward : placement.rewards) {
    if (reward.type == RewardType::CharacterTable) {
      random_cards += reward.count;
    } else {
      items.push_back({.reward_type = reward.type,
                       .asset_id = reward.id,
                       .amount = reward.count,
                       .is_new_card = IsNewCard(reward, cards)});
    }
  }
  items.push_back({.reward_type = RewardType::Currency, .asset_id = "ITEM", .amount = random_cards});
}

ShopItemModel::ShopItemModel(const StoreItemModel& item, StoreContentStripModel strip, const CharacterModels& cards)
    : item_id(item.id),
      large_item_type(RewardType::Pack),
      asset_id(item.asset_id),
      rarity(item.rarity),
      campaign_asset_id(item.campaign_asset_id),
      title(item.display_name),
      description(item.description),
      badge_text(item.badge_text),
      additional_text(item.additional_text),
      end_date(item.end_date),
      num_items_awarded(item.awards.items),
      award_bonus_count(item.awards.bonus_count),
      currency_awarded(item.currency_awarded),
      show_promotion_button(item.HasValidPromotionText()),
      show_cta(item.ShowCTA()),
      rank_unlock(item.rank_unlock),
      price(item.Price()),
      content_strip(std::move(strip)),
      hide_pack_glow(item.hide_pack_glow) {
  if (item.layout_type == StoreItem::LayoutType::Customisation) {
    const auto cosmetic = std::ranges::find_if(item.rewards, [](const Reward& reward) {
      return ICustomisationService::GetCustomisationTypeFromRewardType(reward.type).has_value();
    });
    // Without a cosmetic reward, or with one that has no id, the pack picture from the initialiser
    // list stays.
    if (cosmetic == item.rewards.end() || cosmetic->id.empty()) return;
    large_item_type = cosmetic->type;
    asset_id = cosmetic->id;
  } else if (item.layout_type == StoreItem::LayoutType::Character && !item.guaranteed_items.empty()) {
    // The first guaranteed item stands for the whole offer, and its rarity replaces that of the
    // item.
    const CharacterModel& card = *item.guaranteed_items.front().first;
    large_item_type = RewardType::Character;
    asset_id = card.id;
    rarity = card.rarity;
    is_new_card = IsNewCard(card.id, cards);
  }
}

// One owned copy decides between two looks: from 1 upwards the cell shows the upgrade stats, and
// at 0 it counts as new.
ShopItemModel::ShopItemModel(const CardShopItem& item, std::string_view language)
    : large_item_type(RewardType::Character),
      asset_id(item.character->id),
      rarity(item.character->rarity),
      title(item.character->Name(language)),
      description(item.character->Subtitle(language)),
      num_items_awarded(item.quantity),
      price(PriceOf(item)),
      content_strip(item),
      show_character_upgrade_stats(item.character->quantity > 0),
      sold_out(item.quantity <= 0),
      is_new_card(item.character->quantity < 1) {}

ShopItemModel::ShopItemModel(const AdPlacement& placement, bool is_ready, const CharacterModels& cards, Instant now)
    : item_id(placement.placement_id),
      large_item_type(RewardType::Pack),
      asset_id(placement.pack_asset_id),
      title(placement.title),
      description(placement.description),
      badge_text(placement.promotion_text),
      num_items_awarded(static_cast<int>(placement.rewards.size())),
      show_cta(placement.IsNewAt(now) && is_ready),
      localised_price("WATCH_NOW"),
      price(Tamsic::Price()),
      content_strip(placement, cards),
      is_disabled(!is_ready),
      hide_pack_glow(placement.hide_pack_glow) {
  // A time that has already passed is not taken over, so the cell does not wait for it.
  if (placement.next_available_time > now) start_date = placement.next_available_time;
  for (const Reward& reward : placement.rewards) {
    // Several rewards in the same currency become one amount: 10 and 15 make 25.
    if (reward.type == RewardType::Currency) currency_awarded[reward.id] += reward.count;
  }
  // A picture given by the placement wins. Otherwise the first reward provides it, and the default
  // Reward keeps an empty list from being read.
  if (!asset_id.empty()) return;
  const Reward main = placement.rewards.empty() ? Reward() : placement.rewards.front();
  large_item_type = main.type;
  asset_id = main.id;
  is_new_card = IsNewCard(main, cards);
}

}  // namespace OrvikGames::Tamsic
