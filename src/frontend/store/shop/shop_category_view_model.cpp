/*
 * Shows one category of the shop by giving its cells to one of three rows, chosen from the display
 * type and the category id. That choice is made anew from the model whenever it is needed, not
 * stored, so filling the rows and locating a cell agree. The refresh time and the corner of a cell
 * are read against the current model, so one must be set before either is asked for.
 */
#include "shop_category_view_model.h"

#include "engine/scene/links.h"
#include "foundation/logging/i_game_logger.h"

#include "shop_item_row.h"
#include "store_headings.h"

namespace OrvikGames::Tamsic {

void ShopCategoryViewModel::Describe(Fields<ShopCategoryViewModel>& fields) {
  using Self = ShopCategoryViewModel;
  fields("heading", &Self::heading_)("itemRow", &Self::item_row_)("largeItemRow", &Self::large_item_row_);
  fields("purseRow", &Self::purse_row_)("timerHeading", &Self::timer_heading_);
}

void ShopCategoryViewModel::OnModelChanged() {
  const ShopScreenCategoryModel& category = *Model();
  heading_->SetModel(category.heading_model);
  const Ref<ShopItemRow> row = RowFor(category);
  if (!row) {
    logger_->ErrorFormat("Unhandled display type: {0} for store category: {1}!", NameOf(category.display_type),
                         category.heading_model->title);
  }
  // Rows that are not chosen are emptied as well as hidden, since this object may have shown
  // another category before. With no row for the display type, this clears and hides all three.
  for (const Ref<ShopItemRow>& other : {item_row_, large_item_row_, purse_row_}) {
    if (other != row) other->DespawnAllItems();
    other->Object().SetActive(other == row);
  }
  if (row) row->SetModels(category.item_models, category.display_type);
}

void ShopCategoryViewModel::ShowRefreshTime(const Shared<TimerHeadingModel>& time) {
  timer_heading_->Object().SetActive(Model()->is_card_shop && time);
  // A null time hides the heading but is still handed on to it.
  if (Model()->is_card_shop) timer_heading_->SetModel(time);
}

Vec3 ShopCategoryViewModel::CornerOf(std::optional<int> cell) const {
  const Ref<ShopItemRow> row = cell ? RowFor(*Model()) : nullptr;
  const SceneObject& object = row ? row->Object() : Object();
  const Vec2 inset = row ? row->InsetOf(*cell) : Vec2();
  const Rect& all = object.GetRect();
  // The y axis points up, so the inset is taken from the top: a rect from (0, 0) to (300, 200)
  // with inset (100, 50) gives (100, 150) before the conversion to world space.
  return object.LocalToWorld({all.min.x + inset.x, all.Max().y - inset.y, 0});
}

Ref<ShopItemRow> ShopCategoryViewModel::RowFor(const ShopScreenCategoryModel& category) const {
  if (category.display_type == StoreCategoryDisplayType::Large) return large_item_row_;
  if (category.display_type != StoreCategoryDisplayType::Single) return nullptr;
  // The id matters only for Single; a Large category of coins still gets the large row.
  const bool sells_currency = category.id == StoreCategoryId::Coins || category.id == StoreCategoryId::Gems;
  return sells_currency ? purse_row_ : item_row_;
}

void ShopCategoryViewModel::Clear() {
  item_row_->DespawnAllItems();
  large_item_row_->DespawnAllItems();
  purse_row_->DespawnAllItems();
}

}  // namespace OrvikGames::Tamsic
