/*
 * Spreads the items of an offer over a fixed set of tiles and sizes the grid to the number shown.
 * The strip gives its tiles pointers into its own model, and a tile turns its item into a
 * RewardModel for the reward view. Tiles left over are hidden and release their resources.
 */
#include "store_content_strip_view_model.h"

#include <algorithm>

#include "engine/controls/button.h"
#include "engine/layout/layout_groups.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/rewards/reward_view_model.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {

void StoreContentStripItemViewModel::Describe(Fields<StoreContentStripItemViewModel>& fields) {
  using Self = StoreContentStripItemViewModel;
  fields("reward", &Self::reward_)("background", &Self::background_);
  fields("rarityIdToColourMapping", &Self::rarity_id_to_colour_mapping_);
  fields("infoIcon", &Self::info_icon_)("showGachaButton", &Self::show_gacha_button_);
}

void StoreContentStripItemViewModel::OnStart() {
  const auto explain = [this] {
    // Read at the press, as OnStart() subscribes once for whatever models follow. The check is
    // needed because the tile may have no model and the pool contents are optional.
    const Shared<StoreContentStripItemModel> item = Model();
    if (item && item->gacha_pool_contents) item->on_show_gacha_pool_contents_clicked(*item->gacha_pool_contents);
  };
  show_gacha_button_->Clicked().Subscribe(explain).AddTo(Lifetime());
}

void StoreContentStripItemViewModel::OnModelChanged() {
  const StoreContentStripItemModel& item = *Model();
  reward_->SetModel(std::make_shared<RewardModel>(RewardModel{.reward_type = item.reward_type,
                                                              .asset_id = item.asset_id,
                                                              .amount = item.amount,
                                                              .always_show_amount = true,
                                                              .rarity = item.rarity,
                                                              .is_new_card = item.is_new_card}));
  // The mapping is optional; without it the background keeps its colour.
  if (rarity_id_to_colour_mapping_) {
    background_->SetColour(rarity_id_to_colour_mapping_->GetColourForId(NameOf(item.rarity)));
  }
  // Any other press is for what lies around.
  const bool has_contents = item.gacha_pool_contents && !item.gacha_pool_contents->character_ids.empty();
  // An empty pool is treated like a missing one.
  info_icon_->SetActive(has_contents);
  show_gacha_button_->SetEnabled(has_contents);
}

void StoreContentStripItemViewModel::UnloadResources() const {
  reward_->UnloadResources();
}

void StoreContentStripViewModel::Describe(Fields<StoreContentStripViewModel>& fields) {
  using Self = StoreContentStripViewModel;
  fields("stripItems", &Self::strip_items_)("gridLayout", &Self::grid_layout_);
  fields("cellSizePerNumItems", &Self::cell_size_per_num_items_);
}

void StoreContentStripViewModel::OnModelChanged() {
  std::vector<StoreContentStripItemModel>& items = Model()->items;
  // Items beyond the last tile are dropped with a warning.
  if (items.size() > strip_items_.size()) {
    logger_->WarningFormat("StoreContentViewModel::OnModelChanged Too many items for the strip in {0}",
                           Object().Name());
  }
  const std::size_t shown = std::min(items.size(), strip_items_.size());
  for (std::size_t i = 0; i < strip_items_.size(); ++i) {
    strip_items_[i]->Object().SetActive(i < shown);
    if (i < shown) {
      // Shares ownership of the whole strip model while pointing at one item, so the item can't be
      // freed under the tile. The vector must not grow afterwards, or the pointer would dangle.
      strip_items_[i]->SetModel({Model(), &items[i]});
    } else {
      strip_items_[i]->UnloadResources();
    }
  }
  if (shown == 0 || cell_size_per_num_items_.empty()) return;
  // The size for n tiles is at n - 1, and larger counts use the last one: with 3 sizes, 2 tiles
  // take index 1 and 5 tiles index 2.
  grid_layout_->SetCellSize(cell_size_per_num_items_[std::min(shown, cell_size_per_num_items_.size()) - 1]);
}

void StoreContentStripViewModel::UnloadResources() const {
  for (const Ref<StoreContentStripItemViewModel>& item : strip_items_) item->UnloadResources();
}

}  // namespace OrvikGames::Tamsic
