#include <thread>

#include "api/records/player_profile.h"
#include "app/game.h"
#include "engine/runtime/engine.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/scenes.h"
#include "engine/time/manual_time.h"
#include "foundation/types/constants.h"
#include "frontend/menu/i_tab_provider.h"
#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/shop_item_view_model.h"
#include "frontend/store/shop/store_item_model.h"
#include "game/state/game_state_repository.h"
#include "server/world/store.h"
#include "support/compare.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

// The menu on a shop with so many items on one shelf.
class OpenShop {
 public:
  explicit OpenShop(int item_count) {
    while (!scenes_.Find("GameMain") || scenes_.Find("GameInit")) RunFrame(1ms);
    Container& menu = scenes_.Find("GameMain")->GetContainer();
    menu.Resolve<ITabProvider>()->ActivateTab(nullptr, 0, /*immediate=*/true);
    repository_ = menu.Resolve<GameStateRepository>();
    repository_->LatestPlayerProfile()
        .Subscribe([this](const Shared<const PlayerProfile>& profile) { profile_ = profile; })
        .AddTo(listening_);
    Fill(item_count);
    ReceivePurchase();
    cell_ = menu.Resolve<ShopItemViewModel::Pool>(StoreCategoryDisplayType::Single)->Spawn();
    const Shared<IStoreService> service = menu.Resolve<IStoreService>();
    const auto keep = [this](const Shared<ShopItemModel>& model) { models_.push_back(model); };
    const auto make_cells = [=, this](const StoreItemModels& items) {
      for (const auto& item : items) service->CreateShopItemModel(item).Subscribe(keep).Dispose();
    };
    service->Items().Subscribe(make_cells).Dispose();
  }

  // The new answer of the store, and the profile that tells what was paid.
  void ReceivePurchase() {
    repository_->SetStoreItems(std::make_shared<StoreItemsResponse>(store_));
    RunFrame();
    const auto profile = std::make_shared<PlayerProfile>(*profile_);
    --profile->wallet[CurrencyIds::gems];
    repository_->QueuePlayerProfile(profile);
    repository_->SetPlayerProfile(repository_->RawPlayerProfile().Pop());
    RunFrame();
  }

  void DrawCells() {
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
      StoreItem item = originals[i % originals.size()];
      item.id += '_' + std::to_string(i);
      shelf.pack_ids.push_back(item.id);
      store_.store_items[item.id] = item;
    }
    store_.categories = {shelf};
    store_.tabs = {{"all", "All"}};
  }

  void RunFrame(std::chrono::milliseconds pause = {}) {
    time_->Advance(20ms);
    engine_.RunFrame();
    if (pause.count() > 0) std::this_thread::sleep_for(pause);
  }

  // On a window so small that filling it hardly counts.
  const TemporaryFolder home_;
  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  Engine engine_{TamsicGame({.config_overrides = {{R"({"inAppMessages":{"isEnabled":false}})"}}}),
                 {.headless = true, .size = Vec2{27, 48}, .data_folder = home_.Path(), .time = time_}};
  const Scenes& scenes_ = *engine_.Services().Resolve<Scenes>();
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
  Compare(
      state, [&] { shop.ReceivePurchase(); }, [&] { shop.DrawCells(); }, [] {});
}
BENCHMARK(PurchaseIntoOpenShop)->Arg(200)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
