/*
 * Plays through the clan screens as a player would: searching, joining, writing a message, and
 * watching the tab's badge count what arrives. Both tests begin with Enter and then mostly wait
 * for what is shown instead of for a fixed time.
 */
#include "clans_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class ClansTest : public ClansWalkTest {
 protected:
  void Write(const std::string& text) {
    client_->Click("writeButton");
    client_->TypeInto("entryPanel/field", text);
    client_->Click("entryPanel/doneButton");
  }
};

TEST_F(ClansTest, FromTheSearchToAFirstMessage) {
  Enter(LocalPlayers::clanless);
  Await("clansList/nameText");
  client_->TypeInto("searchField", "toad");
  client_->Click("searchButton");
  // The list may show the toads before the search has run, so the other clan's absence is what
  // proves the filter.
  client_->StepUntil([&] { return Shows("Order of the Toad") && !Shows("The Late Lanterns"); });
  client_->Click("clansList/widgetButton");
  Await("joinButton");
  client_->Click("joinButton");
  client_->StepUntil([&] { return client_->IsShown("writeButton") && !client_->IsShown("ClanScreen"); });
  client_->StepFor(1s);
  EXPECT_FALSE(client_->IsShown("createTab"));

  Write("Hello, toads!");
  EXPECT_TRUE(Shows("Hello, toads!")) << "at once";
  // The failure mark says nothing while the message is still pending, so it is checked only
  // afterwards.
  client_->StepUntil([&] { return !client_->IsShown("pendingObject"); });
  EXPECT_FALSE(client_->IsShown("failedObject"));
}

TEST_F(ClansTest, UnreadMessagesCountOnTheTabUntilThePlayerSeesThem) {
  Enter(LocalPlayers::clanmate);
  Await("writeButton");
  client_->StepUntil([&] { return !client_->IsShown("tabs/MainGuildControl/badge"); });
  Server().Take(Shortcut::SendMessage);
  client_->StepFor(3s);
  EXPECT_FALSE(client_->IsShown("tabs/MainGuildControl/badge")) << "He looks on.";

  // The first message was seen on the open tab, so only the one sent from here on counts: 1, not
  // 2.
  TurnToScreen("MainBattleControl");
  Server().Take(Shortcut::SendMessage);
  client_->StepUntil([&] { return client_->IsShown("tabs/MainGuildControl/badge"); });
  EXPECT_EQ(client_->TextOf("tabs/MainGuildControl/badge/badgeText"), "1");
  TurnToScreen("MainGuildControl");
  client_->StepUntil([&] { return !client_->IsShown("tabs/MainGuildControl/badge"); });
}

}  // namespace
}  // namespace OrvikGames::Tamsic
