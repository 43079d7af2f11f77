/*
 * Extends a store item with what the shop needs from the card data: models of guaranteed cards,
 * positive currency awards and a price. Bad data is logged and the item is still made.
 */
#include "frontend/store/shop/store_item_model.h"

#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {

StoreItemModel::StoreItemModel(StoreItem item, const CardData& cards, IGameLogger& logger)
    : StoreItem(std::move(item)) {
  for (const auto& [card_id, copies] : awards.items_guaranteed) {
    if (const Shared<const Character>* const card = cards.characters.Find(card_id)) {
      guaranteed_items.emplace_back(std::make_shared<CharacterModel>(*card), copies);
    } else {
      logger.ErrorFormat("Invalid guaranteed item in \"{0}\", card \"{1}\" not found in card data", id, card_id);
    }
  }
  for (const auto& [currency_id, amount] : awards.currency) {
    // Missing, zero and negative amounts are left out.
    if (amount.value_or(0) > 0) currency_awarded[currency_id] = *amount;
  }
  if (layout_type < LayoutType::Pack || layout_type > LayoutType::Customisation) {
    logger.ErrorFormat("ShopItemModel() -  Unhandled type LayoutType {0}", NameOf(layout_type));
  }
}

std::optional<Price> StoreItemModel::Price() const {
  // The first price that isn't 0 counts; an item with none gives an empty result.
  for (const auto& [currency_id, amount] : currency_price) {
    if (amount != 0) return Tamsic::Price{currency_id, amount};
  }
  return {};
}

}  // namespace OrvikGames::Tamsic
