/*
 * Drives the deck summary dialog through a simulated client and checks what it shows and which
 * handlers it calls. A test builds models with Deck and Decks, opens the dialog, then either
 * replaces the model with Update or presses something. Handlers set by Decks write a short word
 * into presses_, and TakePresses reads and empties that list, so an expectation covers the time
 * since the last reading. Changing a model is not enough by itself: the tests hand it over again
 * with Update before they look.
 */
#include "ui/dialogs/i_back_button_service.h"

#include "deck_view_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class DeckSummaryViewTest : public DeckViewTest {
 protected:
  // Without a warlord the deck is called "New" and cannot be deployed. The name also serves as the
  // label that tests click to change tabs, as in "Deck of king".
  static Shared<DeckSummaryModel> Deck(Shared<CharacterModel> warlord, int bodyguards) {
    return std::make_shared<DeckSummaryModel>(DeckSummaryModel{.deck_name = warlord ? "Deck of " + warlord->id : "New",
                                                               .warlord = warlord,
                                                               .bodyguards = Models(bodyguards),
                                                               .deck_size_limit = 9,
                                                               .max_deck_slots = 5,
                                                               .can_deploy = warlord != nullptr});
  }
  Shared<DecksSummaryModel> Decks(std::vector<Shared<DeckSummaryModel>> decks) {
    auto model = std::make_shared<DecksSummaryModel>();
    model->decks = std::move(decks);
    // The inner handler copies the pointer, not the text, so pass string literals only. It also
    // holds the fixture, whose presses_ it fills.
    const auto note = [this](const char* press) { return [this, press] { presses_.emplace_back(press); }; };
    model->on_deploy_clicked = note("deploy");
    model->on_edit_deck_clicked = note("edit");
    model->on_dismiss_clicked = note("dismiss");
    model->on_deck_tab_clicked = note("tab");
    model->on_ftue_dismiss_clicked = note("understood");
    model->on_modifiers_clicked = note("modifiers");
    return model;
  }
  // Exchanging with an empty list keeps an earlier press from being counted again in a later round
  // of a loop.
  std::vector<std::string> TakePresses() { return std::exchange(presses_, {}); }

  std::vector<std::string> presses_;
};

TEST_F(DeckSummaryViewTest, ShowsEveryPlaceOfTheDeck) {
  // The warlord takes one of the open slots, and neither count falls below zero. With 2
  // bodyguards, 5 slots and a limit of 9, 5 - 1 - 2 leaves 2 empty and 9 - 5 leaves 4 locked. With
  // 5 bodyguards in 5 slots the sum would be -1, and 0 is expected; a limit of 0 with 1 slot
  // likewise gives 0 locked.
  const struct {
    int bodyguards, slots, limit, empty, locked;
  } cases[] = {{2, 5, 9, 2, 4}, {4, 5, 5, 0, 0}, {5, 5, 9, 0, 4}, {0, 1, 0, 0, 0}};
  const auto model = Decks({Deck(Warlord("queen"), 0)});
  Open("DeckSummary", model);
  for (const auto& [bodyguards, slots, limit, empty, locked] : cases) {
    const auto deck = Deck(Warlord("queen"), bodyguards);
    deck->max_deck_slots = slots;
    deck->deck_size_limit = limit;
    Update(Decks({deck}));
    const CollectionItems& items = List("bodyguardsDeployList").Items();
    EXPECT_EQ(std::ssize(items.models), bodyguards);
    EXPECT_EQ(items.empty_slots, empty) << bodyguards << " of " << slots;
    EXPECT_EQ(items.locked_slots, locked) << slots << " of " << limit;
  }
}

TEST_F(DeckSummaryViewTest, ShowsTheNewestDeckWhoeverLeadsIt) {
  // The second round has no warlord: a prompt takes the place of the name, the special rule is
  // hidden and the deploy button cannot be used, yet the bodyguards must still follow the newer
  // model.
  for (const Shared<CharacterModel>& warlord : {Warlord("queen"), Shared<CharacterModel>()}) {
    const auto model = Decks({Deck(warlord, 1)});
    Open("DeckSummary", model);
    EXPECT_EQ(Client().TextOf("warlordName"), warlord ? "queen" : "Choose a warlord");
    EXPECT_EQ(Client().IsShown("specialRuleTitle"), warlord != nullptr);
    EXPECT_EQ(Client().IsUsable("deployButton"), warlord != nullptr);
    Update(Decks({Deck(warlord, 3)}));
    EXPECT_EQ(Listed("bodyguardsDeployList"), "card 0, card 1, card 2");
    // Closes the dialog so that the next round opens its own.
    Press("dismissButton");
  }
}

