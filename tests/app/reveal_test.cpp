/*
 * Plays awards on the reveal screen of a running client and checks what the player sees and which
 * buttons he may press. Awards are picked from the client's own card data or written by hand, then
 * started as a routine on the client's runner. Nothing moves by itself: a test has to step the
 * client's time until a control shows or the routine's handle reports its end. The fixture's
 * helpers start a reveal, turn its cards and confirm that it has ended, so a test must be in the
 * menu before it calls them.
 */
#include <cmath>

#include "api/records/card_data.h"
#include "api/records/player_events.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/contracts/i_gacha_service.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_game_state_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// What comes out of packs, over the real menu.
class RevealTest : public GameTest {
 protected:
  // Cards of this rarity, of which the player had this many.
  std::vector<AwardEventInventoryItem> Cards(std::size_t count, Rarity rarity, int previous_quantity) const {
    // The present value is dereferenced unchecked, so the card data must have arrived: call this
    // only after the launch into the menu.
    const Shared<const CardData> cards = *PresentValue(client_->Get<GameStateRepository>().CardData());
    std::vector<AwardEventInventoryItem> items;
    // If there are fewer cards of the rarity than asked for, the list is simply shorter. The tests
    // that count pages or columns rely on there being enough.
    for (const auto& [id, card] : cards->characters) {
      if (items.size() == count) break;
      if (card->rarity == rarity) items.push_back({.id = id, .quantity = 1, .previous_quantity = previous_quantity});
    }
    return items;
  }
  RoutineHandle Reveal(const AwardItemsEvent& event) {
    // The routine runs on after this call returns, so it gets a shared copy of the event instead
    // of a reference to the caller's local.
    return client_->Get<IRoutineRunner>().StartRoutine(
        client_->Get<IGachaService>().RevealGachaPackContents(std::make_shared<AwardItemsEvent>(event)));
  }
  RoutineHandle Reveal(std::vector<AwardEventInventoryItem> items) {
    AwardItemsEvent event;
    event.awarded_items = std::move(items);
    const RoutineHandle reveal = Reveal(event);
    // The other overload returns at once; this one waits for the screen and a second more, so that
    // a test can press its buttons right away.
    client_->StepUntil([&] { return client_->IsShown("Gacha"); });
    client_->StepFor(1s);
    return reveal;
  }
  // Until it may be pressed again.
  void Dismiss() {
    client_->Click("dismissButton");
    // After the last page the button is gone for good, otherwise it is locked for a while. Waiting
    // for its return alone would hang in the first case.
    client_->StepUntil([&] { return !client_->IsShown("dismissButton") || client_->IsUsable("dismissButton"); });
  }
  void ExpectEnd(const RoutineHandle& reveal) {
    // The routine may end a little before the screen has left, hence the extra half second before
    // looking.
    client_->StepUntil([&] { return reveal.HasEnded(); }, 2s);
    client_->StepFor(500ms);
    EXPECT_FALSE(client_->IsShown("Gacha"));
  }
};

TEST_F(RevealTest, TheCardsOfAPageTurnOneByOneOrAllAtOnce) {
  LaunchIntoMenu();
  // Eleven cards make a page of nine and a page of two. A previous quantity of 0 makes them new,
  // which must stay hidden until a card is turned.
  const RoutineHandle reveal = Reveal(Cards(11, Rarity::Common, 0));
  EXPECT_TRUE(Shows("Page 1 of 2"));
  EXPECT_FALSE(Shows("NEW"));
  client_->Click("card2/openButton");
  client_->StepFor(200ms);
  // This presses by position, whatever lies there by now. The card is still turning, so the press
  // must finish the turn and not open the card's own page.
  client_->ClickAt(client_->PlaceOf("card2/cardViewer"));
  client_->StepFor(1s);
  EXPECT_TRUE(client_->IsShown("card2/newBanner")) << "Whoever presses twice does not want to read the card.";
  EXPECT_FALSE(client_->IsShown("card2/cardBack"));
  EXPECT_TRUE(client_->IsShown("card3/cardBack"));
  // The label tells what a press would do: "Reveal" while a card lies face down, then "Next page",
  // or "Onwards" on the last page.
  EXPECT_EQ(client_->TextOf("dismissButton"), "Reveal");

  Dismiss();
  EXPECT_FALSE(client_->IsShown("card3/cardBack"));
  EXPECT_EQ(client_->TextOf("dismissButton"), "Next page");
  client_->Click("dismissButton");
  client_->StepFor(250ms);
  EXPECT_FALSE(client_->IsUsable("dismissButton")) << "Whoever presses twice would miss the cards.";
  EXPECT_TRUE(Shows("Page 2 of 2"));
  client_->StepFor(1s);
  EXPECT_FALSE(client_->IsShown("card3"));
  client_->Click("card1/openButton");
  EXPECT_EQ(client_->TextOf("dismissButton"), "Reveal");
  // Turning the last card by hand changes the label just as the button would, without a press on
  // it.
  client_->Click("card2/openButton");
  EXPECT_EQ(client_->TextOf("dismissButton"), "Onwards");
  EXPECT_FALSE(client_->IsShown("skipButton"));
  client_->Click("dismissButton");
  ExpectEnd(reveal);
}

