/*
 * Builds the real store service with its helpers on top of the game state fixture, while
 * collection, dialogs, metrics and location are doubles. A test sets the player with Play, the
 * store's content with Offer and the owned cards with Deal, then works through store_. The
 * constructor binds everything and fills in cards and profile before it resolves the store, so the
 * store starts with a complete world.
 */
#pragma once

#include "engine/device/lifecycle.h"
#include "engine/input/input.h"
#include "foundation/config/config_layers.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/loading_counter.h"
#include "frontend/navigation/i_ui_location_service.h"
#include "frontend/store/shop/pressed_pack.h"
#include "frontend/store/shop/shop_models.h"
#include "frontend/store/shop/shop_screen_models.h"
#include "frontend/store/shop/shop_videos.h"
#include "frontend/store/shop/store_item_model.h"
#include "frontend/store/shop/store_previews.h"
#include "frontend/store/shop/store_purchases.h"
#include "frontend/store/shop/store_service.h"
#include "frontend/store/shop/store_updates.h"
#include "support/fake_collection.h"
#include "support/fake_dialogs.h"
#include "support/fake_metrics.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {

// The player's cards, as the test deals them.
struct DealtCards final : FakeCollection {
  Observable<CharacterModels> Items() const override { return cards; }

  // So many copies of each.
  void Deal(const Amounts& copies) {
    CharacterModels dealt;
    for (const auto& [id, quantity] : copies) {
      const auto card = std::make_shared<Character>(Character{.id = id, .quantity = quantity});
      dealt.push_back(std::make_shared<CharacterModel>(card));
    }
    cards.OnNext(dealt);
  }

  // It begins with an empty list, so whoever subscribes before the first Deal gets an answer at
  // once and sees a player without cards.
  BehaviourSubject<CharacterModels> cards{{}};
};

struct TimersAndPlace final : FakeMetrics, IUILocationService {
  void Init(IFrontendController*) override {}
  std::string GetCurrentUILocation() const override { return "Shop.ShopItemPreview"; }
};

// The real store on a backend that the test plays.
class StoreTest : public GameStateTest {
 protected:
  static constexpr char store_call[] = "/store/v3/?store=googleplay", card_shop_call[] = "/store/v3/card-shop",
                        profile_call[] = "/players/v4/me/?fields=";

  StoreTest() {
    Bind<ICollectionService>(collection_);
    Bind<IDialogService>(dialogs_);
    Bind<ILoadingCounter>(loading_);
    Bind<IMetricsService>(metrics_);
    Bind<IUILocationService>(metrics_);
    Bind<Lifecycle>(lifecycle_);
    Bind<Input>(input_);
    CardData cards;
    for (const char* const id : {"ARCHER", "QUEEN"}) {
      // Only these two cards exist for the store; an offer that names another id finds no card.
      cards.characters[id] = std::make_shared<Character>(Character{.id = id, .rarity = Rarity::Epic});
    }
    repository.SetCardData(std::make_shared<CardData>(cards));
    Play(R"("rank":3)");
    // This comes last because resolving creates the store, which needs the bindings above.
    store_ = house_.Resolve<IStoreService>();
  }

  // This is now the player.
  void Play(const std::string& members, const std::string& id = "me") {
    // The members are JSON pairs without the braces, such as "rank":3. The id is set apart from
    // them, so a test can switch to another player with the same members.
    const auto profile = ProfileWith(members);
    profile->id = id;
    repository.QueuePlayerProfile(profile);
    repository.SetPlayerProfile(profile);
  }
  void Offer(const std::string& store) {
    repository.SetStoreItems(FromJsonText<Shared<const StoreItemsResponse>>(store));
  }
  // value() throws if the counter has no present value, so a missing state fails the test instead
  // of passing for "not loading".
  bool IsLoading() const { return PresentValue(loading_.IsLoading()).value(); }

  DealtCards collection_;
  FakeDialogs dialogs_;
  LoadingCounter loading_;
  TimersAndPlace metrics_;
  Lifecycle lifecycle_;
  Input input_{loop_};
  // The order of the members matters: they are destroyed from the bottom up, so the store and this
  // container go before the doubles that they use.
  Container house_{services, House()};
  Shared<IStoreService> store_;

 private:
  static Bindings House() {
    // Each helper is registered as a single instance, so those parts of the store that ask for the
    // same one share its state.
    Bindings house;
    house.Single<PressedPack>();
    house.Single<ShopScreenModels>();
    house.Single<ShopVideos>();
    house.Single<StorePreviews>();
    house.Single<StorePurchases>();
    house.Single<StoreService>().As<IStoreService>();
    house.Single<StoreUpdates>();
    return house;
  }
};

}  // namespace OrvikGames::Tamsic
