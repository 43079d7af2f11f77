/*
 * Explains that a purchase failed for lack of currency, offers packs that cover the gap, and
 * closes once the wallet holds enough. Three streams drive it from OnStart: the current error, the
 * visible store items and the wallet. The first two store what they bring and redraw, so they may
 * arrive in either order. shown_ and params_ are the shared state: without both there are no
 * offers and the dialog does not close by itself.
 */
#include "not_enough_currency_view_model.h"

#include <algorithm>

#include "api/records/player_profile.h"
#include "engine/controls/button.h"
#include "engine/layout/layout_groups.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/helpers/object_helpers.h"
#include "foundation/texts/id_to_text_mapping.h"
#include "foundation/texts/localised_text.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/navigation/main_screen_definition.h"
#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/shop_views.h"
#include "frontend/store/shop/store_item_model.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/errors/error_code_mapping.h"
#include "ui/mappings/scroll_targets.h"

namespace OrvikGames::Tamsic {
namespace {

// As long as the dialog takes to leave.
constexpr std::chrono::milliseconds pause_after_dismissal = 500ms;

}  // namespace

// Read from the JSON in the params of the error, so these names have to match what is written
// there.
void NotEnoughCurrencyViewModel::PurchaseRequestParams::Describe(Fields<PurchaseRequestParams>& fields) {
  using Self = PurchaseRequestParams;
  fields("itemId", &Self::item_id)("currencyType", &Self::currency_type);
  fields("balance", &Self::balance)("required", &Self::required);
}

void NotEnoughCurrencyViewModel::Describe(Fields<NotEnoughCurrencyViewModel>& fields) {
  using View = NotEnoughCurrencyViewModel;
  fields("titleLabel", &View::title_label_)("missingLabel", &View::missing_label_);
  fields("instanceIdPanel", &View::instance_id_panel_)("instanceIdLabel", &View::instance_id_label_);
  fields("shopButton", &View::shop_button_);
  fields("itemContainer", &View::item_container_)("maxPacks", &View::max_packs_);
  fields("dynamicWidthRect", &View::dynamic_width_rect_);
  fields("minDynamicWidth", &View::min_dynamic_width_)("maxDynamicWidth", &View::max_dynamic_width_);
  fields("dynamicSpacingGridLayout", &View::dynamic_spacing_grid_layout_);
  fields("minDynamicSpacing", &View::min_dynamic_spacing_)("maxDynamicSpacing", &View::max_dynamic_spacing_);
  fields("notEnoughCurrencyMapping", &View::not_enough_currency_mapping_);
  fields("currencyToScrollTargetMapping", &View::currency_to_scroll_target_mapping_);
  fields("shopScreenDefinition", &View::shop_screen_definition_)("subtabId", &View::subtab_id_);
}

void NotEnoughCurrencyViewModel::OnStart() {
  shop_button_->Clicked().Subscribe([this] { GoToShop(); }).AddTo(Lifetime());
  // When the error goes, only shown_ is cleared; texts and cells stay until something else redraws
  // them.
  const auto show = [this](const std::optional<ErrorDisplay>& error) {
    shown_ = error;
    if (error) Show(*error);
  };
  error_handler_->CurrentError().Subscribe(show).AddTo(Lifetime());
  // Kept as well as shown, since an error that comes later needs the items again.
  const auto offer = [this](const Items& items) {
    visible_items_ = items;
    ShowOffers();
  };
  store_service_->StoreVisibleItems().Subscribe(offer).AddTo(Lifetime());

  // Only what comes in from now on: the wallet that the client knew when it tried to buy was too full.
  const auto wallets = game_state_repository_->LatestPlayerProfile() |
                       Map([](const Shared<const PlayerProfile>& profile) { return profile->wallet; }) | Distinct();
  (wallets | Skip(1) | DelayFrames(2))
      .Subscribe([this](const Amounts& wallet) { CloseIfAffordable(wallet); })
      .AddTo(Lifetime());
}

void NotEnoughCurrencyViewModel::Show(const ErrorDisplay& error) {
  // Without usable params params_ is empty, and the dialog falls back to the general text of the
  // error.
  params_ = TryFromJsonText<PurchaseRequestParams>(error.params.value_or(""));
  current_scroll_target_ = params_ && currency_to_scroll_target_mapping_
                               ? currency_to_scroll_target_mapping_->GetScrollTargetForId(params_->currency_type)
                               : nullptr;
  // GoToShop uses both without checking them, so the button must stay hidden unless both are
  // there.
  shop_button_->Object().SetActive(tab_provider_ && current_scroll_target_);
  ShowText();
  ShowOffers();
}

void NotEnoughCurrencyViewModel::ShowText() {
  const std::string shortage = params_ && not_enough_currency_mapping_
                                   ? not_enough_currency_mapping_->GetTextForFactionId(params_->currency_type)
                                   : "";
  // No params, no mapping and no text for the currency all end up here.
  if (shortage.empty()) {
    const std::string& title = error_code_mapping_->GetErrorInfoForErrorCode(shown_->code).title;
    const std::string& description = error_code_mapping_->DescriptionOf(*shown_);
    title_label_->SetKeyOrText(title);
    missing_label_->SetKeyOrText(description);
  } else {
    // With a price of 500 and a balance of 320 this is 180.
    const int missing = params_->required - params_->balance;
    title_label_->SetKeyOrText(shortage);
    missing_label_->SetLocalisedText("NOT_ENOUGH_MISSING", {{"Currency", params_->currency_type}, {"Number", missing}});
  }
  const std::string instance = shown_->instance.value_or("");
  instance_id_panel_->SetActive(!instance.empty());
  instance_id_label_->SetUnlocalisedText(instance);
}

void NotEnoughCurrencyViewModel::ShowOffers() {
  if (!item_container_) return;
  if (!shown_ || !params_) return item_container_->DespawnAllItems();
  const Items offers = FindOffers();
  // Comes before the check for an empty list, so that the row goes back to its smallest width
  // then.
  SizeRow(offers.size());
  if (offers.empty()) return item_container_->DespawnAllItems();
  std::vector<Observable<Shared<ShopItemModel>>> cells;
  for (const Shared<const StoreItemModel>& item : offers) cells.push_back(store_service_->CreateShopItemModel(item));
  item_container_->SetModels(cells, StoreCategoryDisplayType::Single);
}

// Sorts what sells the currency by amount and starts at the first that covers the gap. With
// amounts 100, 250, 250 and 600, max_packs_ 2 and a gap of 200, it gives both of 250; with a gap
// of 1000 nothing is enough and it gives 600 alone. Needs params_.
NotEnoughCurrencyViewModel::Items NotEnoughCurrencyViewModel::FindOffers() const {
  const auto amount = [this](const Shared<const StoreItemModel>& item) {
    return item->GetCurrencyAmountForType(params_->currency_type);
  };
  Items offers;
  std::ranges::copy_if(visible_items_, std::back_inserter(offers), [&](const Shared<const StoreItemModel>& item) {
    const bool sells_currency =
        item->store_category == StoreCategoryId::Gems || item->store_category == StoreCategoryId::Coins;
    return sells_currency && amount(item) > 0;
  });
  // Stable, so that equal amounts keep the order of the store; both searches below need the
  // sorting.
  std::ranges::stable_sort(offers, {}, amount);
  if (offers.empty()) return {};

  const auto enough = std::ranges::lower_bound(offers, params_->required - params_->balance, {}, amount);
  // Searching for the largest amount finds the first of those that share it, not the last in the
  // list.
  if (enough == offers.end()) return {*std::ranges::lower_bound(offers, amount(offers.back()), {}, amount)};
  return {enough, enough + std::min<std::ptrdiff_t>(offers.end() - enough, max_packs_)};
}

// FindOffers gives more than one offer only up to max_packs_, so a count above 1 means that the
// divisor is at least 1. With max_packs_ 4, 1 offer gives a share of 0, 2 give 1/3 and 4 give 1.
void NotEnoughCurrencyViewModel::SizeRow(std::size_t count) {
  const float share = count > 1 ? static_cast<float>(count - 1) / static_cast<float>(max_packs_ - 1) : 0;
  if (dynamic_width_rect_) {
    const float height = dynamic_width_rect_->GetRect().size.y;
    dynamic_width_rect_->SetSize({Lerp(min_dynamic_width_, max_dynamic_width_, share), height});
  }
  if (dynamic_spacing_grid_layout_) {
    const float below = dynamic_spacing_grid_layout_->Spacing().y;
    // The bounds are the other way round here: the gaps shrink as the row grows.
    dynamic_spacing_grid_layout_->SetSpacing({Lerp(max_dynamic_spacing_, min_dynamic_spacing_, share), below});
  }
}

// The dialog closes with its error.
void NotEnoughCurrencyViewModel::CloseIfAffordable(const Amounts& wallet) {
  // A currency that the wallet does not list counts as 0.
  if (!shown_ || !params_ || wallet.ValueOr(params_->currency_type, 0) < params_->required) return;
  // Passes a copy, since shown_ is overwritten if the dismissal makes CurrentError yield.
  error_handler_->DismissError(ErrorDisplay(*shown_), pause_after_dismissal);
}

void NotEnoughCurrencyViewModel::GoToShop() {
  // The shop can be opened without its view model; then no sub-tab is chosen.
  if (shop_screen_view_model_) shop_screen_view_model_->SwitchSelectedTab(subtab_id_);
  tab_provider_->ActivateTabAndSetContentScrollPosition(shop_screen_definition_.get(), current_scroll_target_.get(), 0,
                                                        0, false);
  dialog_service_->HideAllDialogs(DialogResult::Abort);
  error_handler_->DismissAllErrors();
}

}  // namespace OrvikGames::Tamsic
