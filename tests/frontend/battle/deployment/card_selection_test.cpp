/*
 * Plays the choice of cards before a battle through a loaded scene with camera, board and hand,
 * using a simulated pointer. A test activates the view model with a row, a hand and the number of
 * cards to pick, drags cards between named objects, then reads the published rows, the highlights
 * and the places of the cards left in the hand. Frames have to be stepped between actions, because
 * cards glide to their places and a place read too early is one along the way.
 */
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/install.h"
#include "frontend/battle/board/install.h"
#include "frontend/battle/deployment/card_selection_view_model.h"
#include "frontend/battle/deployment/install.h"
#include "frontend/battle/visuals/install.h"
#include "support/log_book.h"
#include "support/recording.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using Slots = CardSelectionViewModel::Slots;
using testing::ElementsAre;
using testing::IsEmpty;

// The player's row and hand, seen from above as in a battle.
class CardSelectionTest : public StageTest {
 protected:
  CardSelectionTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallBattleVisuals(game);
      InstallBattleVisualPools(game);
      InstallBattleBoard(game);
      InstallBattleBoardTemplates(game);
      InstallDeployment(game);
      InstallDeploymentServices(game);
      game.Instance<IAudioService*>(&speaker_);
      game.Instance<IGameLogger*>(&log_);
    };
    Write("battle/card.xml", "<plate size='280 400' colour='$steel'><CardViewModel/><outline colour='$gold'/></plate>");
    Load(R"(<object position="0 8 -3.9" rotation="64 0 0"><Camera fieldOfView="42" seesWorld="true"/></object>
            <object><Canvas mode="World"/>
              <include file="battle/board" name="player" position="0 0 -0.8"/>
              <include file="battle/hand" name="hand" board="player"/>
            </object>)");
    Client().Step();
  }

  struct Speaker final : IAudioService {
    void TriggerEvent(int id) override { heard.push_back(id); }
    std::vector<int> heard;
  };

  static constexpr int warlord = 3;

  CardSelectionViewModel& Picker() { return The<CardSelectionViewModel>("hand"); }
  // Builds one model for each index in the hand, in the same order, and marks the one whose index
  // equals the warlord's. The half second afterwards lets the cards settle, so that tests can look
  // up their places at once.
  void Pick(int count, const Slots& active, const std::vector<int>& hand) {
    std::vector<Shared<const CardModel>> cards;
    for (const int index : hand) {
      const auto card = std::make_shared<CardModel>();
      card->uid = std::to_string(index);
      card->is_warlord = index == warlord;
      cards.push_back(card);
    }
    Picker().Activate(count, active, hand, cards, warlord);
    Client().StepFor(500ms);
  }
  void DragTo(std::string_view card, std::string_view to) {
    Client().Drag(card, Client().PlaceOf(to) - Client().PlaceOf(card));
  }
  // Together with the next two helpers this splits a drag into press, move and release, with a
  // frame after each, so that a test can look at the state in between.
  void Hold(std::string_view card) {
    Get<Input>().PressPointer(Client().PlaceOf(card));
    Client().Step();
  }
  void MoveTo(std::string_view place, Vec2 beside = {}) {
    Get<Input>().MovePointer(Client().PlaceOf(place) + beside);
    Client().Step();
  }
  void LetGo(std::string_view place) {
    Get<Input>().ReleasePointer(Client().PlaceOf(place));
    Client().Step();
  }
  // Where the cards lie, from the left, in steps from the middle.
  std::vector<float> Hand() {
    std::vector<float> places;
    for (const SceneObject* const card : Object("cards").Children()) {
      // Rounding to hundredths hides small float errors: with a step of 0.75, a card at x = -0.375
      // gives -0.5. Cards that were deployed are inactive and left out.
      if (card->IsActive()) places.push_back(std::round(card->LocalPosition().x / 0.75f * 100) / 100);
    }
    std::ranges::sort(places);
    return places;
  }
  // Which slots are highlighted.
  std::string Highlights() {
    std::string shown;
    for (const char* const target : {"target0", "target1", "target2"}) {
      // Asks for activity in the whole hierarchy, so a highlight below a hidden parent counts as
      // not shown.
      shown += Object(Format("{0}/highlight", target)).IsActiveInHierarchy() ? 'x' : '.';
    }
    return shown;
  }

  Speaker speaker_;
  LogBook log_;
};