TEST_F(RevealTest, TheFewerThereAreTheLargerTheyLieAndSideBySideInAWideWindow) {
  LaunchIntoMenu();
  struct Page {
    std::size_t cards;
    float size;
    std::size_t columns, wide_columns;
  };
  // Each row is played in the narrow window first and then in the wide one, where only the number
  // of columns is checked.
  for (const Page& page : {Page{1, 700, 1, 1}, Page{4, 400, 2, 4}, Page{5, 300, 3, 3}, Page{9, 300, 3, 5}}) {
    const RoutineHandle reveal = Reveal(Cards(page.cards, Rarity::Common, 1));
    // Counts the cards that lie level with the first, give or take a pixel. With four cards in two
    // columns, card2 is level and card3 is not, so the count stops at 2. The bound keeps it from
    // asking for a card that does not exist.
    const auto columns = [&] {
      std::size_t count = 1;
      const auto is_beside = [&](std::size_t card) {
        return std::abs(client_->PlaceOf(Format("card{0}", card)).y - client_->PlaceOf("card1").y) < 1;
      };
      while (count < page.cards && is_beside(count + 1)) ++count;
      return count;
    };
    EXPECT_EQ(client_->Find("card1").GetRect().size.x, page.size);
    EXPECT_EQ(columns(), page.columns) << page.cards;
    client_->SetWindowSize({480, 270});
    client_->Step(2);
    EXPECT_EQ(columns(), page.wide_columns) << page.cards;
    // The next round measures the card size in the narrow window again, so the shape has to be
    // restored before it starts.
    client_->SetWindowSize({270, 480});
    client_->Click("skipButton");
    ExpectEnd(reveal);
  }
}

TEST_F(RevealTest, WhoSkipsTheCardsSeesWhatMatters) {
  LaunchIntoMenu();
  // The player has five of each already, so no card is new and only the rarity can bring one into
  // the summary.
  std::vector<AwardEventInventoryItem> cards = Cards(10, Rarity::Common, 5);
  const std::vector<AwardEventInventoryItem> legendary = Cards(1, Rarity::Legendary, 5);
  cards.insert(cards.end(), legendary.begin(), legendary.end());
  RoutineHandle reveal = Reveal(cards);
  client_->Click("skipButton");
  client_->StepFor(1s);
  EXPECT_TRUE(Shows("The best of it"));
  EXPECT_TRUE(Shows("Legendary"));
  EXPECT_FALSE(Shows("Common"));
  EXPECT_FALSE(client_->IsShown("skipButton"));
  client_->Click("dismissButton");
  ExpectEnd(reveal);

  // Owned commons alone leave nothing to sum up, so here the skip ends the reveal without another
  // press.
  reveal = Reveal(Cards(3, Rarity::Common, 5));
  EXPECT_TRUE(Shows("Rewards"));
  client_->Click("skipButton");
  ExpectEnd(reveal);
}

