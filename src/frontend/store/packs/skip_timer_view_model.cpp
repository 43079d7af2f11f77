/*
 * Shows the pack and the price of opening it now, and starts the purchase on a press. The model is
 * read at the moment of the press, so a newer model brings its own on_purchase_clicked.
 */
#include "skip_timer_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "frontend/store/shop/price_label.h"
#include "game/state/init_operators.h"
#include "ui/popups/request_button.h"

namespace OrvikGames::Tamsic {

void SkipTimerViewModel::Describe(Fields<SkipTimerViewModel>& fields) {
  using Self = SkipTimerViewModel;
  fields("packImage", &Self::pack_image_)("priceLabel", &Self::price_label_)("priceButton", &Self::price_button_);
}

// Presses pass only once the card database and the store are initialised.
void SkipTimerViewModel::OnStart() {
  (price_button_->Clicked() | OnlyWhenInitComplete(Object(), InitFlags::CardDatabase | InitFlags::Store))
      .Subscribe([this] { price_button_->Send(Model()->on_purchase_clicked(), DialogResult::Abort); })
      .AddTo(Lifetime());
}

void SkipTimerViewModel::OnModelChanged() {
  pack_image_->SetAsset(Model()->pack_id, AssetType::ShopPackImage);
  StorePriceHelper::SetLabel(*price_label_, "", Model()->price);
}

}  // namespace OrvikGames::Tamsic