TEST_F(CardSelectionTest, CardsAreDraggedIntoSlotsUntilEnoughLieThere) {
  Pick(2, {-1, -1, -1}, {4, 5, 6});
  Recording picked(Picker().CardsPicked());
  EXPECT_THAT(Hand(), ElementsAre(-1, 0, 1));
  EXPECT_EQ(Highlights(), "xxx");

  DragTo("card1", "target0");
  Client().StepFor(500ms);
  // The two cards left close the gap around the middle, half a step to each side.
  EXPECT_THAT(Hand(), ElementsAre(-0.5f, 0.5f));
  EXPECT_FALSE(picked.is_completed);
  DragTo("card0", "target2");
  EXPECT_TRUE(picked.is_completed);
  // Object names count positions in the hand, while rows hold indices: card1 is index 5 and card0
  // is index 4.
  EXPECT_THAT(picked.values, ElementsAre(Slots{-1, -1, -1}, Slots{5, -1, -1}, Slots{5, -1, 4}));
  EXPECT_THAT(Hand(), IsEmpty());
  EXPECT_EQ(Highlights(), "...");

  // Subscribing after the end still yields the final row and the completion, but not the rows
  // before it.
  Recording latecomer(Picker().CardsPicked());
  EXPECT_THAT(latecomer.values, ElementsAre(Slots{5, -1, 4}));
  EXPECT_TRUE(latecomer.is_completed);
}

TEST_F(CardSelectionTest, APickThatCannotGoOnIsDone) {
  struct Case {
    int count;
    Slots active;
    std::vector<int> hand;
  };
  // In turn: no card is asked for, the hand is empty, the row is full, and the only card in the
  // hand already lies in the row. Each completes at once with the row unchanged.
  const Case cases[] = {{0, {-1, 5, -1}, {4}}, {2, {-1, 5, -1}, {}}, {1, {7, 5, 8}, {4}}, {1, {-1, 5, -1}, {5}}};
  for (const Case& each : cases) {
    SCOPED_TRACE(testing::PrintToString(each.active));
    Pick(each.count, each.active, each.hand);
    Recording picked(Picker().CardsPicked());
    EXPECT_THAT(picked.values, ElementsAre(each.active));
    EXPECT_TRUE(picked.is_completed);
    EXPECT_THAT(Hand(), IsEmpty());
    EXPECT_EQ(Highlights(), "...");
  }
  // Three are asked for but the hand has one, so the pick ends once that one is placed.
  Pick(3, {-1, -1, -1}, {4});
  Recording picked(Picker().CardsPicked());
  DragTo("card0", "target1");
  EXPECT_THAT(picked.values, ElementsAre(Slots{-1, -1, -1}, Slots{-1, 4, -1}));
  EXPECT_TRUE(picked.is_completed);
}

TEST_F(CardSelectionTest, ACardMakesWayForTheOneThatIsHeldAboveIt) {
  Pick(2, {-1, 8, -1}, {4, 5});
  Recording picked(Picker().CardsPicked());
  Hold("card0");
  MoveTo("target1");
  // Card 8 gives up the middle while card 4 is only held above it; the row is published before
  // anything is dropped.
  EXPECT_THAT(picked.values.back(), ElementsAre(-1, -1, 8));
  EXPECT_TRUE(Client().IsShown("target1/invitation"));
  MoveTo("target1", {3, 3});
  // Moving within the same slot must not shuffle again: there are still just the initial row and
  // the one after the first move.
  EXPECT_EQ(picked.values.size(), 2u);
  MoveTo("target2");
  EXPECT_THAT(picked.values.back(), ElementsAre(-1, 8, -1));
  LetGo("target2");
  EXPECT_THAT(picked.values.back(), ElementsAre(-1, 8, 4));

  // However quick the finger is.
  Get<Input>().PressPointer(Client().PlaceOf("card1"));
  // Press and release come without a frame between them, yet card 8 must still move to slot 0
  // before card 5 takes the middle.
  LetGo("target1");
  EXPECT_THAT(picked.values.back(), ElementsAre(8, 5, 4));
}

TEST_F(CardSelectionTest, OnlyTheMiddleIsRecommendedForTheWarlord) {
  Pick(3, {-1, -1, -1}, {4, warlord});
  EXPECT_EQ(Highlights(), "xxx");
  Hold("card1");
  // Card 3, the warlord, is now held, and it stays over the hand so that no slot is involved; only
  // the highlights react to what is held.
  MoveTo("card0");
  EXPECT_EQ(Highlights(), ".x.");
  LetGo("card0");
  EXPECT_EQ(Highlights(), "xxx");
  Client().StepFor(500ms);
  DragTo("card0", "target0");
  // Only the warlord is left in the hand, so the middle alone is highlighted without anything
  // being held. The drop on slot 2 below is accepted all the same, as the highlight is only
  // advice.
  EXPECT_EQ(Highlights(), ".x.");
  Client().StepFor(500ms);
  DragTo("card1", "target2");
  EXPECT_EQ(Highlights(), "...");
}

