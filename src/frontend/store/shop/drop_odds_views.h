/*
 * Declares the views for the odds of a pack, from the tile of a single card to the dialog that
 * shows only chances. The contents view builds a ShopPoolCardModel for each card it can show and
 * passes these to a pooled list per rarity. The dialog view draws nothing itself and hands its
 * model to the rates view inside it.
 */
#pragma once

#include <string>
#include <vector>

#include "foundation/views/view_model.h"
#include "frontend/store/shop/shop_models.h"
#include "ui/lists/pooled_list.h"

namespace OrvikGames::Tamsic {

class CardViewerHelper;
class GridLayoutGroupOptimised;
class Image;
class LocalisedText;
struct IdToColourMapping;

// A card that a pack may hold.
struct ShopPoolCardModel {
  std::string id;
  // Decides both the list that the card goes into and the colour of its edge.
  Tamsic::Rarity rarity = Tamsic::Rarity::Invalid;
  bool is_new = false;  // to the player
};

class ShopPoolCardViewModel final : public ViewModelOf<ShopPoolCardModel> {
 public:
  class Pool;

  static void Describe(Fields<ShopPoolCardViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<CardViewerHelper> card_;
  Ref<Image> edge_;
  // May be null; the edge is then left as it is.
  Shared<const IdToColourMapping> rarity_colours_;
};

// Nested, so that it may reach the private card_ of a tile.
class ShopPoolCardViewModel::Pool final : public CustomComponentMemoryPool<ShopPoolCardViewModel> {
  void OnDespawned(ShopPoolCardViewModel& tile) override;
};

// All cards that a pack draws from, by their rarities, and the chance of each of these.
class ShopGachaPoolContentsViewModel final : public ViewModelOf<ShopGachaPoolContentsModel> {
 public:
  static void Describe(Fields<ShopGachaPoolContentsViewModel>& fields);

 private:
  using Cards = PooledList<ShopPoolCardViewModel::Pool>;

  void OnModelChanged() override;
  // Can be const, since the cards change through the reference and not through this.
  void ShowRarity(Rarity rarity, const Ref<LocalisedText>& odds_text, GridLayoutGroupOptimised& item_layout,
                  Cards& cards) const;
  std::vector<Shared<ShopPoolCardModel>> CardsOf(Rarity rarity) const;

  Ref<LocalisedText> title_text_, description_text_;
  Ref<LocalisedText> legendary_odds_text_, epic_odds_text_, rare_odds_text_, common_odds_text_;
  Ref<GridLayoutGroupOptimised> legendary_item_layout_, epic_item_layout_, rare_item_layout_, common_item_layout_;
  // One list for each rarity, so that filling one leaves the tiles of the others alone.
  Cards legendary_cards_{this}, epic_cards_{this}, rare_cards_{this}, common_cards_{this};
};

// The chance of each rarity, in a row of its own.
class ShopItemDropRatesViewModel final : public ViewModelOf<ShopItemDropRatesModel> {
 public:
  static void Describe(Fields<ShopItemDropRatesViewModel>& fields);

 private:
  void OnModelChanged() override;
  void UpdateRarityOdds(Rarity rarity, const Ref<LocalisedText>& odds_label) const;

  Ref<LocalisedText> item_odds_common_text_, item_odds_rare_text_, item_odds_epic_text_, item_odds_legendary_text_;
};

// The content of the dialog "ShopDropChance".
class ShopDropChanceViewModel final : public ViewModelOf<ShopItemDropRatesModel> {
 public:
  static void Describe(Fields<ShopDropChanceViewModel>& fields);

 private:
  // Both views take the same type of model, so it is passed on as it is.
  void OnModelChanged() override { shop_rates_->SetModel(Model()); }

  Ref<ShopItemDropRatesViewModel> shop_rates_;
};

}  // namespace OrvikGames::Tamsic
