/*
 * Sets up a stage on which the shop's views run with real layouts, lists and navigation but with
 * fake services. Tests push models and flags into the subjects of Services, and the views receive
 * them as they would from the store. The installer is only stored by the constructor and runs
 * later, so a derived fixture can wrap it to add bindings of its own. The game state behind it is
 * built on first use through State().
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "assets/install.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/install.h"
#include "foundation/views/view_model.h"
#include "frontend/navigation/i_frontend_controller.h"
#include "frontend/navigation/install.h"
#include "frontend/plates/install.h"
#include "frontend/rewards/install.h"
#include "frontend/social/cosmetics/install.h"
#include "frontend/store/shop/install.h"
#include "frontend/store/shop/shop_models.h"
#include "game/state/i_network_time_service.h"
#include "support/fake_card_viewer.h"
#include "support/fake_collection.h"
#include "support/fake_customisations.h"
#include "support/fake_dialogs.h"
#include "support/fake_store.h"
#include "support/game_state.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"
#include "ui/dialogs/install.h"
#include "ui/layouts/install.h"
#include "ui/lists/install.h"

namespace OrvikGames::Tamsic {

// The views of the shop, with models that the test makes.
class ShopViewTest : public StageTest {
 protected:
  // Several interfaces share one object, so a test steers the store, the frontend and the news
  // count from one place. The subjects replay their latest value, so a view that subscribes late
  // still gets it.
  struct Services final : IAudioService, FakeCardViewer, FakeCollection, FakeStore, IFrontendController {
    Observable<int> TabCTAValue() const override { return news; }
    Observable<Shared<ShopScreenModel>> CreateShopScreenModel() override { return shop; }
    void TriggerEvent(int) override {}
    Shared<IDialog> ShowTraitDisplayScreen(const std::vector<ExplainedTrait>&, bool) override { return nullptr; }

    void StopScrolling() override {}
    Observable<bool> IsScrolling() const override { return Return(false); }
    Observable<bool> IsAtRest() const override { return is_at_rest; }
    Canvas* RootCanvas() const override { return nullptr; }
    std::string GetCurrentUILocation() const override { return {}; }

    // It starts with a null model; a test has to push a real one before it shows the screen.
    BehaviourSubject<Shared<ShopScreenModel>> shop;
    BehaviourSubject<int> news{0};
    BehaviourSubject<bool> is_at_rest{true};
  };

  ShopViewTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      for (const auto install : {InstallAssets, InstallControls, InstallDialogs, InstallLayouts, InstallLists,
                                 InstallNavigation, InstallRewards, InstallCosmetics, InstallPlates}) {
        game.ComponentsOf(install);
      }
      game.Single([this]() -> IErrorService* { return &State().errors; });
      game.Single([this]() -> GameStateRepository* { return &State().repository; });
      // Only the raw pointer is passed on, so the service has to stay alive inside the game
      // state's own container.
      game.Single([this]() -> INetworkTimeService* { return State().services.Resolve<INetworkTimeService>().get(); });
      game.Instance(&dialogs_).As<IDialogService>();
      InstallShop(game);
      game.Instance(&services_)
          .As<IAudioService, ICardViewerService, ICollectionService, IFrontendController, IStoreService>();
      game.Instance<ICustomisationService*>(&customisations_);
    };
  }

  // It needs the client's main loop.
  GameState& State() {
    // The flags are set once, on creation, so they say that cards and store are loaded before
    // anyone sees the repository.
    if (!state_) state_.emplace().repository.SetInitFlags(InitFlags::CardDatabase | InitFlags::Store);
    return *state_;
  }

  FakeCustomisations customisations_;
  FakeDialogs dialogs_;
  Services services_;

 private:
  // Being declared last, the state is destroyed before the doubles above. It is private so that
  // nobody reaches it before State() has built it.
  std::optional<GameState> state_;
};

}  // namespace OrvikGames::Tamsic
