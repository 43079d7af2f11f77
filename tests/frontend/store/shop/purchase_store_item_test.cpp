/*
 * Checks a button that buys a store item: it locks on the press, shows the award, or opens its
 * dialog again and reports an error, and comes back once the outcome can be known. The store's
 * answer is a subject that the test ends by hand, with an award, with nothing or with an error.
 * After that, Refresh delivers a later profile and lets time pass, which frees the button.
 */
#include "frontend/store/shop/purchase_store_item.h"

#include "api/records/player_events.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/install.h"
#include "frontend/store/install.h"
#include "support/fake_dialogs.h"
#include "support/fake_packs.h"
#include "support/fake_store.h"
#include "support/game_state.h"
#include "support/recording.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {
namespace {

using Award = Shared<const AwardItemsEvent>;

struct PurchaseServices final : FakePacks, IAudioService {
  void TriggerEvent(int) override {}
  Routine RevealGachaPackContents(Award) override {
    ++reveals;
    return {};
  }

  int reveals = 0;
};

struct Dialogs final : FakeDialogs {
  Shared<IDialog> ShowDialog(ShowDialogParameters parameters) override {
    // Runs before the dialog joins the stack, so a test can look at that very moment. An empty
    // std::function throws when called, so a test that expects a dialog must set it first.
    on_request();
    return FakeDialogs::ShowDialog(std::move(parameters));
  }

  std::function<void()> on_request;
};

class PurchaseStoreItemTest : public StageTest {
 protected:
  PurchaseStoreItemTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      game.ComponentsOf(InstallControls);
      game.ComponentsOf(InstallStore);
      game.Instance(&services_).As<IAudioService, IGachaService>();
      game.Instance(&store_).As<IStoreService>();
      game.Instance(&dialogs_).As<IDialogService>();
      // These are lambdas because state_ is still empty when they are registered; it has to be
      // filled before Show creates the button.
      game.Single([this] { return &state_->repository; });
      game.Single([this]() -> IErrorService* { return &state_->errors; });
    };
    Client();
    state_.emplace();
    Show(
        R"(<button name="open"><PurchaseStoreItem shopItemId="CHEST" returnReward="true" closeDialog="open"/></button>)");
    state_->repository.SetInitFlags(InitFlags::CardDatabase | InitFlags::Store);
    store_.answer = *answer_;
  }
  void TearDown() override {
    Object("canvas").Destroy();
    // The game holds pointers into state_, so it goes down before the state does.
    StageTest::TearDown();
    state_.reset();
  }

  // A profile that knows of the purchase.
  void Refresh() {
    const Shared<PlayerProfile> profile = ProfileWith();
    // The time stamp makes this profile newer than the purchase.
    profile->fetched_at = Get<const Clock>().Source().Elapsed();
    state_->repository.QueuePlayerProfile(profile);
    Client().StepFor(2s);
  }

  PurchaseServices services_;
  FakeStore store_;
  Dialogs dialogs_;
  std::optional<GameState> state_;
  std::optional<Subject<Award>> answer_{std::in_place};
};

TEST_F(PurchaseStoreItemTest, GivesTheButtonBackHoweverThePurchaseEnds) {
  const auto& purchase = The<PurchaseStoreItem>("open");
  const std::pair<std::function<void()>, int> endings[] = {
      {[&] { answer_->OnNext(std::make_shared<AwardItemsEvent>()), answer_->OnCompleted(); }, 1},
      {[&] { answer_->OnCompleted(); }, 0},
      {[&] { answer_->OnError(std::make_exception_ptr(std::runtime_error("lost"))); }, 0}};
  int bought = 0;
  for (const auto& [end, reveals] : endings) {
    // A subject that has completed or failed gives nothing more, so each ending gets a new one,
    // and the store must be handed it again.
    answer_.emplace();
    store_.answer = *answer_;
    services_.reveals = 0;
    const Vec2 place = Client().PlaceOf("open");
    Client().ClickAt(place);
    // The second click falls into the running purchase and must not buy again; purchases is not
    // emptied, so it grows by one a round.
    Client().ClickAt(place);
    EXPECT_EQ(store_.purchases.size(), ++bought);
    EXPECT_TRUE(purchase.IsPurchaseInProgress());
    EXPECT_FALSE(Client().IsUsable("open"));
    end();
    Client().Step();
    EXPECT_EQ(services_.reveals, reveals);
    EXPECT_FALSE(Client().IsUsable("open")) << "before its owner can know what came of it";
    Refresh();
    EXPECT_FALSE(purchase.IsPurchaseInProgress());
    EXPECT_TRUE(Client().IsUsable("open"));
  }
  EXPECT_EQ(state_->errors.reports.size(), 1u);
}

TEST_F(PurchaseStoreItemTest, ClosesItsDialogEvenWithNothingToBuy) {
  const auto dialog = std::make_shared<FakeDialogs::Dialog>(ShowDialogParameters());
  Object("open").AddComponent<DialogContentRoot>().PushDialog(dialog);
  auto& purchase = The<PurchaseStoreItem>("open");
  // Without an id nothing is bought and no answer will come, so the button is freed by time alone,
  // within 1.5 s.
  purchase.SetShopItemId("");
  const Recording closed(dialog->Result());
  Client().Click("open");
  EXPECT_THAT(closed.values, testing::ElementsAre(DialogResult::Ok));
  EXPECT_FALSE(Client().IsUsable("open"));
  Client().StepFor(1500ms);
  EXPECT_TRUE(Client().IsUsable("open"));
  EXPECT_THAT(store_.purchases, testing::IsEmpty());
}

// Above it, the player may read what he lacks.
TEST_F(PurchaseStoreItemTest, OpensItsDialogAgainBeforeAFailureIsTold) {
  const auto dialog = std::make_shared<FakeDialogs::Dialog>(ShowDialogParameters{.content_scene_name = "Offer"});
  Object("open").AddComponent<DialogContentRoot>().PushDialog(dialog);
  Client().Click("open");
  // The dialog was made outside dialogs_, so its name in this stack means that it was opened
  // again. on_request then checks that this comes before the report.
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), testing::IsEmpty());
  dialogs_.on_request = [&] { EXPECT_THAT(state_->errors.reports, testing::IsEmpty()); };
  answer_->OnError(std::make_exception_ptr(std::runtime_error("lost")));
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), testing::ElementsAre("Offer"));
  EXPECT_EQ(state_->errors.reports.size(), 1u);
  Refresh();
}

TEST_F(PurchaseStoreItemTest, ShowsWhatWasBoughtEvenIfItsButtonHasGone) {
  Client().Click("open");
  // Whatever follows the answer must outlive the button, or the award would never be shown.
  Object("open").Destroy();
  Client().Step();
  answer_->OnNext(std::make_shared<AwardItemsEvent>());
  answer_->OnCompleted();
  EXPECT_EQ(services_.reveals, 1);
  Refresh();
}

}  // namespace
}  // namespace OrvikGames::Tamsic
