#pragma once

#include "frontend/store/shop/shop_views.h"
#include "ui/lists/pooled_layout.h"

#include "shop_item_view_model.h"

namespace OrvikGames::Tamsic {

class GridLayoutGroupOptimised;
class Layouts;

// Of its cells only those in sight exist, and follow their models.
class ShopItemRow final : public ItemRowContainerViewModel, private IItemSource {
 public:
  ~ShopItemRow() override;

  static void Describe(Fields<ShopItemRow>& fields);
  static void Declare(ComponentRules& rules);

  void SetModels(const std::vector<Observable<Shared<ShopItemModel>>>& models,
                 StoreCategoryDisplayType display_type) override;
  void DespawnAllItems() override;

  // Of a cell, from the left and the top of the row.
  Vec2 InsetOf(int index) const;

 private:
  struct Cell {
    Ref<ShopItemViewModel> view;
    int index = 0;
    bool is_free = false;
  };

  void OnInitialise() override;

  SceneObject* SpawnChild(int index) override;
  void DespawnChild(SceneObject& item) override;
  void EndExchange(bool immediately) override;

  Need<Layouts> layouts_{this};
  Ref<GridLayoutGroupOptimised> grid_;
  // The id of the pool, in place of the display type.
  std::string cells_id_;
  Shared<ShopItemViewModel::Pool> pool_;
  std::vector<Observable<Shared<ShopItemModel>>> models_;
  // Those in the row, and for a moment those that are about to leave it.
  std::vector<Cell> cells_;
};

}  // namespace OrvikGames::Tamsic
