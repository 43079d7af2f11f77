/*
 * Checks how invitations to clans reach the player and what his answers lead to. The fixture opens
 * the profile and its inbox, picks an invitation by the clan's name and reads the clan the profile
 * then shows. The server sends and withdraws invitations on demand, and faults stand in for a full
 * clan or an unreadable answer. The inbox lies inside the profile, so the helpers build on each
 * other in that order.
 */
#include "engine/container/container.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/plates/clan_widget_model.h"
#include "frontend/plates/clan_widget_view_model.h"
#include "frontend/social/inbox/i_notifications_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class PeopleTest : public GameTest {
 protected:
  void Enter(const std::string& player) {
    LaunchIntoMenu({.config_overrides = {{R"({"frontend":{"isFocusStoreEnabled":false}})"}}, .player = player});
    client_->SetWindowSize({540, 1080});
    client_->StepFor(2s);
    DeclineOffer();
  }

  void OpenProfile() {
    client_->Click("tabs/MainBattleControl");
    client_->StepFor(1s);
    client_->Click("namePlate/profileButton");
    client_->StepUntil([&] { return client_->IsShown("inboxTab"); });
  }
  void OpenInbox() {
    OpenProfile();
    client_->Click("inboxTab");
    client_->StepUntil([&] { return client_->IsShown("inboxList"); });
  }

  // Accepts the invitation to this clan.
  void Join(const std::string& clan) {
    for (SceneObject* const entry : client_->Find("inboxList/content").Children()) {
      const auto badge = entry->FindBelow<ClanWidgetViewModel>()->Model();
      // Entries are told apart only by their models, and some have no clan badge. The one that
      // matches gets a name of its own, by which its buttons can be found here and later in a
      // test.
      if (badge && badge->name == clan) entry->SetName("invitation");
    }
    client_->Click("invitation/processButton");
  }
  void AwaitClansTab() {
    // An accepted invitation closes the profile and makes the clans tab glow; both have to happen.
    client_->StepUntil([&] { return !client_->IsShown("PlayerProfile") && client_->IsShown("MainGuildControl/glow"); });
    client_->StepFor(1s);
  }
  bool CallsForInvitation(const std::string& player) {
    LaunchIntoMenu({.player = player});
    Server().Take(Shortcut::SendInvitation);
    const auto inbox =
        client_->Find("tabs").GetContainer().Resolve<INotificationsService>(NotificationInboxType::Player);
    // Waits until the client knows of the invitation. Without this, a missing badge could just
    // mean that the news had not come yet.
    client_->StepUntil([&] { return PresentValue(inbox->TabCTAValue()) == 1; });
    client_->StepFor(500ms);
    return client_->IsShown("tabs/MainBattleControl/badge");
  }
  std::string ClanOnProfile() {
    OpenProfile();
    const std::string clan = client_->TextOf("clanViewModel/nameText");
    // The profile names the clan in two places, and they must agree.
    EXPECT_EQ(client_->TextOf("PlayerProfile/namePlate/clanName"), clan);
    client_->Back();
    client_->StepFor(1s);
    return clan;
  }
};

TEST_F(PeopleTest, AnInvitationLeadsToTheClanWhoseNameThePlayerThenBears) {
  Enter(LocalPlayers::clanless);
  OpenInbox();
  Join("The Late Lanterns");
  AwaitClansTab();
  EXPECT_EQ(ClanOnProfile(), "The Late Lanterns");

  OpenInbox();
  Join("Moonlit Court");
  client_->StepUntil([&] { return client_->IsShown("AreYouSureScreen"); });
  // Whoever already has a clan is asked before he leaves it. Going back must keep the invitation,
  // as the next click needs it again.
  client_->Back();
  client_->StepFor(1s);
  client_->Click("invitation/processButton");
  client_->StepUntil([&] { return client_->IsShown("AreYouSureScreen"); });
  client_->Click("confirmButton");
  AwaitClansTab();
  EXPECT_EQ(ClanOnProfile(), "Moonlit Court");
}

TEST_F(PeopleTest, AnInvitationToAClanThatIsFullByNowCanBeDeclined) {
  Enter(LocalPlayers::clanless);
  OpenInbox();
  // Refuses one request only, so declining the invitation afterwards goes through.
  const Subscription fault = SwitchOn({.kind = Fault::Error, .path = "/process", .times = 1, .code = "clan_full"});
  Join("Moonlit Court");
  client_->StepUntil([&] { return client_->IsShown("Continue"); });
  EXPECT_THAT(client_->TakeErrors(), testing::Contains(testing::HasSubstr("clan_full")));
  client_->Click("Continue");
  client_->Click("invitation/dismissButton");
  client_->StepUntil([&] { return !Shows("Moonlit Court"); });
}

TEST_F(PeopleTest, ABadgeCallsForTheInboxOnceTheTutorialHasOpenedIt) {
  EXPECT_TRUE(CallsForInvitation(LocalPlayers::graduate));
}

TEST_F(PeopleTest, NoBadgeCallsForAnInboxThatCannotBeOpened) {
  EXPECT_FALSE(CallsForInvitation(LocalPlayers::in_tutorial));
}

TEST_F(PeopleTest, WhatArrivesAndGoesIsSeenAtOnceInTheOpenInbox) {
  Enter(LocalPlayers::clanless);
  OpenInbox();
  // The label is compared with itself: it must change when the invitation comes and return to this
  // very text when it is withdrawn. Nothing is pressed meanwhile, so the open inbox has to learn
  // of both unasked.
  const std::string before = client_->TextOf("newMessagesCTA");
  Server().Take(Shortcut::SendInvitation);
  client_->StepUntil([&] { return client_->TextOf("newMessagesCTA") != before; }, 10s);
  Server().Take(Shortcut::DropInvitation);
  client_->StepUntil([&] { return client_->TextOf("newMessagesCTA") == before; }, 10s);
}

TEST_F(PeopleTest, AnAnswerThatCannotBeReadIsToldInThePlayersWords) {
  Enter(LocalPlayers::clanless);
  OpenInbox();
  const Subscription fault = SwitchOn({.kind = Fault::Nonsense, .path = "/notifications"});
  // Moving the list makes the client ask for notifications, and so meet the unreadable answer.
  client_->Drag("inboxList", {0, -400});
  client_->StepUntil([&] { return client_->IsShown("Continue"); });
  // The technical word may stand in the recorded errors, but not in any text on the screen.
  EXPECT_THAT(client_->Texts(), testing::Not(testing::Contains(testing::HasSubstr("JSON"))));
  EXPECT_THAT(client_->TakeErrors(), testing::Contains(testing::HasSubstr("JSON")));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
