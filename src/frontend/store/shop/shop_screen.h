#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/reactive/subject.h"
#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"
#include "frontend/navigation/scroll_target.h"
#include "frontend/store/shop/shop_models.h"
#include "frontend/store/shop/shop_views.h"

#include "shop_category_view_model.h"
#include "shop_sub_tab_view_model.h"

namespace OrvikGames::Tamsic {

class Animation;
class BaseScrollRect;
class IFrontendController;
class IStoreService;
class Layouts;
class ScrollView;
struct IdToScrollTargetMapping;

// The shop's page in the main menu: its tabs, and the shelves of the one that is chosen.
class ShopScreen final : public ViewModelOf<ShopScreenModel, ShopScreenViewModel>, public IPlaceFinder {
 public:
  static void Describe(Fields<ShopScreen>& fields);

  void SwitchSelectedTab(const std::string& tab_id) override;
  std::optional<float> TurnTo(const ScrollTargetDefinition& place) override;

 private:
  using Categories = std::vector<Shared<ShopScreenCategoryModel>>;
  // What somebody looks for: the first new offer, the shelf of a category, or a certain cell.
  struct Goal {
    enum Kind { NewOffer, Shelf, Offer };

    Kind kind = NewOffer;
    std::string id;
  };
  // A cell of a category, or its heading.
  struct Place {
    Shared<ShopScreenCategoryModel> category;
    std::optional<int> cell;
  };

  void OnStart() override;
  void OnModelChanged() override;

  void Draw();
  Categories CategoriesOf(const std::string& tab_id) const;
  void ScrollTabsToSelected();
  std::pair<Shared<ShopScreenCategoryModel>, float> ShelfInSight() const;

  std::optional<Goal> GoalOf(const ScrollTargetDefinition& place) const;
  std::optional<Place> PlaceOf(const Goal& goal) const;
  bool HasNews(const std::string& tab_id) const;
  std::optional<float> TurnTo(const Goal& goal);
  float DepthOf(const ShopCategoryViewModel& category, std::optional<int> cell = {}) const;

  void FollowSight();
  void ReportSeenOffers() const;

  Need<IFrontendController> menu_{this};
  Need<IStoreService> store_{this};
  Need<Layouts> layouts_{this};
  Need<ShopCategoryViewModel::Pool> category_pool_{this};
  Need<ShopSubTabViewModel::Pool> sub_tab_pool_{this};

  Ref<SceneObject> store_content_, loading_content_, item_container_, sub_tab_container_;
  Ref<BaseScrollRect> scroll_rect_;
  Ref<ScrollView> subtab_scroll_rect_;
  Ref<Animation> content_animation_;
  // The headings, by the names of their categories; and the first new offer.
  Shared<const IdToScrollTargetMapping> store_id_to_scroll_target_mapping_;
  Shared<const ScrollTargetDefinition> cta_scroll_definition_;

  PooledRows<ShopCategoryViewModel::Pool> categories_;
  PooledRows<ShopSubTabViewModel::Pool> sub_tabs_;
  std::string selected_tab_id_;
  // Somebody came for it before the shop had opened.
  std::optional<Goal> awaited_;
  Subject<Unit> drawn_;
};

}  // namespace OrvikGames::Tamsic
