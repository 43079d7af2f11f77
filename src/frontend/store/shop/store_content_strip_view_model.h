#pragma once

#include <vector>

#include "foundation/views/view_model.h"
#include "frontend/store/shop/shop_models.h"

namespace OrvikGames::Tamsic {

class Button;
class GridLayoutGroup;
class IGameLogger;
class Image;
class RewardViewModel;
struct IdToColourMapping;

// One thing that an offer gives. If that is drawn from a pool of cards, a press tells which.
class StoreContentStripItemViewModel final : public ViewModelOf<StoreContentStripItemModel> {
 public:
  static void Describe(Fields<StoreContentStripItemViewModel>& fields);

  void UnloadResources() const;

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<RewardViewModel> reward_;
  Ref<Image> background_;
  Shared<const IdToColourMapping> rarity_id_to_colour_mapping_;
  Ref<SceneObject> info_icon_;
  Ref<Button> show_gacha_button_;
};

// What an offer gives, on as many tiles as the file has: <include file="shop/contentStrip"/>.
class StoreContentStripViewModel final : public ViewModelOf<StoreContentStripModel> {
 public:
  static void Describe(Fields<StoreContentStripViewModel>& fields);

  void UnloadResources() const;

 private:
  void OnModelChanged() override;

  Need<IGameLogger> logger_{this};
  std::vector<Ref<StoreContentStripItemViewModel>> strip_items_;
  Ref<GridLayoutGroup> grid_layout_;
  // For one tile, for two, and so on.
  std::vector<Vec2> cell_size_per_num_items_;
};

}  // namespace OrvikGames::Tamsic
