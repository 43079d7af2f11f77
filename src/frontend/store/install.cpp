#include "frontend/store/install.h"

#include "engine/scene/installation.h"

#include "gacha_service.h"
#include "not_enough_currency_view_model.h"
#include "store_item_preview_data_provider.h"
#include "store_tracking_data_provider.h"

namespace OrvikGames::Tamsic {

void InstallStore(Installation& game) {
  game.Single<GachaService>().As<IGachaService>();
  game.Components<NotEnoughCurrencyViewModel, StoreItemPreviewDataProvider, StoreTrackingDataProvider>();
}

}  // namespace OrvikGames::Tamsic
