/*
 * Measures what a purchase costs a shop that is open with many items, against drawing each item
 * once in a single cell. ReceivePurchase plays both answers of the backend, the store's items and
 * then the profile with a smaller wallet, and runs a frame after each. The constructor fills the
 * store and sends one purchase before it makes the models, because those are built from the items
 * that the service then has.
 */
#include "api/records/player_profile.h"
#include "engine/scene/scene_object.h"
#include "foundation/types/constants.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/shop_item_view_model.h"
#include "frontend/store/shop/store_item_model.h"
#include "game/state/game_state_repository.h"
#include "server/world/store.h"
#include "support/compare.h"
#include "support/small_menu.h"

namespace OrvikGames::Tamsic {
namespace {

// The menu on a shop with so many items on one shelf.
class OpenShop {
 public:
  explicit OpenShop(int item_count) {
    Container& menu = menu_.Services();
    menu.Resolve<ITabProvider>()->ActivateTab(nullptr, 0, /*immediate=*/true);
    repository_ = menu.Resolve<GameStateRepository>();
    // This keeps profile_ at the latest profile, which ReceivePurchase copies; it must therefore
    // be in place before the first purchase.
    repository_->LatestPlayerProfile()
        .Subscribe([this](const Shared<const PlayerProfile>& profile) { profile_ = profile; })
        .AddTo(listening_);
    Fill(item_count);
    ReceivePurchase();
    cell_ = menu.Resolve<ShopItemViewModel::Pool>(StoreCategoryDisplayType::Single)->Spawn();
    const Shared<IStoreService> service = menu.Resolve<IStoreService>();
    const auto keep = [this](const Shared<ShopItemModel>& model) { models_.push_back(model); };
    const auto make_cells = [=, this](const StoreItemModels& items) {
      // Each subscription is dropped at once, so a model is kept if it arrives during Subscribe.
      // The list stays fixed afterwards, and later purchases add nothing to it.
      for (const auto& item : items) service->CreateShopItemModel(item).Subscribe(keep).Dispose();
    };
    service->Items().Subscribe(make_cells).Dispose();
  }

  // The new answer of the store, and the profile that tells what was paid.
  void ReceivePurchase() {
    // A fresh copy each time, so the repository gets a new object even though the items are equal.
    repository_->SetStoreItems(std::make_shared<StoreItemsResponse>(store_));
    menu_.RunFrame();
    const auto profile = std::make_shared<PlayerProfile>(*profile_);
    // One gem less than in the latest profile, so each purchase changes the wallet.
    --profile->wallet[CurrencyIds::gems];
    repository_->QueuePlayerProfile(profile);
    // What was queued is taken out again at once, so the queue does not grow from round to round.
    repository_->SetPlayerProfile(repository_->RawPlayerProfile().Pop());
    menu_.RunFrame();
  }

  void DrawCells() {
    // One cell takes all the models in turn, and no frame is run here, so the floor is the cost of
    // setting them.
    for (const auto& model : models_) cell_->SetModel(model);
  }

 private:
  // With the packs of the local server, over and over.
  void Fill(int count) {
    std::vector<StoreItem> originals;
    for (const auto& [id, item] : World::Store().store_items) originals.push_back(item);
    StoreCategory shelf = {.id = StoreCategoryId::Faction,
                           .title = "All",
                           .display_type = StoreCategoryDisplayType::Single,
                           .tab_id = "all"};
    for (int i = 0; i < count; ++i) {
      // The originals repeat in order, and the number makes each id unique: with three originals,
      // item 4 is a copy of the second and its id ends in "_4". Without it the copies would
      // overwrite each other in the map.
      StoreItem item = originals[i % originals.size()];
      item.id += '_' + std::to_string(i);
      shelf.pack_ids.push_back(item.id);
      store_.store_items[item.id] = item;
    }
    // The shelf names the tab "all", so the tab needs that same id.
    store_.categories = {shelf};
    store_.tabs = {{"all", "All"}};
  }

  SmallMenu menu_;
  Shared<GameStateRepository> repository_;
  Shared<const PlayerProfile> profile_;
  StoreItemsResponse store_;
  std::vector<Shared<ShopItemModel>> models_;
  Ref<ShopItemViewModel> cell_;
  Subscriptions listening_;
};

// Against drawing each of its cells once.
void PurchaseIntoOpenShop(benchmark::State& state) {
  OpenShop shop(static_cast<int>(state.range()));
  // Both answers draw the shop, and two frames are part of it.
  Compare(
      state, [&] { shop.ReceivePurchase(); }, [&] { shop.DrawCells(); }, [] {}, {.aim = 3});
}
BENCHMARK(PurchaseIntoOpenShop)->Arg(200)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
