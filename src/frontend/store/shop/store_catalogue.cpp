/*
 * Builds the models of the store's items and sorts them into categories by id. Categories and
 * visible_items share the item models made first, so the items must come before the categories.
 */
#include "store_catalogue.h"

#include <algorithm>
#include <set>
#include <string_view>

namespace OrvikGames::Tamsic {

StoreCatalogue::StoreCatalogue(const StoreItemsResponse& store, const CardData& cards, IGameLogger& logger)
    : tabs(store.tabs) {
  OrderedMap<std::string, Shared<const StoreItemModel>> by_id;
  if (!cards.characters.empty()) {
    for (const auto& [id, item] : store.store_items) {
      items.push_back(by_id[item.id] = std::make_shared<StoreItemModel>(item, cards, logger));
    }
  }
  // The views point into the strings of store, which outlives this constructor.
  std::set<std::string_view> listed;
  for (const StoreCategory& category : store.categories) {
    const auto model =
        std::make_shared<StoreCategoryModel>(StoreCategoryModel{.id = category.id,
                                                                .title = category.title,
                                                                .display_type = category.display_type,
                                                                .tab_id = category.tab_id,
                                                                .is_card_shop = category.is_card_shop,
                                                                .is_ad_placement = category.is_ad_placement});
    for (const std::string& id : category.pack_ids) {
      // Ids without an item are skipped, so while there are no cards the categories exist but stay
      // empty.
      if (const auto* const item = by_id.Find(id)) model->visible_items.push_back(*item);
    }
    listed.insert(category.pack_ids.begin(), category.pack_ids.end());
    categories.push_back(model);
  }
  // Keeps the order of items and takes an item once, even if two categories list it.
  std::ranges::copy_if(items, std::back_inserter(visible_items),
                       [&](const auto& item) { return listed.contains(item->id); });
}

}  // namespace OrvikGames::Tamsic
