/*
 * Checks when the dialogs for messages and rank-ups appear, and that they do not come at the wrong
 * moment. Rank-ups are set off through the cheats panel by Trigger, and ExpectDialog waits for
 * what should follow.
 */
#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class EventsTest : public GameTest {
 protected:
  // As a developer does it.
  void Trigger(const char* event) {
    // The panel has to be closed beforehand, because toggling is all that opens it here. The
    // second toggle closes it again, so that it does not cover what the event shows.
    ToggleCheats();
    ClickCheat("+##Events/Synthetic");
    ClickCheat(Format("Trigger##{0}", event));
    ToggleCheats();
  }
  void ExpectDialog(const char* content) {
    client_->StepUntil([&] { return client_->IsShown(content); }, 10s);
    client_->StepFor(1s);
  }
};

TEST_F(EventsTest, MessagesLeadIntoTheMenuOnTheirFirstVisit) {
  LaunchIntoMenu({.config_overrides = {{R"({"inAppMessages":{"isEnabled":true}})"}}});
  ExpectDialog("InAppMessage");
  client_->Click("InAppMessage/okButton");
  // Confirming the first message leads to another one. The loop then backs out of however many are
  // left.
  ExpectDialog("InAppMessage");
  while (client_->IsShown("InAppMessage")) {
    client_->Back();
    client_->StepFor(3s);
  }
  EXPECT_TRUE(client_->IsShown("screens/LiveEventScreen/content"));
  EXPECT_FALSE(client_->IsShown("screens/MainBattleControl/content"));
}

TEST_F(EventsTest, ARankUpIsCelebratedOnce) {
  LaunchIntoMenu();
  client_->SetWindowSize({540, 960});
  Trigger("Rank up");
  ExpectDialog("RankUp");
  client_->Click("Skip");
  client_->StepFor(2s);
  client_->Click("Onwards");
  client_->StepFor(5s);
  EXPECT_FALSE(client_->IsShown("RankUp"));
  EXPECT_TRUE(Shows("To war"));
}

TEST_F(EventsTest, WhatComesWhileAnOpponentIsSoughtIsShownAfterwards) {
  LaunchIntoMenu();
  // The search for a match is held up for an hour, so it cannot end by itself during the test. The
  // rank-up has to wait until the search is cancelled.
  const Subscription endless = SwitchOn({.kind = Fault::Slow, .path = "/find-match", .delay = 1h});
  GoToBattle();
  client_->StepUntil([&] { return client_->IsShown("cancelButton"); });
  Trigger("Rank up");
  client_->StepFor(1s);
  EXPECT_FALSE(client_->IsShown("RankUp"));
  client_->Click("cancelButton");
  ExpectDialog("RankUp");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
