#include "frontend/store/shop/install.h"

#include "engine/scene/installation.h"
#include "frontend/store/shop/price_label.h"
#include "frontend/store/shop/purchase_store_item.h"

#include "not_enough_currency_view_model.h"
#include "store_item_preview_data_provider.h"
#include "store_tracking_data_provider.h"

namespace OrvikGames::Tamsic {

void InstallShop(Installation& game) {
  game.Components<NotEnoughCurrencyViewModel, PriceLabelViewModel, StoreItemPreviewDataProvider,
                  StoreTrackingDataProvider>();
  game.Components<PurchaseStoreItem>();
}

}  // namespace OrvikGames::Tamsic
