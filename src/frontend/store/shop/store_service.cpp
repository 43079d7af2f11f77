/*
 * Serves as the entry to the shop for the rest of the frontend. It holds the latest
 * StoreCatalogue, rebuilt whenever the card data or the store response changes, and the item and
 * category queries are mapped from that one stream. Refreshes, previews, purchases and screen
 * models are passed on to their helpers. The number of new things is counted apart from the
 * catalogue, from the store response, the videos and the profile.
 */
#include "store_service.h"

#include <algorithm>

#include "api/records/backend_settings.h"
#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/element_at.h"
#include "frontend/store/shop/shop_models.h"
#include "game/state/game_state_repository.h"

#include "shop_screen_models.h"
#include "shop_videos.h"
#include "store_catalogue.h"
#include "store_previews.h"
#include "store_purchases.h"
#include "store_updates.h"

namespace OrvikGames::Tamsic {

// An empty catalogue stands in at the start, so the queries have something to map before the
// backend has answered.
StoreService::StoreService() : catalogue_(std::make_shared<const StoreCatalogue>()) {}

void StoreService::OnInitialise() {
  const auto read = [this](const Shared<const CardData>& cards, const Shared<const StoreItemsResponse>& store) {
    return std::make_shared<const StoreCatalogue>(*store, *cards, *logger_);
  };
  // CombineLatest waits until both sources have given a value, so the empty catalogue stays until
  // then. The subscription is kept in subscriptions_, as is the one in CountNews.
  CombineLatest(repository_->CardData(), repository_->StoreItems(), read)
      .Subscribe([this](const Shared<const StoreCatalogue>& catalogue) { catalogue_.OnNext(catalogue); })
      .AddTo(subscriptions_);
  CountNews();
}

void StoreService::CountNews() {
  const auto is_unlocked = [](const Shared<const PlayerProfile>& profile) {
    return std::ranges::count(profile->ftue_stages_complete, "ShopUnlocked") > 0;
  };
  const auto count_videos = [this](const std::vector<AdPlacement>& placements) {
    return videos_->CountNew(placements);
  };
  const auto add = [](const Shared<const StoreItemsResponse>& store, int videos, bool unlocked) {
    // Videos count only once the shop is unlocked, while the store's own total counts at once:
    // with a total of 3 and 2 new videos the result is 3 before and 5 after.
    return store->call_to_action_total + (unlocked ? videos : 0);
  };
  // SwitchMap drops the count for the old placements when new ones come. No number is set until
  // the store, the videos and the profile have each given a value.
  CombineLatest(repository_->StoreItems(), videos_->Placements() | SwitchMap(count_videos),
                repository_->PlayerProfile() | Map(is_unlocked) | Distinct(), add)
      .Subscribe([this](int count) { cta_count_.Set(count); })
      .AddTo(subscriptions_);
}

Observable<Unit> StoreService::RefreshStoreItems() {
  return updates_->RefreshStoreItems();
}

Observable<Unit> StoreService::RefreshCardShopItems() {
  return updates_->RefreshCardShopItems();
}

Observable<StoreItemModels> StoreService::Items() const {
  return catalogue_ | Map(&StoreCatalogue::items);
}

Observable<StoreItemModels> StoreService::StoreVisibleItems() const {
  return catalogue_ | Map(&StoreCatalogue::visible_items);
}

Observable<StoreCategoryModels> StoreService::StoreCategories() const {
  return catalogue_ | Map(&StoreCatalogue::categories);
}

// This follows the catalogue and looks the id up again in each new one, so a caller who wants a
// single answer has to take the first.
Observable<Shared<const StoreItemModel>> StoreService::GetModelOrDefault(const std::string& shop_item_id) const {
  return catalogue_ | Map([shop_item_id](const Shared<const StoreCatalogue>& catalogue) {
           return WithId(catalogue->items, shop_item_id);
         });
}

Observable<Unit> StoreService::PreviewItemForPurchase(const Shared<const StoreItemModel>& item) {
  return previews_->Preview(item);
}

Observable<Shared<const AwardItemsEvent>> StoreService::PurchaseItem(const std::string& store_item_id,
                                                                     bool return_reward) {
  return purchases_->Buy(store_item_id, return_reward);
}

Observable<Shared<ShopScreenModel>> StoreService::CreateShopScreenModel() {
  // The screen gets the stream and not the present catalogue, so it can follow later changes. The
  // ids it hands back go out through ctas_to_clear_.
  return models_->Create(catalogue_, [this](const std::vector<std::string>& ids) { ctas_to_clear_.OnNext(ids); });
}

Observable<Shared<ShopItemModel>> StoreService::CreateShopItemModel(const Shared<const StoreItemModel>& item) {
  // A cell is made from the given item alone, without the catalogue stream.
  return models_->CreateCell(item);
}

}  // namespace OrvikGames::Tamsic
