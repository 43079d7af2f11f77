/*
 * Shows what a pack may hold and how likely each rarity is, in a full list with cards and in a
 * short one with chances only. In both, a changed model redraws everything, rarity by rarity, and
 * a rarity without a chance loses its text. The full list also sorts the cards of the pack into
 * one pooled grid per rarity, whose tiles get small models of their own.
 */
#include "drop_odds_views.h"

#include <algorithm>

#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "frontend/rewards/card_viewer_helper.h"
#include "ui/lists/grid_layout_group_optimised.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {

// --- A card

void ShopPoolCardViewModel::Describe(Fields<ShopPoolCardViewModel>& fields) {
  using View = ShopPoolCardViewModel;
  fields("card", &View::card_)("edge", &View::edge_)("rarityColours", &View::rarity_colours_);
}

void ShopPoolCardViewModel::OnModelChanged() {
  card_->SetCharacter(Model()->id, /*show_rarity_glow=*/true, Model()->is_new);
  // The colours are optional; without them the edge keeps the colour it has.
  if (rarity_colours_) edge_->SetColour(rarity_colours_->GetColourForId(NameOf(Model()->rarity)));
}

// Lets go of the resources of the card while the tile waits in the pool; OnModelChanged sets a
// character again when the tile gets its next model.
void ShopPoolCardViewModel::Pool::OnDespawned(ShopPoolCardViewModel& tile) {
  tile.card_->UnloadResources();
}

// --- All of them

void ShopGachaPoolContentsViewModel::Describe(Fields<ShopGachaPoolContentsViewModel>& fields) {
  using View = ShopGachaPoolContentsViewModel;
  fields("titleText", &View::title_text_)("descriptionText", &View::description_text_);
  fields("legendaryOddsText", &View::legendary_odds_text_)("epicOddsText", &View::epic_odds_text_);
  fields("rareOddsText", &View::rare_odds_text_)("commonOddsText", &View::common_odds_text_);
  fields("legendaryItemLayout", &View::legendary_item_layout_)("epicItemLayout", &View::epic_item_layout_);
  fields("rareItemLayout", &View::rare_item_layout_)("commonItemLayout", &View::common_item_layout_);
}

void ShopGachaPoolContentsViewModel::OnModelChanged() {
  title_text_->SetUnlocalisedText(Model()->title);
  description_text_->SetUnlocalisedText(Model()->description);
  description_text_->Object().SetActive(!Model()->description.empty());
  ShowRarity(Rarity::Legendary, legendary_odds_text_, *legendary_item_layout_, legendary_cards_);
  ShowRarity(Rarity::Epic, epic_odds_text_, *epic_item_layout_, epic_cards_);
  ShowRarity(Rarity::Rare, rare_odds_text_, *rare_item_layout_, rare_cards_);
  ShowRarity(Rarity::Common, common_odds_text_, *common_item_layout_, common_cards_);
}

// Text and grid are hidden independently: the text goes by the chance, the grid by the cards
// found, so a rarity with a chance of 0 may still show cards.
void ShopGachaPoolContentsViewModel::ShowRarity(Rarity rarity, const Ref<LocalisedText>& odds_text,
                                                GridLayoutGroupOptimised& item_layout, Cards& cards) const {
  // A rarity that the model does not mention counts as 0.
  const float odds = Model()->rarity_odds.ValueOr(rarity, 0);
  odds_text->Object().SetActive(odds > 0);
  odds_text->SetLocalisedParams({{"Percent", odds}});
  cards.Show(item_layout, CardsOf(rarity));
  // Has to come after Show, which fills the list that is asked here.
  item_layout.Object().SetActive(!cards.Models().empty());
}

// Follows the order of character_ids and leaves out ids that no character model has. With ids a, b
// and c, where a is Epic with quantity 0, b is Epic with quantity 2 and c is unknown, Epic gives a
// as new and b as not new.
std::vector<Shared<ShopPoolCardModel>> ShopGachaPoolContentsViewModel::CardsOf(Rarity rarity) const {
  std::vector<Shared<ShopPoolCardModel>> cards;
  for (const std::string& id : Model()->character_ids) {
    const auto known = std::ranges::find(Model()->character_models, id, &CharacterModel::id);
    if (known == Model()->character_models.end() || (*known)->rarity != rarity) continue;
    cards.push_back(std::make_shared<ShopPoolCardModel>(ShopPoolCardModel{id, rarity, (*known)->quantity <= 0}));
  }
  return cards;
}

// --- Only the chances

void ShopItemDropRatesViewModel::Describe(Fields<ShopItemDropRatesViewModel>& fields) {
  using View = ShopItemDropRatesViewModel;
  fields("itemOddsCommonText", &View::item_odds_common_text_)("itemOddsRareText", &View::item_odds_rare_text_);
  fields("itemOddsEpicText", &View::item_odds_epic_text_)("itemOddsLegendaryText", &View::item_odds_legendary_text_);
}

void ShopItemDropRatesViewModel::OnModelChanged() {
  UpdateRarityOdds(Rarity::Common, item_odds_common_text_);
  UpdateRarityOdds(Rarity::Epic, item_odds_epic_text_);
  UpdateRarityOdds(Rarity::Rare, item_odds_rare_text_);
  UpdateRarityOdds(Rarity::Legendary, item_odds_legendary_text_);
}

void ShopItemDropRatesViewModel::UpdateRarityOdds(Rarity rarity, const Ref<LocalisedText>& odds_label) const {
  // A layout may leave out a label; its rarity is then skipped.
  if (!odds_label) return;
  const float odds = Model()->rarity_odds.ValueOr(rarity, 0);
  // The parent is switched, so that the rest of the row goes with the label.
  odds_label->Object().Parent()->SetActive(odds > 0);
  odds_label->SetLocalisedText("SHOP_ITEM_ODD_PERCENT", {{"Number", odds}});
}

void ShopDropChanceViewModel::Describe(Fields<ShopDropChanceViewModel>& fields) {
  fields("shopRates", &ShopDropChanceViewModel::shop_rates_);
}

}  // namespace OrvikGames::Tamsic
