/*
 * Shows the chosen tab of the shop as shelves, finds the places that others want to scroll to, and
 * reports new offers that have rested in view. A new model and a change of tab both go through
 * Draw, which fills the pooled shelves and tabs and then signals that it is done. A request
 * becomes a goal, then a place, then a depth; while there are no categories, the goal waits in
 * awaited_ for OnModelChanged. After drawing, the layout has to run before a depth is measured.
 */
#include "shop_screen.h"

#include <algorithm>

#include "engine/animation/animation.h"
#include "engine/layout/layouts.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/text/letter_case.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/navigation/i_frontend_controller.h"
#include "frontend/store/shop/i_store_service.h"
#include "ui/lists/base_scroll_rect.h"
#include "ui/mappings/scroll_targets.h"

#include "shop_item_view_model.h"

namespace OrvikGames::Tamsic {
namespace {

// An offer has been seen once it has rested in view for so long.
constexpr Duration time_to_look = 300ms;

// Above a cell that somebody is led to: the badge on its corner is seen too.
constexpr float room_for_badge = 32;

// Not even a part of it is hidden by the edge of a view around it, such as the strip of the menu's pages.
bool IsWhollyInView(const SceneObject& object) {
  // Corner 0 holds the smallest x and y, corner 2 the largest. Every scroll view up the chain has
  // to contain both, so a cell that its shelf shows in full still fails while the page around it
  // is half scrolled away. Without a scroll view around it, an object counts as in view.
  const auto corners = object.WorldCorners();
  for (const SceneObject* parent = &object; parent; parent = parent->Parent()) {
    const ScrollView* const view = parent->GetComponent<ScrollView>();
    if (!view) continue;
    const auto edges = view->Viewport().WorldCorners();
    if (corners[0].x < edges[0].x || corners[0].y < edges[0].y) return false;
    if (corners[2].x > edges[2].x || corners[2].y > edges[2].y) return false;
  }
  return true;
}

// Compared by content, because an update can bring another model object for the same shelf.
bool IsSameShelf(const ShopScreenCategoryModel& one, const ShopScreenCategoryModel& other) {
  return one.id == other.id && one.tab_id == other.tab_id && one.heading_model->title == other.heading_model->title;
}

}  // namespace

void ShopScreen::Describe(Fields<ShopScreen>& fields) {
  fields("storeContent", &ShopScreen::store_content_)("loadingContent", &ShopScreen::loading_content_);
  fields("itemContainer", &ShopScreen::item_container_)("subTabContainer", &ShopScreen::sub_tab_container_);
  fields("scrollRect", &ShopScreen::scroll_rect_)("subtabScrollRect", &ShopScreen::subtab_scroll_rect_);
  fields("contentAnimation", &ShopScreen::content_animation_);
  fields("storeIdToScrollTargetMapping", &ShopScreen::store_id_to_scroll_target_mapping_);
  fields("ctaScrollDefinition", &ShopScreen::cta_scroll_definition_);
}

void ShopScreen::OnStart() {
  FollowSight();
}

// --- Its tabs and shelves

void ShopScreen::OnModelChanged() {
  // The tab and the shelf in sight have to be noted before Draw, which can change both. If the tab
  // had to change, the page starts from its top.
  const std::string tab_id = selected_tab_id_;
  const auto [shelf, beyond] = ShelfInSight();
  Draw();
  layouts_->Run();
  ScrollTabsToSelected();
  if (selected_tab_id_ != tab_id) scroll_rect_->ScrollTo(0);
  for (const auto& category : categories_.All()) {
    // A shelf that began 30 above the edge and now lies at 250 is scrolled to 280, so the same
    // part of it stays at the edge.
    if (shelf && IsSameShelf(*category->Model(), *shelf)) scroll_rect_->ScrollTo(DepthOf(*category) + beyond);
  }
  // This comes last, so that a waiting goal wins over the restored position. It is used up by this
  // one attempt, even if its place is not found.
  if (!awaited_ || Model()->categories.empty()) return;
  if (const auto depth = TurnTo(*std::exchange(awaited_, {}))) scroll_rect_->ScrollTo(*depth);
}

// At the upper edge of the window, and how much of it lies beyond that. Whatever comes and goes further up, the player
// finds it where it was.
auto ShopScreen::ShelfInSight() const -> std::pair<Shared<ShopScreenCategoryModel>, float> {
  // The last shelf that began above the edge wins, which relies on their order from top to bottom.
  // Scrolled to 280, with shelves at 0, 250 and 600, this gives the second one and 30. At the very
  // top there is none, and the shelf is null.
  const float scrolled = scroll_rect_->ContentPosition().y;
  std::pair<Shared<ShopScreenCategoryModel>, float> shelf;
  for (const auto& category : categories_.All()) {
    const float beyond = scrolled - DepthOf(*category);
    if (beyond > 0) shelf = {category->Model(), beyond};
  }
  return shelf;
}

void ShopScreen::SwitchSelectedTab(const std::string& tab_id) {
  // Kept even while there is no model, so that the first Draw can open this tab. Movement is
  // stopped before the jump to the top, or it would carry the new tab away from there.
  selected_tab_id_ = tab_id;
  menu_->StopScrolling();
  scroll_rect_->StopMovement();
  scroll_rect_->ScrollTo(0);
  if (!Model()) return;
  Draw();
  content_animation_->Play();
}

void ShopScreen::Draw() {
  const bool has_content = !Model()->categories.empty();
  store_content_->SetActive(has_content);
  loading_content_->SetActive(!has_content);
  if (!has_content) return;
  // A tab that has no shelves gives way to that of the first category, which exists because of the
  // return above.
  if (CategoriesOf(selected_tab_id_).empty()) selected_tab_id_ = Model()->categories.front()->tab_id;

  categories_.Show(*category_pool_, *item_container_, CategoriesOf(selected_tab_id_));
  for (const auto& category : categories_.All()) category->ShowRefreshTime(Model()->card_shop_refresh_time);
  sub_tabs_.Show(*sub_tab_pool_, *sub_tab_container_, Model()->tabs);
  for (const auto& tab : sub_tabs_.All()) tab->SetSelected(tab->Model()->id == selected_tab_id_);
  // Sent last, when the cells are in place: it starts the wait before seen offers are reported,
  // even if the player moves nothing.
  drawn_.OnNext({});
}

auto ShopScreen::CategoriesOf(const std::string& tab_id) const -> Categories {
  Categories categories;
  std::ranges::copy_if(Model()->categories, std::back_inserter(categories),
                       [&](const auto& category) { return category->tab_id == tab_id; });
  return categories;
}

void ShopScreen::ScrollTabsToSelected() {
  const auto selected = std::ranges::find(Model()->tabs, selected_tab_id_, &ShopSubTabModel::id);
  const auto count = std::ssize(Model()->tabs);
  // A single tab has nowhere to scroll, and would make the divisor below zero.
  if (count < 2 || selected == Model()->tabs.end()) return;
  const auto index = selected - Model()->tabs.begin();
  // Spreads the tabs evenly from 0 to 1: the third of five has index 2, and 2 / 4 gives 0.5.
  subtab_scroll_rect_->SetNormalisedPosition(Axis::Horizontal,
                                             static_cast<float>(index) / static_cast<float>(count - 1));
}

// --- Its places

std::optional<float> ShopScreen::TurnTo(const ScrollTargetDefinition& definition) {
  // A new request replaces a goal that still waits, even if it leads to none itself. While the
  // shop is not open the caller gets no depth, and OnModelChanged does the scrolling later.
  awaited_ = GoalOf(definition);
  const bool is_open = Model() && !Model()->categories.empty();
  return is_open && awaited_ ? TurnTo(*std::exchange(awaited_, {})) : std::nullopt;
}

auto ShopScreen::GoalOf(const ScrollTargetDefinition& definition) const -> std::optional<Goal> {
  // This definition and those of the mapping are told by their address, not by their content, so
  // the caller has to pass the very object that this screen refers to.
  if (&definition == cta_scroll_definition_.get()) return Goal{Goal::NewOffer};
  if (!definition.thing.empty()) return Goal{Goal::Offer, definition.thing};
  if (!store_id_to_scroll_target_mapping_) return std::nullopt;
  for (const auto& [id, place] : store_id_to_scroll_target_mapping_->id_to_scroll_target) {
    if (place.get() == &definition) return Goal{Goal::Shelf, id};
  }
  return std::nullopt;
}

std::optional<float> ShopScreen::TurnTo(const Goal& goal) {
  const std::optional<Place> place = PlaceOf(goal);
  if (!place) return std::nullopt;
  // Only shelves of the selected tab are drawn, so another tab has to be opened before the loop
  // below can find the shelf and measure it.
  if (place->category->tab_id != selected_tab_id_) SwitchSelectedTab(place->category->tab_id);
  layouts_->Run();
  ScrollTabsToSelected();
  for (const auto& category : categories_.All()) {
    if (category->Model() == place->category) return DepthOf(*category, place->cell);
  }
  return std::nullopt;
}

// On the chosen tab, or else on the first one that has it.
auto ShopScreen::PlaceOf(const Goal& goal) const -> std::optional<Place> {
  // A copy, since the partition reorders it. With the shelves A1, B1, A2, B2 and tab B chosen, the
  // search runs through B1, B2, A1, A2, as each part keeps its order.
  Categories categories = Model()->categories;
  std::ranges::stable_partition(categories, [&](const auto& category) { return category->tab_id == selected_tab_id_; });
  const auto is_meant = [&](const Observable<Shared<ShopItemModel>>& cell) {
    // A cell without a model yet is passed over. An offer is found by its own id or by the id of
    // its picture.
    const Shared<ShopItemModel> item = PresentValue(cell).value_or(nullptr);
    if (!item || goal.kind == Goal::NewOffer) return item && item->show_cta;
    return item->item_id == goal.id || item->asset_id == goal.id;
  };
  for (const auto& category : categories) {
    if (goal.kind == Goal::Shelf) {
      // Only the category's name is lowered here, so the ids in the mapping have to be in lower
      // case already.
      if (LowerCased(std::string(NameOf(category->id))) == goal.id) return Place{category, {}};
      continue;
    }
    if (goal.kind == Goal::NewOffer && !HasNews(category->tab_id)) continue;
    const auto cell = std::ranges::find_if(category->item_models, is_meant);
    if (cell != category->item_models.end()) return Place{category, cell - category->item_models.begin()};
  }
  return std::nullopt;
}

// Tells it without making the tab's cells.
bool ShopScreen::HasNews(const std::string& tab_id) const {
  const auto tab = std::ranges::find(Model()->tabs, tab_id, &ShopSubTabModel::id);
  return tab != Model()->tabs.end() && PresentValue((*tab)->show_cta).value_or(false);
}

// From the top of all shelves.
float ShopScreen::DepthOf(const ShopCategoryViewModel& category, std::optional<int> cell) const {
  const SceneObject& content = *scroll_rect_->Content();
  // Local y grows upwards, so the depth is the top of the content less the corner's y. With the
  // top at 0 and a corner at -400 that is 400 for a heading, and 368 for a cell, which leaves 32
  // for the badge.
  return content.GetRect().Max().y - content.WorldToLocal(category.CornerOf(cell)).y - (cell ? room_for_badge : 0);
}

// --- What the player has seen of it

// However he came there: on the wheel of a mouse, with a swipe, or by a message. A video can also become new while he
// looks at it.
void ShopScreen::FollowSight() {
  (Merge(menu_->IsAtRest() | ToUnit(), scroll_rect_->Changed() | ToUnit(), drawn_, store_->TabCTAValue() | ToUnit()) |
   Debounce(time_to_look))
      .Subscribe([this] { ReportSeenOffers(); })
      .AddTo(Lifetime());
}

void ShopScreen::ReportSeenOffers() const {
  // Nothing counts as seen while the menu moves; its coming to rest starts the wait anew.
  if (!Model() || !PresentValue(menu_->IsAtRest()).value_or(false)) return;
  std::vector<std::string> seen;
  // Goes by the cells and not by the model, since only an existing cell has corners that can be
  // measured.
  for (const ShopItemViewModel* const cell : item_container_->FindAllBelow<ShopItemViewModel>()) {
    if (cell->Model() && cell->Model()->show_cta && IsWhollyInView(cell->Object())) {
      seen.push_back(cell->Model()->item_id);
    }
  }
  if (!seen.empty()) Model()->on_shop_cta_visible(seen);
}

}  // namespace OrvikGames::Tamsic
