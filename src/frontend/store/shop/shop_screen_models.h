#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "frontend/store/shop/shop_models.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class IConfigService;
class IDialogService;
class IErrorService;
class ILoadingCounter;
class ShopVideos;
class StorePreviews;
class TextTables;
struct StoreCatalogue;
struct StoreCategoryModel;

// Makes the models of the shop's screen. Its cells are streams, so nobody makes those of a tab that is not shown.
class ShopScreenModels final : public IDisposable, public HasNeeds {
 public:
  using Cell = Observable<Shared<ShopItemModel>>;

  Observable<Shared<ShopScreenModel>> Create(const Observable<Shared<const StoreCatalogue>>& catalogues,
                                             const Delegate<const std::vector<std::string>&>& on_shop_cta_visible);
  Cell CreateCell(const Shared<const StoreItemModel>& item);

  void Dispose() override { actions_.Dispose(); }

 private:
  // What the rows show beside the store's own items.
  struct Stock {
    std::vector<AdPlacement> videos;
    Shared<const CardShopItemsResponse> card_shop;
    bool is_card_shop_enabled = false;
  };

  // Null for one that has nothing to show.
  Shared<ShopScreenCategoryModel> CreateCategory(const StoreCategoryModel& category, const Stock& stock);
  Cell CreateCell(const CardShopItem& item, Instant refresh_time);
  Cell CreateCell(const AdPlacement& placement);
  // Whether something in the tab is new to the player.
  Observable<bool> HasNews(const std::string& tab_id, const StoreCatalogue& catalogue, const Stock& stock) const;

  void Run(const Observable<Unit>& action);
  void ShowPromotion(const StoreItemModel& item);

  Need<GameStateRepository> repository_{this};
  Need<IConfigService> config_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};
  Need<ILoadingCounter> loading_{this};
  Need<ShopVideos> videos_{this};
  Need<StorePreviews> previews_{this};
  Need<TextTables> texts_{this};
  Need<const Clock> clock_{this};

  Subscriptions actions_;
};

}  // namespace OrvikGames::Tamsic