TEST_F(CardSelectionTest, ACardThatIsNotDroppedOnASlotComesBack) {
  Pick(1, {8, -1, -1}, {4, 5, 6});
  Recording picked(Picker().CardsPicked());
  const std::vector<float> hand = Hand();
  const std::function<void()> ends[] = {
      [&] { LetGo("card0"); },                // beside the board
      [&] { Get<Input>().CancelPointer(); },  // outside of the window
      [&] {
        Get<Input>().PressPointer(Client().PlaceOf("card0") - Vec2{0, 20});
      },  // a second finger
  };
  for (const std::function<void()>& end : ends) {
    Hold("card1");
    MoveTo("target1");
    end();
    Client().Step(2);
    // After two frames the card is still on its way back; after half a second it lies where it
    // began.
    EXPECT_NE(Hand(), hand);
    Client().StepFor(500ms);
    EXPECT_EQ(Hand(), hand);
    // Ends any press still open, such as that of the second finger, before the next round starts.
    Get<Input>().CancelPointer();
  }
  // It can be caught on its way.
  Hold("card1");
  MoveTo("target1");
  Get<Input>().CancelPointer();
  Client().Step(3);
  DragTo("card1", "target1");
  // None of the broken-off drags published a row, since slot 1 was free and nothing had to make
  // way.
  EXPECT_THAT(picked.values, ElementsAre(Slots{8, -1, -1}, Slots{8, 5, -1}));
}

TEST_F(CardSelectionTest, WhatIsHeldWhenThePickEndsIsNotPartOfTheNextOne) {
  Pick(1, {-1, -1, -1}, {4, 5});
  Hold("card0");
  MoveTo("target1");
  Picker().Deactivate();
  EXPECT_THAT(Hand(), IsEmpty());
  EXPECT_FALSE(Get<ICardSelectionService>().DragObject());

  Pick(1, {-1, -1, -1}, {6, 7});
  Recording picked(Picker().CardsPicked());
  // The pointer is still down from the first pick. Neither moving nor releasing it may affect the
  // new cards, which is why just the initial row has been recorded until the fresh drag.
  MoveTo("target2");
  EXPECT_THAT(Hand(), ElementsAre(-0.5f, 0.5f));
  LetGo("target2");
  EXPECT_EQ(picked.values.size(), 1u);
  DragTo("card0", "target2");
  EXPECT_THAT(picked.values.back(), ElementsAre(-1, -1, 6));
}

TEST_F(CardSelectionTest, EachCardOfAFullHandCanBeTapped) {
  // A smaller pick is played to its end first, so the full hand is shown by a view that has
  // already dealt and deployed cards.
  Pick(1, {-1, -1, -1}, {4, 5});
  DragTo("card0", "target1");
  Pick(1, {-1, -1, -1}, {10, 11, 12, 13, 14, 15, 16});
  const Recording tapped(Picker().CardClicked());
  for (const SceneObject* const card : Object("cards").Children()) {
    // Taps at 15% of the width and half the height instead of the centre, so a neighbour covering
    // that left strip would make the test fail.
    const Vec3 left_edge = card->LocalToWorld(Vec3(card->GetRect().At({0.15f, 0.5f})));
    const Vec2 place = card->FindAbove<Canvas>()->WorldToScreen(left_edge).value();
    EXPECT_GT(place.x, 0);
    Client().ClickAt(place);
  }
  EXPECT_THAT(tapped.values, ElementsAre(10, 11, 12, 13, 14, 15, 16));
}

TEST_F(CardSelectionTest, AFullHandLiesWithinEveryWindow) {
  Pick(1, {-1, -1, -1}, {10, 11, 12, 13, 14, 15, 16});
  for (const Vec2 size : {Vec2{540, 960}, Vec2{540, 1170}, Vec2{900, 1200}, Vec2{1280, 720}}) {
    Client().SetWindowSize(size);
    // The layout gets time to follow the new window size before the corners are projected to the
    // screen.
    Client().StepFor(500ms);
    for (const SceneObject* const card : Object("cards").Children()) {
      for (const Vec3 corner : card->WorldCorners()) {
        const Vec2 place = card->FindAbove<Canvas>()->WorldToScreen(corner).value();
        EXPECT_TRUE((Rect{{}, size}.Contains(place)))
            << size.x << " x " << size.y << ": " << place.x << ", " << place.y;
      }
    }
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
