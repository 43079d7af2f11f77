/*
 * Remembers the ids of what the store and the card shop last offered, for tracking events to carry
 * along. The two subscriptions made in OnInitialise() each replace a whole list whenever their
 * stream yields, and GetPayload() only reads what is there.
 */
#include "store_tracking_data_provider.h"

#include "api/records/card_data.h"
#include "api/records/store.h"
#include "engine/reactive/reactive.h"
#include "engine/text/format.h"
#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/store_item_model.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {

void StoreTrackingDataProvider::OnInitialise() {
  const auto keep_store = [this](const std::vector<Shared<const StoreItemModel>>& items) {
    Json::List ids;
    for (const auto& item : items) ids.push_back(item->id);
    available_store_items_ = std::move(ids);
  };
  const auto keep_card_shop = [this](const Shared<const CardShopItemsResponse>& shop) {
    Json::List ids;
    for (const CardShopItem& item : shop->shop_items) {
      // The slot keeps two offers of one character apart: character "abc" in slot 2 becomes
      // "card_shop_abc_2".
      ids.push_back(Format("card_shop_{0}_{1}", item.character->id, item.slot_index));
    }
    available_card_shop_items_ = std::move(ids);
  };
  store_service_->StoreVisibleItems().Subscribe(keep_store).AddTo(Lifetime());
  game_state_repository_->CardShopItems().Subscribe(keep_card_shop).AddTo(Lifetime());
}

// Never waits. A null list means that nothing has come yet, an empty one that the last answer had
// no items.
Json::Object StoreTrackingDataProvider::GetPayload() const {
  return {{"shop_products", available_store_items_}, {"card_shop_products", available_card_shop_items_}};
}

}  // namespace OrvikGames::Tamsic
