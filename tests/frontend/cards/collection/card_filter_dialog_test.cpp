/*
 * Runs the filter dialog as a player would, on a collection that holds a single card. The fixture
 * wires the collection service by hand to a game state, fake texts and the dialog service. Open
 * puts a filter into the shared subject and shows the dialog on it; Press clicks a button and
 * returns the filter that the subject holds afterwards. The tests compare what went in with what
 * came out.
 */
#include "engine/controls/drop_down.h"
#include "foundation/install.h"
#include "frontend/cards/collection/card_filter_options_view_model.h"
#include "frontend/cards/collection/collection_service.h"
#include "support/silence.h"
#include "support/stage_test.h"
#include "ui/controls/configurable_button.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/dialogs/install.h"
#include "ui/layouts/install.h"

#include "own_cards.h"

namespace OrvikGames::Tamsic {
namespace {

// The dialog on the real service, with cards of the test's own.
class CardFilterDialogTest : public StageTest {
 protected:
  CardFilterDialogTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallDialogs(game);
      InstallLayouts(game);
      game.Components<CardFilterOptionsViewModel, CardFilterRange, ConfigurableButton>();
      game.Single([this]() -> IErrorService* { return &errors_; });
      game.Single([this]() -> ILocalisationService* { return &live_texts_; });
      game.Single<Silence>().As<IAudioService>();
    };
    Load("<dialogHost/>");
    Client().SetWindowSize({540, 960});
    Get<IDialogService>().Init({});
    state_.emplace();
    // The texts are filled first because the service below is given them. Both steps need the
    // client that Load has brought up, and the service also needs the game state made just before.
    ContainerOf<const ILocalisationService, TextTables>(live_texts_, Get<TextTables>()).Inject(texts_);
    ContainerOf<GameStateRepository, IDialogService, IGameLogger, ITamsicApi, const CardTexts>(
        state_->repository, Get<IDialogService>(), state_->client.log, state_->client.api, texts_)
        .Inject(service_);
    Arrive({.id = "wolf", .starting_traits = {"AIM"}, .points = 11, .melee = 42, .wounds = 96});
  }
  void TearDown() override {
    // The game state depends on the client's main loop, so it has to go before the base class
    // takes the client down.
    state_.reset();
    StageTest::TearDown();
  }

  void Arrive(Character card) {
    const auto data = std::make_shared<CardData>();
    // The game knows two traits but the card has just AIM, which makes HIDE a trait that no owned
    // card can match.
    data->traits = {{"AIM", {.group_id = "AIM", .group_title = "Aim"}},
                    {"HIDE", {.group_id = "HIDE", .group_title = "Hide"}}};
    state_->repository.SetCardData(data);
    const auto profile = std::make_shared<PlayerProfile>();
    profile->cards[card.id] = std::make_shared<Character>(std::move(card));
    state_->repository.QueuePlayerProfile(profile);
  }

  void Open(const FilterDefinition& filter, bool is_wildcard_screen = false) {
    // The dialog works on a copy, so the caller's filter stays as it was and can be compared
    // later.
    filter_->OnNext(std::make_shared<FilterDefinition>(filter));
    service_.ShowCardFilterOptionsScreen(filter_, "test", is_wildcard_screen);
    Client().StepFor(1s);
  }
  // What the filter is then.
  FilterDefinition Press(const char* button) {
    Client().Click(button);
    Client().StepFor(1s);
    return *filter_->Value();
  }

  ErrorDesk errors_;
  FakeLiveTexts live_texts_;
  std::optional<GameState> state_;
  CardTexts texts_;
  CollectionService service_;
  const Shared<FilterSubject> filter_ = std::make_shared<FilterSubject>(std::make_shared<FilterDefinition>());
};

TEST_F(CardFilterDialogTest, ChangesNothingThatThePlayerHasNotTouched) {
  // The last filter leaves some ranges open on one side. An open side must come back open, and not
  // as the number at which its slider happens to stand.
  const FilterDefinition filters[] = {
      {},
      {.required_rarity = Rarity::Legendary, .sort_order = SortOrder::Descending, .sort_type = SortType::Wildcards},
      {.faction = Faction::Vharn,
       .allegiance = Allegiance::Destroyer,
       .points = {.min = 3},
       .wounds = {.max = 50},
       .melee = {.min = 20, .max = 30},
       .required_trait = "AIM",
       .keyword_search = "wolf"}};
  for (const FilterDefinition& filter : filters) {
    Open(filter);
    EXPECT_EQ(Press("applyButton"), filter);
  }
}

TEST_F(CardFilterDialogTest, TakesWhatIsChosenAndGivesItUpAgain) {
  Open({.faction = Faction::Vharn, .keyword_search = "wolf"});
  Client().Click("traitDropdown");
  Client().Click("Aim");
  Client().Click("sortOrderButton");
  Client().Drag("woundsSlider/highHandle", {-200, 0});
  const FilterDefinition chosen = Press("applyButton");
  EXPECT_EQ(chosen.required_trait, "AIM");
  EXPECT_EQ(chosen.sort_order, SortOrder::Descending);
  EXPECT_LT(chosen.wounds.max, 96);
  // The slider moves in tens. The exact number depends on the width of the slider, so it is not
  // checked.
  EXPECT_EQ(chosen.wounds.max % 10, 0);

  Open(chosen);
  // A reset clears the trait, the order and the wounds, but keeps the faction and the search,
  // which are not chosen in this dialog.
  EXPECT_EQ(Press("resetButton"), (FilterDefinition{.faction = Faction::Vharn, .keyword_search = "wolf"}));
}

TEST_F(CardFilterDialogTest, ClearsATraitThatNoCardHas) {
  Open({.required_trait = "HIDE"});
  EXPECT_EQ(Client().TextOf("traitDropdown/chosenText"), "Any");
  EXPECT_EQ(Press("applyButton"), FilterDefinition());
}

TEST_F(CardFilterDialogTest, KeepsTheChoiceWhenAProfileArrives) {
  Open({});
  Client().Click("sortOrderButton");
  // The new profile raises the highest wounds from 96 to 97 while the dialog is open. The sort
  // order must survive this, and the wounds must not turn into a limit.
  Arrive({.id = "wolf", .starting_traits = {"AIM"}, .points = 11, .melee = 42, .wounds = 97, .quantity = 5});
  EXPECT_EQ(Press("applyButton"), (FilterDefinition{.sort_order = SortOrder::Descending}));
}

TEST_F(CardFilterDialogTest, LeavesTheOrderAndTheRarityToTheWildcards) {
  const FilterDefinition filter = {.required_rarity = Rarity::Epic, .sort_type = SortType::Wildcards};
  Open(filter, /*is_wildcard_screen=*/true);
  // Hidden controls must not write their own defaults into the filter, so rarity and sort type
  // come back unchanged.
  EXPECT_FALSE(Client().IsShown("sortTypeDropdown"));
  EXPECT_FALSE(Client().IsShown("rarityDropdown"));
  EXPECT_EQ(Press("applyButton"), filter);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
