/*
 * Checks the two rows that the clan chat shows for friendly battles, an invitation and a result.
 * Each test loads a row from its layout file, gives the view model a hand-made model and reads
 * texts and buttons through the client. The models are changed in place and set again, so the
 * steps of a test build on one another.
 */
#include "engine/loop/clock.h"
#include "frontend/clans/chat/clan_message_views.h"
#include "frontend/clans/clan_views_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// What the chat tells of friendly battles.
using BattleRowsTest = ClanViewsTest;

TEST_F(BattleRowsTest, AnInvitationCanBeAcceptedWithADeckAndInTime) {
  Show(R"(<include file="clans/battleInvitation" name="row"/>)");
  int presses = 0;
  const auto invitation = std::make_shared<FriendlyPvPRequestModel>();
  invitation->display_name = "Tilly";
  invitation->deadline = Get<const Clock>().Now() + 10s;
  invitation->on_accept_clicked = [&] { ++presses; };
  const auto show = [&] {
    The<FriendlyPvPRequestViewModel>("row").SetModel(invitation);
    Client().Step(2);
  };
  show();
  EXPECT_TRUE(Client().IsShown("Tilly is looking for a friendly battle."));
  // The button needs both a deck and a deadline that lies ahead; here the deck is missing.
  EXPECT_FALSE(Client().IsUsable("acceptButton"));
  EXPECT_TRUE(Client().IsShown("setDeckPrompt"));

  invitation->deck_set = true;
  show();
  EXPECT_FALSE(Client().IsShown("setDeckPrompt"));
  Client().Click("acceptButton");
  EXPECT_EQ(presses, 1);
  // Nine of the ten seconds leave the button usable, and the tenth turns it off without a new
  // model.
  Client().StepFor(9s);
  EXPECT_TRUE(Client().IsUsable("acceptButton"));
  Client().StepFor(1s);
  EXPECT_FALSE(Client().IsUsable("acceptButton")) << "It has run out.";
  EXPECT_TRUE(Client().IsShown("Too late"));

  // Without a deadline the button stays off although the deck is set, and an empty name reads as
  // "Somebody".
  invitation->deadline.reset();
  invitation->display_name.clear();
  show();
  EXPECT_FALSE(Client().IsUsable("acceptButton"));
  EXPECT_TRUE(Client().IsShown("Somebody is looking for a friendly battle."));
}

TEST_F(BattleRowsTest, AResultTellsWhoHasWonAndLeadsToBoth) {
  Show(R"(<include file="clans/battleResult" name="row"/>)");
  std::string opened;
  const auto result = std::make_shared<FriendlyPvPResultModel>();
  result->first = {"1", "Tilly", "", [&] { opened += "first "; }};
  // A player without id, name or action is shown as "Somebody", and a click on him must do
  // nothing, which is why opened ends as "first ".
  result->second = {"", "", "", {}};
  for (const bool first_won : {true, false}) {
    result->first_won = first_won;
    The<FriendlyPvPResultViewModel>("row").SetModel(result);
    Client().Step(2);
    EXPECT_TRUE(Client().IsShown(Format("{0} has won a friendly battle.", first_won ? "Tilly" : "Somebody")));
    EXPECT_EQ(Client().IsShown("one/winner"), first_won);
    EXPECT_EQ(Client().IsShown("two/winner"), !first_won);
  }
  Client().Click("one");
  Client().Click("two");
  EXPECT_EQ(opened, "first ");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
