/*
 * Builds a deck by tapping in the editor and then takes it into a battle. The deck's contents are
 * read from the editor's model and the scroll position from the view around its cards, so the test
 * can tell that adding a card changes the first without moving the second.
 */
#include "engine/controls/scroll_view.h"
#include "foundation/views/view_model.h"
#include "frontend/cards/collection/card_texts.h"
#include "frontend/cards/decks/deck_screen_models.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class DeckEditorTest : public GameTest {
 protected:
  void Press(std::string_view control) {
    client_->Click(control);
    client_->StepFor(1s);
  }
  const EditDeckModel& Deck() const {
    return *client_->Find("EditDeck").FindBelow<ViewModelOf<EditDecksModel>>()->Model()->decks.at(0);
  }
  Vec2 Scrolled() const { return client_->Find("EditDeck/itemContainer").FindAbove<ScrollView>()->ContentPosition(); }
};

TEST_F(DeckEditorTest, TwoTapsPutACardIntoTheDeckThatThenFights) {
  LaunchIntoMenu();
  client_->SetWindowSize({540, 960});
  Press("To war");
  Press("Change deck");
  Press("With allies");
  client_->Drag("bodyguardList", {0, 60});
  client_->StepFor(1s);
  const Vec2 scrolled = Scrolled();
  const std::size_t count = Deck().bodyguards.size();
  // Kept by pointer, since index 5 may mean another card once this one is in the deck.
  const Shared<CharacterModel> chosen = Deck().bodyguard_collection.at(5);

  Press(client_->Get<CardTexts>().NameOf(*chosen));
  // Click and not Press: the deck must have grown before another second passes.
  client_->Click("selectButton");
  ASSERT_EQ(Deck().bodyguards.size(), count + 1) << "It answers at once.";
  EXPECT_EQ(Deck().bodyguards.back()->id, chosen->id);
  client_->StepFor(1s);
  EXPECT_EQ(Scrolled(), scrolled) << "The player goes on where he was.";
  EXPECT_GT(scrolled.y, 0);

  Press("EditDeck/dismissButton");
  GoToBattle();
  ReachBattle();
}

}  // namespace
}  // namespace OrvikGames::Tamsic
