/*
 * Tells the installation which services, components and pools the shop is made of. Services are
 * bound once for the game, views are registered as components, and the tiles and cells that come
 * in numbers get pools with the name of their layout. The shop screen has a function of its own,
 * which InstallShop calls last.
 */
#include "frontend/store/shop/install.h"

#include "engine/scene/installation.h"
#include "frontend/store/shop/pressed_pack.h"
#include "frontend/store/shop/price_label.h"
#include "frontend/store/shop/purchase_store_item.h"

#include "drop_odds_views.h"
#include "not_enough_currency_view_model.h"
#include "shop_category_view_model.h"
#include "shop_cta_controller.h"
#include "shop_item_row.h"
#include "shop_item_view_model.h"
#include "shop_screen.h"
#include "shop_screen_models.h"
#include "shop_shelves.h"
#include "shop_sub_tab_view_model.h"
#include "shop_videos.h"
#include "store_content_strip_view_model.h"
#include "store_headings.h"
#include "store_item_picture_view_model.h"
#include "store_item_preview_data_provider.h"
#include "store_item_preview_view_model.h"
#include "store_previews.h"
#include "store_purchases.h"
#include "store_service.h"
#include "store_tracking_data_provider.h"
#include "store_updates.h"

namespace OrvikGames::Tamsic {
namespace {

// A screen full of cells, with those that are made ahead around it.
void InstallShopScreen(Installation& game) {
  using CellPool = ShopItemViewModel::Pool;
  game.Components<PriceLabelViewModel, ShopCategoryViewModel, ShopItemRow, ShopItemViewModel, ShopScreen, ShopShelves,
                  ShopSubTabViewModel, StoreContentStripItemViewModel, StoreContentStripViewModel,
                  StoreListHeadingViewModel, TimerHeadingViewModel>();
  // Made ahead, so the screen need not build any while it shows no more than 3 categories and 4
  // sub-tabs.
  BindPool<ShopCategoryViewModel::Pool>(game, "shop/category", {.initial_size = 3});
  BindPool<ShopSubTabViewModel::Pool>(game, "shop/subTab", {.initial_size = 4});
  // All three bind the same type of pool, so the ids are what tells them apart, and whoever needs
  // one has to ask with the same id. Together they make 18 + 6 + 8 = 32 cells ahead.
  BindPool<CellPool>(game, "shop/smallItem", {.initial_size = 18}).WithId(StoreCategoryDisplayType::Single);
  BindPool<CellPool>(game, "shop/largeItem", {.initial_size = 6}).WithId(StoreCategoryDisplayType::Large);
  BindPool<CellPool>(game, "shop/purse", {.initial_size = 8}).WithId("purses");
}

}  // namespace

void InstallShop(Installation& game) {
  // Bound as its interface, so that others, such as NotEnoughCurrencyViewModel, depend on
  // IStoreService alone.
  game.Single<StoreService>().As<IStoreService>();
  game.Single<PressedPack>();
  game.Single<ShopScreenModels>();
  game.Single<ShopVideos>();
  game.Single<StorePreviews>();
  game.Single<StorePurchases>();
  game.Single<StoreUpdates>();
  game.PerRequest(&IStoreService::CreateShopScreenModel).WithId("ShopScreen");
  game.Components<NotEnoughCurrencyViewModel, ShopCTAController, StoreItemPreviewDataProvider,
                  StoreTrackingDataProvider>();
  game.Components<PurchaseStoreItem, ShopDropChanceViewModel, ShopGachaPoolContentsViewModel,
                  ShopItemDropRatesViewModel, ShopPoolCardViewModel, StoreItemPictureViewModel,
                  StoreItemPreviewViewModel>();
  // The tiles of the list of odds; unlike for the screen, no initial size is asked for.
  BindPool<ShopPoolCardViewModel::Pool>(game, "shop/poolCard");
  InstallShopScreen(game);
}

}  // namespace OrvikGames::Tamsic
