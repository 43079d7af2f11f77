/*
 * Takes the player to the shop's featured item once the menu is at rest. Follow watches a
 * combination of menu state, switch, profiles, store and tabs until it yields an offer, and Show
 * then opens the shop at that item. Begin starts a second watch that gives up as soon as the
 * player moves to another tab. Both paths set is_done_, after which Follow does nothing.
 */
#include "featured_item.h"

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/switches.h"
#include "foundation/types/scene_names.h"
#include "frontend/navigation/i_frontend_controller.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/navigation/main_screen_definition.h"
#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/store_item_model.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

using Items = std::vector<Shared<const StoreItemModel>>;
using Categories = std::vector<Shared<const StoreCategoryModel>>;

Items FeaturedAmong(Items items) {
  std::erase_if(items, [](const auto& item) { return !item->is_focused; });
  return items;
}

bool IsListed(const Shared<const StoreItemModel>& item, const Categories& categories) {
  return std::ranges::any_of(
      categories, [&](const auto& category) { return std::ranges::count(category->visible_items, item) > 0; });
}

}  // namespace

// A null shop stands for "no offer"; the filter in Follow waits until it is set.
struct FeaturedItem::Offer {
  Shared<const MainScreenDefinition> shop;
  std::string item_id;
};

void FeaturedItem::Begin() {
  // ActiveTab starts with the tab that is already open, so the first value is skipped and only a
  // later change counts as a choice.
  const auto later_tabs = [this](bool) { return tabs_->ActiveTab() | Skip(1); };
  // The menu opens its first screen by itself.
  choice_ = (menu_->IsAtRest() | Filter(std::identity()) | First() | FlatMap(later_tabs) | First()).Subscribe([this] {
    GiveUp();
  });
}

void FeaturedItem::GiveUp() {
  is_done_ = true;
  watch_.Dispose();
}

void FeaturedItem::Stop() {
  watch_.Dispose();
  choice_.Dispose();
}

void FeaturedItem::Follow() {
  // A running watch is kept, so repeated calls don't start a second one.
  if (is_done_ || !watch_.IsDisposed()) return;
  const auto choose = [](bool is_at_rest, bool is_enabled, const Shared<const PlayerProfile>& newest,
                         const Shared<const PlayerProfile>& shown, const Items& items, const Categories& categories,
                         const std::vector<TabDefinition>& tabs) {
    const Items featured = FeaturedAmong(items);
    const auto is_news = [&](const auto& item) {
      // The rank comes from the profile on show and the purchases from the newest one. An item
      // unlocked at rank 5 is no news while rank 4 is displayed, even if the newest profile says
      // 5.
      return item->rank_unlock <= shown->rank && !newest->items_bought.Contains(item->id);
    };
    // For an empty list none_of is true, so front() below is reached only with at least one
    // featured item.
    if (!is_at_rest || !is_enabled || std::ranges::none_of(featured, is_news)) return Offer();
    if (!IsListed(featured.front(), categories)) return Offer();
    // FindOpenScreen gives null when the shop is not open, which again means no offer.
    return Offer{FindOpenScreen(tabs, MenuSceneName::shop_screen), featured.front()->id};
  };
  const auto offers =
      CombineLatest(menu_->IsAtRest(), IsSwitchedOn(*config_, "/frontend/isFocusStoreEnabled"),
                    repository_->LatestPlayerProfile(), repository_->PlayerProfile(), store_->StoreVisibleItems(),
                    store_->StoreCategories(), tabs_->TabDefinitions(), choose);
  watch_ = (offers | Filter([](const Offer& offer) { return offer.shop != nullptr; }) | First())
               .Subscribe([this](const Offer& offer) { Show(offer); });
}

void FeaturedItem::Show(const Offer& offer) {
  // Set before the tab changes, because that change can call GiveUp through choice_.
  is_done_ = true;
  ScrollTargetDefinition place;
  // FrontendController compares scroll targets by address, so this local one matches no
  // ScrollTarget on the page; the page's IPlaceFinder has to find the item by its id.
  place.thing = offer.item_id;
  tabs_->ActivateTabAndSetContentScrollPosition(offer.shop.get(), &place, 0, std::nullopt, /*immediate=*/false);
}

}  // namespace OrvikGames::Tamsic
