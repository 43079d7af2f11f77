/*
 * Shows the dialog that explains traits and reads its texts as a player would see them. The stage
 * supplies the dialogs, a separate game state supplies the card database, and both meet in the
 * container of the dialog host, into which the service is injected. Know swaps the database;
 * Explain opens the dialog for some traits and returns each text on the stage, including the label
 * of its button.
 */
#include "api/records/card_data.h"
#include "assets/install.h"
#include "engine/reactive/reactive.h"
#include "foundation/install.h"
#include "frontend/cards/viewer/card_viewer_service.h"
#include "frontend/cards/viewer/trait_display_view_model.h"
#include "game/state/player_requests.h"
#include "support/error_desk.h"
#include "support/game_state.h"
#include "support/silence.h"
#include "support/stage_test.h"
#include "ui/controls/configurable_button.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/dialogs/install.h"
#include "ui/layouts/install.h"

#include "viewer_services.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

class TraitDisplayTest : public StageTest {
 protected:
  TraitDisplayTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallDialogs(game);
      game.ComponentsOf(InstallAssets);
      game.ComponentsOf(InstallLayouts);
      game.Components<ConfigurableButton, TraitDisplayViewModel>();
      game.Single([this]() -> IErrorService* { return &errors_; });
      game.Single<Silence>().As<IAudioService>();
    };
    Load("<dialogHost/>");
    Client().Step();
    Get<IDialogService>().Init({});
    state_.emplace();
    Container& container = Object("dialogHost").GetContainer();
    // Each binding comes before what is made from the container: the repository and the api before
    // the requests, and those before the service is injected.
    container.Bind(&state_->repository).AddTo(bound_);
    container.Bind(&state_->client.api).AddTo(bound_);
    services_.emplace(*state_, container);
    requests_ = container.Create<PlayerRequests>(DrawnProfile::Latest);
    container.Bind(requests_.get(), DrawnProfile::Latest).AddTo(bound_);
    container.Inject(service_);
  }
  void TearDown() override {
    // The container holds plain pointers, so the bindings are dropped before the requests and the
    // state they point to. The stage, which owns the container, goes last.
    services_.reset();
    bound_.Clear();
    requests_.reset();
    state_.reset();
    StageTest::TearDown();
  }

  void Know(const OrderedMap<std::string, TraitData>& traits) {
    const auto cards = std::make_shared<CardData>();
    cards->traits = traits;
    // Replaces the whole database, so traits from an earlier call are gone.
    state_->repository.SetCardData(cards);
  }

  // What the player reads then.
  std::vector<std::string> Explain(const std::vector<ExplainedTrait>& traits, bool battle) {
    // While one dialog is open another request returns null, so the last one is closed first. The
    // second that follows lets it leave the stage before texts are read.
    if (dialog_) dialog_->Close(DialogResult::Abort, /*skip_animation=*/true);
    Client().StepFor(1s);
    dialog_ = service_.ShowTraitDisplayScreen(traits, battle);
    Client().StepFor(1s);
    return Client().Texts();
  }

  ErrorDesk errors_;
  std::optional<GameState> state_;
  Shared<PlayerRequests> requests_;
  Subscriptions bound_;
  std::optional<ViewerServices> services_;
  CardViewerService service_;
  Shared<IDialog> dialog_;
};

TEST_F(TraitDisplayTest, TellsWhatEachTraitDoes) {
  // In battle AIM uses its own description with the parameters filled in: who is a key shown as
  // Psychic, count is taken as 2. MEND has no battle text and falls back to the plain one, where
  // {count} stays because no parameter was given. Its unlock of 0 reads as level 1.
  Know({{"AIM", {.title = "Aim", .description = "Marks one.", .battle_description = "Marks {who}, {count} left."}},
        {"MEND", {.title = "Mend", .description = "Heals {count}."}}});
  const ExplainedTrait aim = {.id = "AIM", .description_params = {{"who", "BATTLE_PSYCHIC"}, {"count", "2"}}};
  const ExplainedTrait mend = {.id = "MEND", .unlock = 0};
  const std::string ok = "Close";
  EXPECT_THAT(Explain({aim}, true), ElementsAre("Aim", "Marks Psychic, 2 left.", ok));
  EXPECT_THAT(Explain({aim}, false), ElementsAre("Aim", "Marks one.", ok));
  EXPECT_THAT(Explain({mend}, true), ElementsAre("Mend", "Heals {count}.", "Unlocks at level 1", ok));
  EXPECT_THAT(Explain({mend, aim}, false),
              ElementsAre("Mend", "Heals {count}.", "Unlocks at level 1", "Aim", "Marks one.", ok));
  // One unknown trait empties the whole list, the known AIM included.
  EXPECT_THAT(Explain({aim, {.id = "GONE"}}, true), ElementsAre(ok));
}

TEST_F(TraitDisplayTest, FollowsTheCardDatabaseWhileItIsOpen) {
  // No traits are known yet, so the dialog opens with its button alone and has to fill itself
  // later.
  EXPECT_THAT(Explain({{.id = "AIM"}}, true), ElementsAre("Close"));
  EXPECT_EQ(service_.ShowTraitDisplayScreen({{.id = "MEND"}}, true), nullptr) << "there is one already";
  Know({{"AIM", {.title = "Zielen", .description = "Markiert eine Karte."}}});
  Client().Step();
  EXPECT_THAT(Client().Texts(), ElementsAre("Zielen", "Markiert eine Karte.", "Close"));
  Client().Click("Close");
  Client().StepFor(1s);
  EXPECT_THAT(Client().Texts(), testing::IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