TEST_F(DeckSummaryViewTest, MarksTheCardsThatKeepTheDeckFromFightingAndSaysWhy) {
  const auto deck = Deck(Warlord("queen"), 3);
  // The card and its rival fill the sentence, while the ids in unfit decide which tiles are
  // marked. Here they name the first bodyguard and the warlord, hence two marks.
  deck->verdict = {.fault = "DECK_FAULT_RIVALS",
                   .card = deck->bodyguards[0],
                   .rival = deck->warlord,
                   .unfit = {deck->bodyguards[0]->id, "queen"}};
  Open("DeckSummary", Decks({deck, Deck(Warlord("king"), 3)}));
  const auto marks = [this] {
    int count = 0;
    // Tiles may exist without being visible, so a sign counts only if it and everything above it
    // is active.
    for (CollectionItemViewModel* const tile : Object("contents").FindAllBelow<CollectionItemViewModel>())
      count += tile->Object().Find("unfitSign")->IsActiveInHierarchy();
    return count;
  };
  EXPECT_EQ(Client().TextOf("faultText"), "card 0 will not fight beside queen.");
  EXPECT_EQ(marks(), 2);
  // The king's deck has no verdict, so both the sentence and the marks must go when its tab is
  // chosen.
  Client().Click("Deck of king");
  Client().Step(2);
  EXPECT_FALSE(Client().IsShown("fault"));
  EXPECT_EQ(marks(), 0);
}

TEST_F(DeckSummaryViewTest, AnEmptyPlaceLeadsToTheEditorWhereTheDeckMayBeChanged) {
  const auto deck = Deck(Warlord("queen"), 3);
  Open("DeckSummary", Decks({deck}));
  for (const bool can_edit : {false, true}) {
    deck->can_edit = can_edit;
    Update(Decks({deck}));
    Client().ClickAt(Client().PlaceOf("bodyguardsDeployList/emptySlotPanel"));
    Client().StepFor(1s);
    // This is the constructor that takes a count: false gives an empty list, true a list with one
    // "edit".
    EXPECT_EQ(TakePresses(), std::vector<std::string>(can_edit, "edit"));
  }
}

TEST_F(DeckSummaryViewTest, TabsLeadFromDeckToDeck) {
  const auto model = Decks({Deck(Warlord("queen"), 1), Deck(Warlord("king"), 2)});
  Open("DeckSummary", model);
  // Recorded from after the opening, so the deck selected at the start is not among the values.
  const Recording selected(Screen().CurrentlySelectedDeckIndex());
  Client().Click("Deck of king");
  EXPECT_EQ(Client().TextOf("warlordName"), "king");
  EXPECT_EQ(Listed("bodyguardsDeployList"), "card 0, card 1");
  // A second click on the same tab must neither select again nor call the handler again.
  Client().Click("Deck of king");
  EXPECT_EQ(model->current_deck_index, 1);
  EXPECT_THAT(selected.values, ElementsAre(1)) << "It was selected already.";
  EXPECT_THAT(TakePresses(), ElementsAre("tab"));

  // There are two decks, so 7 points past the end; the second must stay on show and no new
  // selection be reported.
  model->current_deck_index = 7;
  Update(model);
  EXPECT_EQ(Client().TextOf("warlordName"), "king") << "There is no such deck.";
  Update(Decks({Deck(Warlord("queen"), 1)}));
  EXPECT_FALSE(Client().IsShown("deckTabLayoutGroup")) << "A single deck needs none.";
  EXPECT_THAT(selected.values, ElementsAre(1));
}

TEST_F(DeckSummaryViewTest, EachWayOutClosesItOnce) {
  // The last pair has no button and goes through the back button service, which must end in the
  // same handler as dismissing.
  const std::pair<const char*, const char*> cases[] = {
      {"deployButton", "deploy"}, {"editDeckButton", "edit"}, {"dismissButton", "dismiss"}, {"", "dismiss"}};
  for (const auto& [button, press] : cases) {
    Open("DeckSummary", Decks({Deck(Warlord("queen"), 1)}));
    *button ? Client().Click(button) : Get<IBackButtonService>().HandleBackPressed();
    Client().StepFor(1s);
    EXPECT_FALSE(Client().IsShown("DeckSummary")) << button;
    EXPECT_THAT(TakePresses(), ElementsAre(press));
  }
}

TEST_F(DeckSummaryViewTest, ExplainsDecksBeforeAnythingElse) {
  const auto model = Decks({Deck(Warlord("queen"), 1)});
  model->show_ftue = true;
  Open("DeckSummary", model);
  // While the introduction is up, going back must neither close the dialog nor reach the dismiss
  // handler.
  Get<IBackButtonService>().HandleBackPressed();
  Client().StepFor(1s);
  EXPECT_TRUE(Client().IsShown("DeckSummary"));
  EXPECT_THAT(TakePresses(), IsEmpty());
  Client().Click("ftueDismissButton");
  EXPECT_THAT(TakePresses(), ElementsAre("understood"));
  model->show_ftue = false;
  model->has_modifiers = true;
  model->decks[0]->can_edit = false;
  Update(model);
  EXPECT_FALSE(Client().IsShown("ftueScreen"));
  EXPECT_FALSE(Client().IsShown("editDeckButton"));
  Client().Click("modifierInfoButton");
  EXPECT_THAT(TakePresses(), ElementsAre("modifiers"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
