/*
 * Checks the deck editor: the points left, the cards on offer, the search and the buttons. The
 * constructor fills one deck with small collections and puts it into model_. Tests change deck_ or
 * model_ in place and pass model_ to Update, because the screen is given its state anew rather
 * than watching the fields. Searches and filter requests are recorded, so repeated or surplus
 * calls show up.
 */
#include "engine/ui/image.h"
#include "ui/controls/progress_bar.h"

#include "deck_view_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

class EditDeckViewTest : public DeckViewTest {
 protected:
  EditDeckViewTest() {
    deck_->warlord = Warlord("queen");
    deck_->deck = std::make_shared<DeckModel>();
    deck_->can_deploy = true;
    deck_->bodyguard_collection = {Model(Owned("wolf")), Model(Owned("bear")), Model(Owned("fox"))};
    // A warlord shares the id "wolf" with a bodyguard, to show that exclusions thin out the
    // bodyguards only.
    deck_->warlord_collection = {Warlord("king"), Warlord("wolf")};
    model_->decks = {deck_};
    model_->max_deck_points = 40;
    model_->on_search_updated = [this](const std::string& text) { searches_.push_back(text); };
  }

  static Shared<CharacterModel> Excluding(const char* id, const char* excluded) {
    Character card = Owned(id);
    card.deck_exclusions.characters = {excluded};
    return Model(card);
  }

  const Shared<EditDeckModel> deck_ = std::make_shared<EditDeckModel>();
  const Shared<EditDecksModel> model_ = std::make_shared<EditDecksModel>();
  std::vector<std::string> searches_;
};

TEST_F(EditDeckViewTest, TellsHowManyPointsAreLeft) {
  Open("EditDeck", model_);
  const auto colour = [this] { return The<Image>("points/fill").GetColour(); };
  // Taken before any case is over the limit, as the measure for the later comparisons.
  const Colour regular = colour();
  // The text shows allowed minus used, and the bar shows used over allowed, at most 1. So 10 of 40
  // reads "30 / 40" with 0.25 filled, and 45 of 40 reads "-5 / 40" with a full bar in another
  // colour. An allowance of 0 must not lead to a division: nothing used stays empty, 3 used counts
  // as too much.
  const struct {
    int used, allowed;
    const char* text;
    float share;
    bool is_too_much;
  } cases[] = {{0, 40, "40 / 40", 0, false},
               {10, 40, "30 / 40", 0.25f, false},
               {45, 40, "-5 / 40", 1, true},
               {0, 0, "0 / 0", 0, false},
               {3, 0, "-3 / 0", 1, true}};
  for (const auto& row : cases) {
    deck_->deck->points = row.used;
    model_->max_deck_points = row.allowed;
    Update(model_);
    EXPECT_EQ(Client().TextOf("pointsRemainingText"), row.text);
    EXPECT_FLOAT_EQ(The<Image>("points/fill").FillAmount(), row.share) << row.text;
    EXPECT_EQ(colour() != regular, row.is_too_much) << row.text;
  }
}

TEST_F(EditDeckViewTest, OffersNobodyWhomTheDeckExcludes) {
  Open("EditDeck", model_);
  EXPECT_EQ(Listed("bodyguardList"), "wolf, bear, fox");
  // Exclusions of the warlord and of the bodyguards add up: the queen removes wolf, the hunter
  // fox, and bear remains.
  deck_->warlord = Excluding("queen", "wolf");
  deck_->bodyguards = {Excluding("hunter", "fox")};
  Update(model_);
  EXPECT_EQ(Listed("bodyguardList"), "bear");
  EXPECT_EQ(Listed("warlordsList"), "king, wolf");
  EXPECT_FALSE(Client().IsShown("bodyguardNoResults"));
  deck_->bodyguards.push_back(Excluding("trapper", "bear"));
  Update(model_);
  EXPECT_TRUE(Client().IsShown("bodyguardNoResults"));
  // Only the queen's exclusion is left, so wolf stays away while bear and fox return.
  deck_->bodyguards.clear();
  Update(model_);
  EXPECT_EQ(Listed("bodyguardList"), "bear, fox") << "They come back with the first of the two gone.";
}

TEST_F(EditDeckViewTest, OffersFirstWhatTheDeckLacksMost) {
  Open("EditDeck", model_);
  const auto is_led_by_warlords = [this] {
    // The greater y is the higher place on the screen.
    return Client().PlaceOf("warlordsList").y > Client().PlaceOf("bodyguardList").y;
  };
  EXPECT_FALSE(is_led_by_warlords());
  deck_->warlord = nullptr;
  Update(model_);
  EXPECT_TRUE(is_led_by_warlords());
  deck_->warlord_collection.clear();
  Update(model_);
  EXPECT_FALSE(Client().IsShown("warlordSection"));
}

TEST_F(EditDeckViewTest, ForgetsTheSearchWhenItCloses) {
  Open("EditDeck", model_);
  EXPECT_FALSE(Client().IsShown("clearSearchTextButton"));
  Client().TypeInto("searchInput", "wo");
  // The button appears only once there is text, so the screen needs a step before the click.
  Client().Step();
  Client().Click("clearSearchTextButton");
  EXPECT_THAT(searches_, ElementsAre("wo", ""));
  Client().TypeInto("searchInput", "x");
  // Finishing empties the field without reporting a search, so the last entry stays "x".
  Screen().Finished();
  Update(model_);
  EXPECT_EQ(Client().TextOf("searchInput/label"), "");
  EXPECT_THAT(searches_, ElementsAre("wo", "", "x"));
}

TEST_F(EditDeckViewTest, OffersTheWaysThatTheBattleHas) {
  std::vector<std::string> presses;
  const auto note = [&](const char* press) { return [&presses, press] { presses.emplace_back(press); }; };
  model_->on_deploy_clicked = note("deploy");
  model_->on_dismiss_clicked = note("dismiss");
  model_->on_clear_defeated = note("clear");
  model_->on_sort_clicked = note("sort");
  Open("EditDeck", model_);
  EXPECT_FALSE(Client().IsShown("confirmButton"));
  EXPECT_TRUE(Client().IsShown("deckStats"));
  Client().Click("sortButton");
  Press("deployButton");

  // With confirming asked for, the confirm button replaces the deploy button and the statistics
  // are hidden.
  deck_->show_confirm = deck_->show_clear_defeated = true;
  deck_->can_deploy = false;
  Open("EditDeck", model_);
  EXPECT_FALSE(Client().IsShown("deployButton"));
  EXPECT_FALSE(Client().IsUsable("confirmButton"));
  EXPECT_FALSE(Client().IsShown("deckStats"));
  Client().Click("clearDefeatedButton");
  Press("dismissButton");

  deck_->can_deploy = true;
  Open("EditDeck", model_);
  Press("confirmButton");
  // The second "dismiss" comes from the confirm button, which uses the same handler.
  EXPECT_THAT(presses, ElementsAre("sort", "deploy", "clear", "dismiss", "dismiss"));
  EXPECT_FALSE(Client().IsShown("EditDeck"));
}

TEST_F(EditDeckViewTest, AsksForAlliesAsOftenAsThePlayerDoes) {
  model_->show_deck_filter_options = true;
  Open("EditDeck", model_);
  Client().Click("With allies");
  // The same choice again is not swallowed but asks a second time.
  Client().Click("With allies");
  EXPECT_THAT(deck_edit_.filters, ElementsAre(DeckFilter::IncludeAllies, DeckFilter::IncludeAllies));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
