#include "frontend/store/shop/install.h"

#include "engine/scene/installation.h"

#include "not_enough_currency_view_model.h"
#include "shop_cta_controller.h"
#include "shop_screen_models.h"
#include "shop_videos.h"
#include "store_item_preview_data_provider.h"
#include "store_previews.h"
#include "store_purchases.h"
#include "store_service.h"
#include "store_tracking_data_provider.h"
#include "store_updates.h"

namespace OrvikGames::Tamsic {

void InstallShop(Installation& game) {
  game.Single<StoreService>().As<IStoreService>();
  game.Single<ShopScreenModels>();
  game.Single<ShopVideos>();
  game.Single<StorePreviews>();
  game.Single<StorePurchases>();
  game.Single<StoreUpdates>();
  game.PerRequest(&IStoreService::CreateShopScreenModel).WithId("ShopScreen");
  game.Components<NotEnoughCurrencyViewModel, ShopCTAController, StoreItemPreviewDataProvider,
                  StoreTrackingDataProvider>();
}

}  // namespace OrvikGames::Tamsic
