#pragma once

#include <vector>

#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/store_item_model.h"

namespace OrvikGames::Tamsic {

// The store as the last answer lays it out.
struct StoreCatalogue {
  StoreCatalogue() = default;
  // Without the cards there is nothing to sell yet.
  StoreCatalogue(const StoreItemsResponse& store, const CardData& cards, IGameLogger& logger);

  StoreItemModels items, visible_items;
  StoreCategoryModels categories;
  std::vector<StoreTab> tabs;
};

}  // namespace OrvikGames::Tamsic
