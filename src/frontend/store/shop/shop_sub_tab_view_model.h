/*
 * Declares the view of a tab, whose mark follows a stream, and the pool that such views go back
 * to.
 */
#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "frontend/store/shop/shop_models.h"

namespace OrvikGames::Tamsic {

class Button;
class LocalisedText;

// Leads to one part of the shop.
class ShopSubTabViewModel final : public ViewModelOf<ShopSubTabModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<ShopSubTabViewModel> {
    // Ends the subscription to the old model's stream, which could otherwise still switch cta_ on
    // a tab that waits in the pool.
    void OnDespawned(ShopSubTabViewModel& tab) override { tab.following_.Clear(); }
  };

  static void Describe(Fields<ShopSubTabViewModel>& fields);

  void SetSelected(bool selected) { selected_image_->SetActive(selected); }

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> title_;
  Ref<SceneObject> selected_image_, cta_;
  Ref<Button> select_button_;
  SubscriptionSlot following_;
};

}  // namespace OrvikGames::Tamsic
