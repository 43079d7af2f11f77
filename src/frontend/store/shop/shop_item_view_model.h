#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "frontend/store/shop/shop_models.h"

namespace OrvikGames::Tamsic {

class Button;
class Clock;
class DownloadedSprite;
class IDialogService;
class Image;
class LocalisedText;
class LocalisedTimestamp;
class PriceLabelViewModel;
class ProgressBar;
class RewardViewModel;
class StoreContentStripViewModel;
class TextTables;
struct IdToColourMapping;

// A cell of the shop: one thing to buy, or to watch a video for. There is a large one and a small one, whose files
// leave out what they have no room for.
class ShopItemViewModel final : public ViewModelOf<ShopItemModel> {
 public:
  // One for each StoreCategoryDisplayType, which is its id.
  class Pool final : public CustomComponentMemoryPool<ShopItemViewModel> {
    void OnDespawned(ShopItemViewModel& cell) override { cell.Forget(); }
  };

  static void Describe(Fields<ShopItemViewModel>& fields);

  // Shows these models from now on, and nothing until there is one.
  void Follow(const Observable<Shared<ShopItemModel>>& models);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  void ShowTexts();
  void ShowPictures();
  void ShowContents();
  void ShowTimes();
  void ShowProgress();
  void Press() const;
  void Forget();

  Need<const Clock> clock_{this};
  Need<const TextTables> texts_{this};
  Need<IDialogService> dialogs_{this};

  Ref<LocalisedText> title_text_, description_text_, price_text_;
  Ref<SceneObject> badge_layout_, additional_text_layout_;
  Ref<LocalisedText> badge_text_, additional_text_;
  Ref<Button> purchase_button_, show_promotion_button_;
  // The banner behind it all, and the main thing that it gives.
  Ref<DownloadedSprite> background_;
  Ref<SceneObject> background_overlay_;
  Ref<RewardViewModel> main_reward_;
  // These shine in the colour of its rarity.
  std::vector<Ref<Image>> glow_images_;
  Shared<const IdToColourMapping> rarity_colours_;
  // Until it begins, or else until it ends.
  Ref<SceneObject> count_down_panel_;
  Ref<LocalisedTimestamp> count_down_text_;
  Ref<SceneObject> cta_notification_, new_banner_, locked_panel_;
  Ref<LocalisedText> rank_unlock_label_;
  // How much it gives, or all that it gives.
  Ref<SceneObject> item_number_panel_;
  Ref<PriceLabelViewModel> item_price_label_;
  Ref<LocalisedText> item_number_bonus_text_;
  Ref<StoreContentStripViewModel> store_content_strip_;
  Ref<SceneObject> upgrade_progress_panel_;
  Ref<LocalisedText> upgrade_text_;
  Ref<ProgressBar> upgrade_progress_slider_;

  SubscriptionSlot models_, opening_;
  bool has_model_ = false;
};

}  // namespace OrvikGames::Tamsic
