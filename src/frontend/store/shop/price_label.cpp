/*
 * Fills shop labels with amounts: the view model sets an icon and a count from its model, and the
 * helper writes a price or a text in its place.
 */
#include "frontend/store/shop/price_label.h"

#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {

void PriceLabelViewModel::Describe(Fields<PriceLabelViewModel>& fields) {
  using Self = PriceLabelViewModel;
  fields("currencyIdToIconMapping", &Self::currency_id_to_icon_mapping_);
  fields("amountText", &Self::amount_text_)("typeImage", &Self::type_image_);
}

void PriceLabelViewModel::OnModelChanged() {
  // Without a mapping the image keeps its sprite, while the amount is still set.
  if (currency_id_to_icon_mapping_) {
    type_image_->SetSprite(currency_id_to_icon_mapping_->GetIconForObjectiveId(Model()->currency_id));
  }
  amount_text_->SetLocalisedText("SHOP_TIMES", {{"Number", Model()->amount}});
}

void StorePriceHelper::SetLabel(LocalisedText& text, const std::string& localised_price,
                                const std::optional<Price>& price) {
  // A price of 0 counts as none. With 500 of "gold", the suffix names the sprite
  // currencyIcon_gold, and localised_price is ignored.
  if (price && price->amount > 0) {
    return text.SetAmount(price->amount, Format(" <sprite name=\"currencyIcon_{0}\">", price->currency_id));
  }
  text.SetLocalisedText(localised_price.empty() ? "SHOP_PURCHASE_PRICE_FREE" : localised_price);
}

}  // namespace OrvikGames::Tamsic
