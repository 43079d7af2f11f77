#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "api/records/store.h"
#include "engine/lifetime/subscription.h"
#include "foundation/types/price.h"
#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

class IGameLogger;

// Something that the store sells: its record, and what follows from that.
struct StoreItemModel : StoreItem {
  StoreItemModel() = default;
  StoreItemModel(StoreItem item, const CardData& cards, IGameLogger& logger);

  // None if it is free.
  std::optional<Tamsic::Price> Price() const;
  // How much of a currency it awards.
  int GetCurrencyAmountForType(const std::string& currency_id) const {
    return currency_awarded.ValueOr(currency_id, 0);
  }
  // The player has not looked at it yet.
  bool ShowCTA() const { return is_seen == false; }
  // It is bought at once, without a preview.
  bool ExpressPurchase() const { return purchase_confirmation == PurchaseConfirmation::None; }
  bool UseMiniPreview() const { return purchase_confirmation == PurchaseConfirmation::MiniPreview; }
  bool HasValidPromotionText() const { return !promotion_text.empty() && !promotion_description.empty(); }

  // The cards that are certainly in it, and how many copies.
  std::vector<std::pair<Shared<CharacterModel>, int>> guaranteed_items;
  Amounts currency_awarded;
};

struct StoreCategoryModel {
  StoreCategoryId id = StoreCategoryId::Invalid;
  std::string title;
  StoreCategoryDisplayType display_type = StoreCategoryDisplayType::Invalid;
  std::vector<Shared<const StoreItemModel>> visible_items;
  // The tab of the shop that shows it.
  std::string tab_id;
  bool is_card_shop = false, is_ad_placement = false;
};

}  // namespace OrvikGames::Tamsic
