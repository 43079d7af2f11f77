#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "frontend/store/shop/shop_models.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class ICollectionService;
class IDialogService;
class StoreItemPreviewDataProvider;
class StorePurchases;
class TextTables;

// Lets the player look at what the shop sells, from near: what it is, what is inside, and at which chance.
class StorePreviews final : public HasNeeds {
 public:
  // Something that asks for no confirmation is bought at once.
  Observable<Unit> Preview(const Shared<const StoreItemModel>& item);
  void Preview(const CardShopItem& item, Instant refresh_time);
  // What the dialog shows: now, then at each change.
  Observable<Shared<StoreItemPreviewModel>> ModelsOf(const Shared<const StoreItemModel>& item);
  Observable<Shared<StoreItemPreviewModel>> ModelsOf(const CardShopItem& item, Instant refresh_time);

  // What the item gives. Packs among its rewards come first, where they are asked for.
  StoreContentStripModel StripOf(const StoreItemModel& item, bool show_full_rewards);
  // Those of the player's cards that have these ids: now, then when one of them has changed.
  Observable<CharacterModels> CardsWith(const std::vector<std::string>& ids) const;

 private:
  // `describe` tells the reports what is being shown.
  void Show(const char* content, const Observable<Shared<StoreItemPreviewModel>>& models,
            std::function<void(StoreItemPreviewDataProvider&)> describe);
  void ShowPoolContents(const ShopGachaPoolContentsModel& contents);

  Need<GameStateRepository> repository_{this};
  Need<ICollectionService> collection_{this};
  Need<IDialogService> dialogs_{this};
  Need<StorePurchases> purchases_{this};
  Need<TextTables> texts_{this};
};

}  // namespace OrvikGames::Tamsic
