#include "featured_item.h"

#include <algorithm>
#include <string>
#include <vector>

#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "foundation/types/scene_names.h"
#include "frontend/menu/i_frontend_controller.h"
#include "frontend/menu/i_tab_provider.h"
#include "frontend/menu/main_screen_definition.h"
#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/shop_views.h"
#include "frontend/store/shop/store_item_model.h"
#include "game/state/game_state_repository.h"

#include "deep_links.h"

namespace OrvikGames::Tamsic {
namespace {

using Items = std::vector<Shared<const StoreItemModel>>;
using Categories = std::vector<Shared<const StoreCategoryModel>>;

struct StoreFocusConfiguration {
  using ComparedByValue = void;

  bool is_enabled = false;

  static void Describe(Fields<StoreFocusConfiguration>& fields) {
    fields("isFocusStoreEnabled", &StoreFocusConfiguration::is_enabled);
  }
};

Items FeaturedAmong(Items items) {
  std::erase_if(items, [](const auto& item) { return !item->is_focused; });
  return items;
}

// None while it is not listed yet.
std::optional<std::string> TabWith(const Shared<const StoreItemModel>& item, const Categories& categories) {
  for (const auto& category : categories) {
    if (std::ranges::count(category->visible_items, item) > 0) return category->tab_id;
  }
  return {};
}

}  // namespace

struct FeaturedItem::Offer {
  Shared<const MainScreenDefinition> shop;
  std::string tab_id;
};

void FeaturedItem::Follow() {
  if (has_been_shown_ || !watch_.IsDisposed()) return;
  const auto choose = [](bool is_at_rest, const StoreFocusConfiguration& config,
                         const Shared<const PlayerProfile>& newest, const Shared<const PlayerProfile>& shown,
                         const Items& items, const Categories& categories, const std::vector<TabDefinition>& tabs) {
    const Items featured = FeaturedAmong(items);
    const auto is_news = [&](const auto& item) {
      return item->rank_unlock <= shown->rank && !newest->items_bought.Contains(item->id);
    };
    if (!is_at_rest || !config.is_enabled || std::ranges::none_of(featured, is_news)) return Offer();
    const std::optional<std::string> tab_id = TabWith(featured.front(), categories);
    return tab_id ? Offer{FindOpenScreen(tabs, MenuSceneName::shop_screen), *tab_id} : Offer();
  };
  const auto offers =
      CombineLatest(menu_->IsAtRest(), config_->GetConfig<StoreFocusConfiguration>("/frontend"),
                    repository_->LatestPlayerProfile(), repository_->PlayerProfile(), store_->StoreVisibleItems(),
                    store_->StoreCategories(), tabs_->TabDefinitions(), choose);
  watch_ = (offers | Filter([](const Offer& offer) { return offer.shop != nullptr; }) | First())
               .Subscribe([this](const Offer& offer) { Show(offer); });
}

void FeaturedItem::Show(const Offer& offer) {
  has_been_shown_ = true;
  tabs_->ActivateTab(offer.shop.get(), 0, /*immediate=*/false);
  if (shop_ && !offer.tab_id.empty()) shop_->SwitchSelectedTab(offer.tab_id);
}

}  // namespace OrvikGames::Tamsic
