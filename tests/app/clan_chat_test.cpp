/*
 * Plays the chat of a clan from the player's side while the local server plays the others: it
 * sends messages and changes the player's role on demand. Helpers that ask something of the server
 * note the state before and wait until it differs, since the answer arrives later. Messages are
 * found by their text, in the list or in the inbox. The last two tests cut off or delay a request
 * and look at what the player can see and do.
 */
#include "frontend/clans/chat/clan_message_view_model.h"

#include "clans_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class ClanChatTest : public ClansWalkTest {
 protected:
  void OpenChat() {
    Enter(LocalPlayers::past_tutorial);
    client_->StepUntil([&] { return !NewestText().empty(); });
    client_->StepFor(1s);
  }
  // Goes by the time of creation and not by the order of the rows. Of two with the same time the
  // first found stays. Empty if there are no messages, which is what OpenChat waits on.
  std::string NewestText() const {
    Shared<ClanTextMessageModel> newest;
    for (const auto* const row : client_->Find("messagesList").FindAllBelow<ClanMessageViewModel>()) {
      const auto message = row->Model();
      if (!newest || message->message.created_at > newest->message.created_at) newest = message;
    }
    return newest ? newest->text : "";
  }
  // While the player looks on.
  std::string HearSomething() {
    // Read before the server is asked, or a quick message would pass for the old one. The new text
    // has to differ from the newest.
    const std::string before = NewestText();
    Server().Take(Shortcut::SendMessage);
    client_->StepUntil([&] { return NewestText() != before; });
    return NewestText();
  }
  // Each request moves the role on by one step, so it is repeated until the wanted one comes
  // round. It must be a role that these steps reach.
  void Become(ClanPower power) {
    const auto role = [this] { return Profile()->clan->clan.Power(); };
    while (role() != power) {
      const ClanPower before = role();
      Server().Take(Shortcut::ChangeRole);
      client_->StepUntil([&] { return role() != before; });
    }
    client_->StepFor(500ms);
  }
  // The dialogs that it opens ask, and are gone when that is done.
  void Press(const std::string& button) {
    client_->Click(button);
    Await("ConfirmationScreen");
    client_->Click("ConfirmationScreen/confirmButton");
    client_->StepUntil([&] { return !client_->IsShown("ClanMessageContext"); });
    client_->StepFor(500ms);
  }
  void OpenInbox() {
    client_->Click("widget/widgetButton");
    Await("inboxTab");
    client_->Click("inboxTab");
    Await("inboxList");
  }
  // Of the clan's inbox, or null.
  SceneObject* FindReport(const std::string& text) const {
    for (SceneObject* const entry : client_->Find("inboxList/content").Children()) {
      // Entries without a message are passed over.
      const auto* const message = entry->FindBelow<ClanMessageViewModel>();
      if (message && message->Model() && message->Model()->text == text) return entry;
    }
    return nullptr;
  }

  static constexpr char deleted[] = "This message was deleted.";
};

TEST_F(ClanChatTest, AMessageIsReportedByAMemberAndDeletedByAnOfficer) {
  OpenChat();
  Become(ClanPower::Member);
  const std::string remark = HearSomething();
  client_->Click(remark);
  Await("reportButton");
  // A member may report a message, but not delete it.
  EXPECT_FALSE(client_->IsShown("deleteButton"));
  Press("reportButton");

  Become(ClanPower::Coowner);
  OpenInbox();
  client_->StepUntil([&] { return FindReport(remark); });
  // The name makes this one entry addressable, so that the path leads to its own button and not to
  // another report's.
  FindReport(remark)->SetName("report");
  client_->Click("report/processButton");
  client_->StepUntil([&] { return !FindReport(remark); });
  client_->Back();
  client_->StepFor(1s);
  // The officer sees the notice and still the words themselves, so he can judge whether to restore
  // them.
  EXPECT_TRUE(Shows(deleted) && Shows(remark));

  client_->Click(remark);
  Await("restoreButton");
  // No confirmation is asked here, so Press would wait for a dialog that does not come.
  client_->Click("restoreButton");
  client_->StepUntil([&] { return !client_->IsShown("ClanMessageContext"); });
  client_->StepFor(500ms);
  EXPECT_FALSE(Shows(deleted));
}

TEST_F(ClanChatTest, WhatThePlayerWritesArrivesOnceWhateverBecomesOfTheAnswer) {
  OpenChat();
  // Strikes one request. The next attempt gets through.
  const Subscription fault = SwitchOn({.kind = Fault::CutOff, .path = "/create-message", .times = 1});
  client_->Tolerate("network_error");
  // The tags must appear as they were typed, since the text is looked for letter by letter.
  const std::string text = "Is <b>anybody</b> there?";
  client_->Click("writeButton");
  client_->StepFor(500ms);
  client_->Type(text);
  client_->Click("doneButton");
  client_->StepUntil([&] { return Shows(text); });
  const auto count = [&] { return std::ranges::count(client_->Texts(), text); };
  client_->StepUntil([&] { return !Shows("On its way…"); });
  // Either the game has sent it again by itself, or it leaves that to the player, who then taps.
  // Both ways are right.
  if (Shows("Not sent. Tap to try again.")) client_->Click(text);
  client_->StepUntil([&] { return !Shows("On its way…") && !Shows("Not sent. Tap to try again."); });
  // Leaves time for a second copy to turn up before they are counted.
  client_->StepFor(12s);
  EXPECT_EQ(count(), 1);
}

// As when a phone changes its network.
TEST_F(ClanChatTest, ALostFirstRequestOfTheFeedKeepsTheChatClosedForSomeSecondsOnly) {
  LaunchAndHold();
  // An hour is far beyond the 15 seconds allowed below, so the game has to give up this request
  // and ask again. The fault is set while the launch is held, to meet the first request.
  const Subscription lost = SwitchOn({.kind = Fault::Slow, .path = "/changes", .times = 1, .delay = 1h});
  Reach("To war");
  TurnToScreen("MainGuildControl");
  EXPECT_FALSE(client_->IsUsable("writeButton")) << "It would not be sent.";
  client_->StepUntil([&] { return client_->IsUsable("writeButton"); }, 15s);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
