/*
 * Draws one kind of wildcards as an item, and one faction's kinds as a set of such items. A set
 * hands the models of its kinds on to item views that are already in place, and an item reports
 * its click through the on_selected that the screen has put into the model.
 */
#include "wildcard_collection_views.h"

#include <algorithm>

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "ui/controls/countup_text.h"

namespace OrvikGames::Tamsic {

void WildcardListItemViewModel::Describe(Fields<WildcardListItemViewModel>& fields) {
  using View = WildcardListItemViewModel;
  fields("fanImage", &View::fan_image_)("amountText", &View::amount_text_);
  fields("selectWildcardButton", &View::select_wildcard_button_);
  fields("shinyMask", &View::shiny_mask_)("cta", &View::cta_);
}

void WildcardListItemViewModel::OnStart() {
  Forward(select_wildcard_button_->Clicked(), &WildcardListItemModel::on_selected);
}

void WildcardListItemViewModel::OnModelChanged() {
  const WildcardListItemModel& kind = *Model();
  const bool has_any = kind.current_amount > 0;
  fan_image_->SetAsset(kind.wildcard_id, AssetType::WildcardIcon);
  amount_text_->SetProgress(kind.current_amount, kind.max_amount);
  // An item with none left cannot be chosen, which agrees with the screen, where a kind without a
  // balance is not selected.
  select_wildcard_button_->SetInteractable(has_any);
  shiny_mask_->SetActive(has_any && kind.play_shiny);
  cta_->SetActive(kind.current_amount >= kind.max_amount);
}

void WildcardCollectionScreenSetViewModel::Describe(Fields<WildcardCollectionScreenSetViewModel>& fields) {
  using View = WildcardCollectionScreenSetViewModel;
  fields.Inherit<FactionLabel>();
  fields("wildcardListItemsViews", &View::wildcard_list_items_views_);
}

void WildcardCollectionScreenSetViewModel::OnModelChanged() {
  const auto& [faction, kinds] = *Model();
  ShowFaction(faction);
  // The shorter of the two lists decides: spare views are left untouched, and kinds beyond the
  // last view are not shown.
  for (std::size_t i = 0; i < std::min(kinds.size(), wildcard_list_items_views_.size()); ++i) {
    wildcard_list_items_views_[i]->SetModel(kinds[i]);
  }
}

}  // namespace OrvikGames::Tamsic
