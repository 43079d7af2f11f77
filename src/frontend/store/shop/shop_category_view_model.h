#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "frontend/store/shop/shop_models.h"

namespace OrvikGames::Tamsic {

class IGameLogger;
class ShopItemRow;
class StoreListHeadingViewModel;
class TimerHeadingViewModel;

// A shelf of the shop: a heading, the cells in lines of their own kind, and for the card shop when it changes.
class ShopCategoryViewModel final : public ViewModelOf<ShopScreenCategoryModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<ShopCategoryViewModel> {
    void OnDespawned(ShopCategoryViewModel& category) override { category.Clear(); }
  };

  static void Describe(Fields<ShopCategoryViewModel>& fields);

  // Few cells, all of one kind.
  bool IsShort() const { return Model() && RowFor(*Model()) == purse_row_; }

  void ShowRefreshTime(const Shared<TimerHeadingModel>& time);
  // The upper left one of a cell, or without one of all, in the world.
  Vec3 CornerOf(std::optional<int> cell) const;

 private:
  void OnModelChanged() override;

  Ref<ShopItemRow> RowFor(const ShopScreenCategoryModel& category) const;
  void Clear();

  Need<IGameLogger> logger_{this};
  Ref<StoreListHeadingViewModel> heading_;
  Ref<ShopItemRow> item_row_, large_item_row_, purse_row_;
  Ref<TimerHeadingViewModel> timer_heading_;
};

}  // namespace OrvikGames::Tamsic