TEST_F(RevealTest, ATapHurriesTheMomentOfALegendaryCard) {
  LaunchIntoMenu();
  const RoutineHandle reveal = Reveal(Cards(2, Rarity::Legendary, 0));
  client_->Click("card1/openButton");
  client_->StepFor(500ms);
  // While the first card has its moment, the second cannot be pressed, and the driver throws
  // instead of clicking.
  EXPECT_THROW(client_->Click("card2/openButton"), DriverError);
  // A tap on the title serves to cut the moment short. The second card gets no such tap and is
  // given four seconds instead.
  client_->ClickAt(client_->PlaceOf("Gacha/titleText"));
  client_->StepFor(1s);
  client_->Click("card2/openButton");
  client_->StepFor(4s);
  EXPECT_EQ(client_->TextOf("dismissButton"), "Onwards");
  client_->Click("dismissButton");
  ExpectEnd(reveal);
}

TEST_F(RevealTest, WildcardsSayHowManyThePlayerHasAndWhenThatIsAll) {
  LaunchIntoMenu();
  AwardItemsEvent event;
  event.awarded_wildcards = {{"EPIC", 3, 30, 30}, {"RARE", 2, 12, 30}};
  Reveal(event);
  // The overload for whole events does not wait, so the test waits for the second card itself.
  client_->StepUntil([&] { return client_->IsShown("card2/cardBack"); });
  client_->StepFor(1s);
  Dismiss();
  client_->StepFor(1s);
  EXPECT_TRUE(Shows("30/30"));
  EXPECT_TRUE(Shows("12/30"));
  EXPECT_FALSE(client_->IsShown("card2/callToAction"));
  const std::string explanation = "You cannot hold more of these. Spend some, or the next ones are lost.";
  // Only the wildcard at its limit, 30 of 30, carries the sign; the one with 12 of 30 has none.
  // The explanation stays only while the sign is held, so press and release are sent separately.
  const Vec2 sign = client_->PlaceOf("card1/callToAction");
  client_->Get<Input>().PressPointer(sign);
  client_->StepFor(500ms);
  EXPECT_TRUE(Shows(explanation));
  client_->Get<Input>().ReleasePointer(sign);
  client_->StepFor(500ms);
  EXPECT_FALSE(Shows(explanation));
}

TEST_F(RevealTest, AwardsThatComeTogetherAreBothShown) {
  LaunchIntoMenu();
  AwardItemsEvent coins, gems;
  coins.awarded_currency["CN"] = 1234;
  gems.awarded_currency["GM"] = 56;
  // Both start without a step in between, so the second has to wait for its turn.
  const RoutineHandle first = Reveal(coins), second = Reveal(gems);
  for (const char* const amount : {"x1,234", "x56"}) {
    // In the second round this waits for the card of the second award, which comes only once the
    // first has been dismissed.
    client_->StepUntil([&] { return client_->IsShown("card1/cardBack"); });
    client_->StepFor(500ms);
    Dismiss();
    client_->StepFor(500ms);
    EXPECT_TRUE(Shows(amount)) << amount;
    client_->Click("dismissButton");
    client_->StepFor(1s);
  }
  ExpectEnd(second);
}

// Back from the card, everything lies as it was. If the whole menu goes, the next award finds the screen free.
TEST_F(RevealTest, OutlivesWhateverComesInBetween) {
  LaunchIntoMenu();
  const RoutineHandle reveal = Reveal(Cards(2, Rarity::Common, 1));
  client_->Click("card1/openButton");
  client_->StepFor(1s);
  client_->Click("card1/cardViewer");
  client_->StepFor(1s);
  EXPECT_FALSE(client_->IsShown("Gacha"));
  client_->Back();
  client_->StepFor(1s);
  EXPECT_TRUE(client_->IsShown("card1/portrait"));
  EXPECT_FALSE(client_->IsShown("card1/cardBack"));
  EXPECT_TRUE(client_->IsShown("card2/cardBack"));

  // The battle replaces the menu while a card still lies face down. The routine has to end
  // nevertheless, although nobody dismissed it.
  client_->Get<IGameStateService>().StartBattle(SilentBattle());
  Reach("Back to the menu");
  EXPECT_TRUE(reveal.HasEnded());
  client_->Click("Back to the menu");
  Reach("To war");
  const RoutineHandle next = Reveal(Cards(1, Rarity::Common, 1));
  Dismiss();
  client_->Click("dismissButton");
  ExpectEnd(next);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
