/*
 * Supplies a grid with shop cells on demand: for an index it takes a free cell, or else one from
 * the pool, and lets it follow the model at that place. Cells that leave are only marked as free
 * until the exchange ends, so they can be used again within it. SetModels has to come first, as it
 * finds the pool and fills the models that the cells follow.
 */
#include "shop_item_row.h"

#include <algorithm>

#include "engine/layout/layouts.h"
#include "engine/scene/links.h"
#include "ui/lists/grid_layout_group_optimised.h"

namespace OrvikGames::Tamsic {

ShopItemRow::~ShopItemRow() {
  if (grid_) grid_->Leave(*this);
}

void ShopItemRow::Describe(Fields<ShopItemRow>& fields) {
  fields("cells", &ShopItemRow::cells_id_);
}

void ShopItemRow::Declare(ComponentRules& rules) {
  rules.OnlyOne<ShopItemRow>().Needs<GridLayoutGroupOptimised>();
}

void ShopItemRow::OnInitialise() {
  grid_ = Object().GetComponent<GridLayoutGroupOptimised>();
}

// How many fit side by side is known once the row has its own place. Its file has room for one kind of cells.
void ShopItemRow::SetModels(const std::vector<Observable<Shared<ShopItemModel>>>& models,
                            StoreCategoryDisplayType display_type) {
  const BindingId id = cells_id_.empty() ? BindingId(display_type) : BindingId(cells_id_);
  // Looked up once and then kept, so a later call with another display type still draws from the
  // first pool.
  if (!pool_) pool_ = Object().GetContainer().Resolve<ShopItemViewModel::Pool>(id);
  models_ = models;
  layouts_->Run();
  grid_->SetChildCount(*this, static_cast<int>(models_.size()));
}

void ShopItemRow::DespawnAllItems() {
  models_.clear();
  grid_->SetChildCount(*this, 0);
}

Vec2 ShopItemRow::InsetOf(int index) const {
  return grid_->InsetOf(index);
}

// A cell that has been at this place already has its pictures.
SceneObject* ShopItemRow::SpawnChild(int index) {
  std::erase_if(cells_, [](const Cell& cell) { return !cell.view; });
  // With free cells from places 3 and 4, a request for 4 takes the second; a request for 7 takes
  // whichever free one comes first.
  auto cell = std::ranges::find_if(cells_, [&](const Cell& c) { return c.is_free && c.index == index; });
  if (cell == cells_.end()) cell = std::ranges::find(cells_, true, &Cell::is_free);
  if (cell == cells_.end()) cell = cells_.insert(cell, {pool_->Spawn()});
  cell->index = index;
  cell->is_free = false;
  const Ref<ShopItemViewModel> view = cell->view;
  view->Follow(models_[static_cast<std::size_t>(index)]);
  return &view->Object();
}

void ShopItemRow::DespawnChild(SceneObject& item) {
  // The mark is only added here, so cells freed earlier in the same exchange stay free.
  for (Cell& cell : cells_) cell.is_free |= cell.view && &cell.view->Object() == &item;
}

void ShopItemRow::EndExchange(bool immediately) {
  std::erase_if(cells_, [&](const Cell& cell) {
    if (cell.is_free) pool_->QueueDespawn(cell.view, immediately);
    return cell.is_free;
  });
}

}  // namespace OrvikGames::Tamsic
