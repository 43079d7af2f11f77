/*
 * Shows a tab's title and mark, and hands a press on it to the shop screen above it in the scene.
 */
#include "shop_sub_tab_view_model.h"

#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "frontend/store/shop/shop_views.h"

namespace OrvikGames::Tamsic {

void ShopSubTabViewModel::Describe(Fields<ShopSubTabViewModel>& fields) {
  using Tab = ShopSubTabViewModel;
  fields("title", &Tab::title_)("selectedImage", &Tab::selected_image_)("cta", &Tab::cta_);
  fields("selectButton", &Tab::select_button_);
}

void ShopSubTabViewModel::OnStart() {
  const auto select = [this] {
    // The model is read at the press, so one subscription serves whatever model the tab has by
    // then.
    if (auto* const shop = Object().FindAbove<ShopScreenViewModel>()) shop->SwitchSelectedTab(Model()->id);
  };
  select_button_->Clicked().Subscribe(select).AddTo(Lifetime());
}

void ShopSubTabViewModel::OnModelChanged() {
  title_->SetUnlocalisedText(Model()->title);
  // Hides a mark left by an earlier model until the new stream gives its first value.
  cta_->SetActive(false);
  following_.SubscribeTo(Model()->show_cta, [this](bool is_shown) { cta_->SetActive(is_shown); });
}

}  // namespace OrvikGames::Tamsic
