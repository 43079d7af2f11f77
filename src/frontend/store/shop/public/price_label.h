#pragma once

#include <optional>
#include <string>

#include "foundation/types/price.h"
#include "foundation/views/view_model.h"

namespace OrvikGames::Tamsic {

class Image;
class LocalisedText;
struct IdToIconMapping;

struct PriceLabelModel {
  int amount = 0;
  std::string currency_id;  // or "ITEM", for a number of cards
};

// An amount beside the icon of its currency.
class PriceLabelViewModel final : public ViewModelOf<PriceLabelModel> {
 public:
  static void Describe(Fields<PriceLabelViewModel>& fields);

 private:
  void OnModelChanged() override;

  Shared<const IdToIconMapping> currency_id_to_icon_mapping_;
  Ref<LocalisedText> amount_text_;
  Ref<Image> type_image_;
};

namespace StorePriceHelper {

// Says what something costs, in a label with markup. Where there is no price, that is the text of the key, or else that
// it is free.
void SetLabel(LocalisedText& text, const std::string& localised_price, const std::optional<Price>& price);

}  // namespace StorePriceHelper
}  // namespace OrvikGames::Tamsic
