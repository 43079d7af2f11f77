/*
 * Fills in the forms for founding and changing a clan, and checks what the player is told, what he
 * pays and when the form closes. Each press is followed by a second for the screen to settle,
 * while answers of the server are awaited by what they change. The founder's test sends the form
 * twice, first without an icon and then with its answer lost.
 */
#include "clans_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class ClanFormsAppTest : public ClansWalkTest {
 protected:
  void Press(const char* button) {
    client_->Click(button);
    client_->StepFor(1s);
  }
  void PickIcon() {
    Press("changeIconButton");
    // The choices are told apart by place alone, so the second is given a name by which it can be
    // pressed. There must be at least two.
    client_->Find("choices/content").Children().at(1)->SetName("tower");
    Press("tower");
    Press("Done");
  }
};

TEST_F(ClanFormsAppTest, AFounderIsToldWhatIsMissingAndPaysOnceEvenIfTheAnswerIsLost) {
  Enter(LocalPlayers::clanless);
  Press("createTab");
  EXPECT_TRUE(client_->IsShown("missingIcon"));
  client_->TypeInto("nameField", "The Salt Kites");
  Press("createPage/submitButton");
  Press("CreateClanConfirm/submitButton");
  // The button has to be usable again too, since the same form is sent a second time.
  client_->StepUntil([&] { return client_->IsShown("icon/error") && client_->IsUsable("createPage/submitButton"); });
  client_->TakeErrors();

  PickIcon();
  EXPECT_FALSE(client_->IsShown("missingIcon"));
  // Read after the refused attempt and before the one that counts. With 2000 coins, 1500 must be
  // left: paying again after the lost answer would leave 1000.
  const int before = Profile()->GetCurrency(CurrencyIds::coins);
  const Subscription fault = SwitchOn({.kind = Fault::CutOff, .path = "/create-clan", .times = 1});
  Press("createPage/submitButton");
  Press("CreateClanConfirm/submitButton");
  Await("Continue");
  client_->TakeErrors();
  Press("Continue");
  client_->StepUntil([&] { return client_->IsShown("homePage") && !client_->IsShown("CreateClanConfirm"); });
  EXPECT_EQ(client_->TextOf("homePage/widget/nameText"), "The Salt Kites");
  EXPECT_EQ(Profile()->GetCurrency(CurrencyIds::coins), before - 500);
  Await("chat/nothing");
}

TEST_F(ClanFormsAppTest, WhatAnOfficerChangesIsSeenAtOnce) {
  Enter(LocalPlayers::past_tutorial);
  Press("homePage/widget");
  Await("ClanScreen/settingsButton");
  Press("ClanScreen/settingsButton");
  // Typing adds to the name that is already in the field, hence "The Late Lanterns!" below.
  client_->TypeInto("nameField", "!");
  PickIcon();
  Press("EditClan/submitButton");
  client_->StepUntil([&] { return !client_->IsShown("EditClan") && client_->IsShown("ClanScreen"); });
  EXPECT_TRUE(Shows("The Late Lanterns!"));
  Press("Close");
  EXPECT_EQ(client_->TextOf("homePage/widget/nameText"), "The Late Lanterns!");
}

TEST_F(ClanFormsAppTest, TheFormGoesWithTheRightToIt) {
  Enter(LocalPlayers::past_tutorial);
  Press("homePage/widget");
  Await("ClanScreen/settingsButton");
  Press("ClanScreen/settingsButton");
  // The form must be there in the role at the start and still as Coowner. Becoming Admin, in the
  // second round, is what closes it.
  for (const ClanPower power : {ClanPower::Coowner, ClanPower::Admin}) {
    EXPECT_TRUE(client_->IsShown("EditClan"));
    Server().Take(Shortcut::ChangeRole);
    client_->StepUntil([&] { return Profile()->clan->clan.Power() == power; });
    client_->StepFor(1s);
  }
  EXPECT_FALSE(client_->IsShown("EditClan"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
