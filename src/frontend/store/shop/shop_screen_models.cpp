/*
 * Builds the model of the shop's screen anew whenever the catalogue, the video placements, the
 * card shop or its feature flag changes. Categories receive lists of cell streams, and tabs a
 * stream for their mark. A cell stream joins the state that decides how the cell looks and passes
 * it through MakeOnce, so its listeners share one ShopItemModel per state. Presses lead on to
 * previews, videos or a dialog, and the previews of store items run until they end or Dispose()
 * drops them.
 */
#include "shop_screen_models.h"

#include <algorithm>

#include "api/records/backend_settings.h"
#include "api/records/player_profile.h"
#include "engine/localisation/text_tables.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/popups/message_popup_view_model.h"

#include "shop_videos.h"
#include "store_catalogue.h"
#include "store_previews.h"

namespace OrvikGames::Tamsic {
namespace {

// Map() for what is made with some effort: however many listen, each new input has its result made once.
template <class F>
auto MakeOnce(F make) {
  return [make]<class T>(const Observable<T>& inputs) {
    using R = std::invoke_result_t<const F&, const T&>;
    // One Last belongs to each stream that MakeOnce returns, not to each listener. The shared
    // pointer is what copies of the Map function have in common, so two views of one cell get the
    // same model.
    struct Last {
      std::optional<T> input;
      R result;
    };
    return inputs | Map([make, last = std::make_shared<Last>()](const T& input) {
             // The input type needs a working comparison, since an equal value gives back the old
             // result. Only the last one is kept: inputs A, B, A run make three times.
             if (last->input != input) *last = {input, make(input)};
             return last->result;
           });
  };
}

}  // namespace

Observable<Shared<ShopScreenModel>> ShopScreenModels::Create(
    const Observable<Shared<const StoreCatalogue>>& catalogues,
    const Delegate<const std::vector<std::string>&>& on_shop_cta_visible) {
  // The function holds this and a copy of the delegate, so this object has to outlive whoever
  // listens to the stream.
  const auto make = [=, this](const Shared<const StoreCatalogue>& catalogue, const std::vector<AdPlacement>& videos,
                              const Shared<const CardShopItemsResponse>& card_shop,
                              const FeatureConfiguration& config) {
    const Stock stock = {videos, card_shop, config.is_enabled};
    const auto screen = std::make_shared<ShopScreenModel>();
    for (const auto& category : catalogue->categories) {
      if (auto model = CreateCategory(*category, stock)) screen->categories.push_back(std::move(model));
    }
    for (const StoreTab& tab : catalogue->tabs) {
      screen->tabs.push_back(
          std::make_shared<ShopSubTabModel>(ShopSubTabModel{tab.id, tab.title, HasNews(tab.id, *catalogue, stock)}));
    }
    screen->card_shop_refresh_time = std::make_shared<TimerHeadingModel>(TimerHeadingModel{card_shop->refresh_time});
    screen->on_shop_cta_visible = on_shop_cta_visible;
    return screen;
  };
  return CombineLatest(catalogues, videos_->Placements(), repository_->CardShopItems(),
                       config_->GetConfig<FeatureConfiguration>("/cardShop"), make);
}

Shared<ShopScreenCategoryModel> ShopScreenModels::CreateCategory(const StoreCategoryModel& category,
                                                                 const Stock& stock) {
  // Adverts win over the card shop if a category is marked as both. With the flag off, a card shop
  // category counts only by its visible_items: with none it is dropped, with two it shows those
  // two.
  const bool shows_cards = !category.is_ad_placement && category.is_card_shop && stock.is_card_shop_enabled;
  if (category.visible_items.empty() && !category.is_ad_placement && !shows_cards) return nullptr;
  const auto model = std::make_shared<ShopScreenCategoryModel>();
  model->id = category.id;
  model->display_type = category.display_type;
  model->heading_model = std::make_shared<StoreListHeadingModel>(StoreListHeadingModel{category.title});
  model->is_card_shop = category.is_card_shop;
  model->tab_id = category.tab_id;
  for (const auto& item : category.visible_items) model->item_models.push_back(CreateCell(item));
  if (category.is_ad_placement) {
    for (const AdPlacement& video : stock.videos) model->item_models.push_back(CreateCell(video));
  }
  if (shows_cards) {
    for (const CardShopItem& item : stock.card_shop->shop_items) {
      model->item_models.push_back(CreateCell(item, stock.card_shop->refresh_time));
    }
  }
  return model;
}

Observable<bool> ShopScreenModels::HasNews(const std::string& tab_id, const StoreCatalogue& catalogue,
                                           const Stock& stock) const {
  bool has_videos = false;
  for (const auto& category : catalogue.categories) {
    if (category->tab_id != tab_id) continue;
    // One store item with a mark settles the answer, so the videos need no watching. A fixed value
    // is enough, as a new catalogue makes new tabs.
    if (std::ranges::any_of(category->visible_items, [](const auto& item) { return item->ShowCTA(); })) {
      return Return(true);
    }
    has_videos |= category->is_ad_placement;
  }
  if (!has_videos) return Return(false);
  // A count that falls from 2 to 1 stays true, and Distinct() keeps it from reaching the tab
  // again; 0 then turns the mark off.
  return videos_->CountNew(stock.videos) | Map([](int count) { return count > 0; }) | Distinct();
}

ShopScreenModels::Cell ShopScreenModels::CreateCell(const Shared<const StoreItemModel>& item) {
  using State = std::pair<bool, CharacterModels>;
  const auto make = [=, this](const State& state) {
    const auto& [is_unlocked, cards] = state;
    const auto cell =
        std::make_shared<ShopItemModel>(*item, previews_->StripOf(*item, /*show_full_rewards=*/true), cards);
    cell->is_locked = !is_unlocked;
    // Holds the item's shared pointer, so the item lives as long as the cell, even after the
    // catalogue is replaced.
    cell->on_item_clicked = [=, this] { Run(previews_->Preview(item)); };
    cell->on_show_promotion_popup_clicked = [=, this] { ShowPromotion(*item); };
    return cell;
  };
  std::vector<std::string> cards;
  for (const auto& [card, copies] : item->guaranteed_items) cards.push_back(card->id);
  const auto is_unlocked = [item](const Shared<const PlayerProfile>& profile) {
    return profile->rank >= item->rank_unlock;
  };
  // Only a change of the answer matters here, not of the profile: with rank_unlock 5, a rise from
  // rank 3 to 4 builds no new cell, and one from 4 to 5 does.
  return CombineLatest(repository_->PlayerProfile() | Map(is_unlocked) | Distinct(), previews_->CardsWith(cards),
                       [](bool unlocked, const CharacterModels& cards) { return State(unlocked, cards); }) |
         MakeOnce(make);
}

// A card that the player's profile does not know is sold all the same.
ShopScreenModels::Cell ShopScreenModels::CreateCell(const CardShopItem& item, Instant refresh_time) {
  return previews_->CardsWith({item.character->id}) | MakeOnce([=, this](const CharacterModels& cards) {
           const auto cell = std::make_shared<ShopItemModel>(item, texts_->CurrentLanguageCode());
           if (!cards.empty()) {
             cell->character = cards.front();
             cell->maxed_out = cell->character->num_upgrades >= cell->character->MaxLevel();
           }
           cell->on_item_clicked = [=, this] {
             // The time is checked at the press, since the cell may still be on screen when the
             // offer runs out. From refresh_time on, the press does nothing.
             if (clock_->Now() < refresh_time) previews_->Preview(item, refresh_time);
           };
           return cell;
         });
}

ShopScreenModels::Cell ShopScreenModels::CreateCell(const AdPlacement& placement) {
  using State = std::pair<bool, CharacterModels>;
  const auto make = [=, this](const State& state) {
    const auto& [is_ready, cards] = state;
    // The time is read as the cell is made, so what it decides stays until readiness or the cards
    // change.
    const auto cell = std::make_shared<ShopItemModel>(placement, is_ready, cards, clock_->Now());
    cell->on_item_clicked = [this, id = placement.placement_id] { videos_->Play(id); };
    return cell;
  };
  std::vector<std::string> cards;
  for (const Reward& reward : placement.rewards) {
    if (reward.type == RewardType::Character) cards.push_back(reward.id);
  }
  return CombineLatest(videos_->IsReady(placement), previews_->CardsWith(cards),
                       [](bool is_ready, const CharacterModels& cards) { return State(is_ready, cards); }) |
         MakeOnce(make);
}

// The operators report loading and errors, so the subscription needs no handlers. actions_ keeps
// it beyond the press that began it.
void ShopScreenModels::Run(const Observable<Unit>& action) {
  (action | UseLoadingCounter(*loading_) | UseErrorService(*errors_)).Subscribe().AddTo(actions_);
}

void ShopScreenModels::ShowPromotion(const StoreItemModel& item) {
  dialogs_->ShowDialog(MessageDialog(item.promotion_text, item.promotion_description));
}

}  // namespace OrvikGames::Tamsic
