#pragma once

#include "foundation/views/view_model.h"
#include "frontend/store/shop/shop_models.h"

namespace OrvikGames::Tamsic {

class Button;
class Clock;
class IDialog;
class LocalisedText;
class LocalisedTimestamp;
class StoreContentStripViewModel;
class StoreItemPictureViewModel;

// Shows something of the shop from near, and sells it. The dialog closes when it is bought, and when the offer ends.
class StoreItemPreviewViewModel final : public ViewModelOf<StoreItemPreviewModel> {
 public:
  static void Describe(Fields<StoreItemPreviewViewModel>& fields);

 private:
  void OnStart() override;
  void OnEnable() override;
  void OnModelChanged() override;

  void ShowPurchaseButton() const;
  void CloseAtEnd();
  void Purchase();
  void EndPurchase(const Shared<IDialog>& dialog, bool has_failed);

  Need<const Clock> clock_{this};

  Ref<StoreItemPictureViewModel> picture_;
  Ref<LocalisedText> title_text_, description_text_, secondary_description_text_, price_text_;
  Ref<StoreContentStripViewModel> store_content_strip_;
  Ref<SceneObject> count_down_layout_;
  Ref<LocalisedTimestamp> count_down_text_;
  Ref<Button> purchase_button_;

  // The purchase goes on when its dialog has closed, and the next dialog has the same view.
  bool is_purchasing_ = false;
  // Until that dialog has gone.
  bool is_purchased_ = false;
  SubscriptionSlot end_;
};

}  // namespace OrvikGames::Tamsic
