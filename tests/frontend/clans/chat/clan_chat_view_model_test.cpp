/*
 * Publishes a chat model built from messages the test holds, then reads the texts, places and
 * badges that the view shows. The messages run from the newest at index 0 to the oldest at the
 * end, so a new one is inserted at the front and older ones are appended. Clicks on a message and
 * the call for older messages land in one list of strings, in the order they happen.
 */
#include "frontend/clans/chat/clan_chat_view_model.h"

#include "engine/loop/clock.h"
#include "frontend/clans/clan_views_fixture.h"
#include "support/near.h"
#include "ui/lists/layout_group_pooler.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using Strings = std::vector<std::string>;

class ClanChatViewModelTest : public ClanViewsTest {
 protected:
  ClanChatViewModelTest() {
    Show(R"(<include file="clans/chat" name="chat"/>)");
    Client().SetWindowSize({540, 1080});
  }

  Shared<ClanTextMessageModel> Line(const std::string& text) {
    const auto line = std::make_shared<ClanTextMessageModel>();
    line->text = text;
    line->display_name = "Tilly";
    line->message.created_at = Get<const Clock>().Now() - 3h;
    line->on_message_clicked = [this, text] { pressed_.push_back(text); };
    return line;
  }
  // Each call wraps the same message objects in a new chat model, so a test can change them in
  // place and publish again. The two steps let the view catch up before anything is read.
  void Publish() {
    const auto chat = std::make_shared<ClanChatModel>();
    chat->messages = messages_;
    chat->load_state = ClanChatModel::LoadState::Loaded;
    chat->on_end_reached = [this] { pressed_.emplace_back("end"); };
    The<ClanChatViewModel>("chat").SetModel(chat);
    Client().Step(2);
  }

  std::vector<Shared<ClanMessageModel>> messages_;
  Strings pressed_;
};

TEST_F(ClanChatViewModelTest, OnlyOfficersReadWhatWasDeleted) {
  constexpr char mark[] = "This message was deleted.";
  const auto line = Line("CHEAP GEMS");
  messages_ = {line};
  Publish();
  EXPECT_THAT(Client().Texts(), testing::AllOf(Contains("CHEAP GEMS"), Not(Contains(mark))));
  line->deleted = true;
  Publish();
  EXPECT_THAT(Client().Texts(), testing::AllOf(Not(Contains("CHEAP GEMS")), Contains(mark)));
  line->may_moderate = true;
  Publish();
  EXPECT_THAT(Client().Texts(), testing::AllOf(Contains("CHEAP GEMS"), Contains(mark)));
}

TEST_F(ClanChatViewModelTest, TheReaderStaysWhereHeIsWhateverComesAboveOrBelow) {
  // The padding of 0, 60 or 120 letters makes the lines differ in length, so that they need not be
  // equally high.
  for (int i = 0; i < 60; ++i) messages_.push_back(Line(Format("Number {0}{1}", i, std::string(i % 3 * 60, 'w'))));
  Publish();
  EXPECT_THAT(pressed_, IsEmpty());
  The<LayoutGroupPooler>("chat/messagesList").ScrollTo(30);
  Client().Step(2);
  const Vec2 place = Client().PlaceOf("Number 33");
  // Number 33 moves from index 33 to 34 here, and the list grows from 60 to 91 messages, which
  // makes 90 the last index.
  messages_.insert(messages_.begin(), Line("A long one" + std::string(200, 'x')));
  for (int i = 60; i < 90; ++i) messages_.push_back(Line("older"));
  Publish();
  EXPECT_THAT(Client().PlaceOf("Number 33"), IsNear(place));
  Client().Click("newestButton");
  Client().Step(2);
  EXPECT_TRUE(Client().IsShown("Number 0"));
  EXPECT_FALSE(Client().IsShown("newestButton"));
  The<LayoutGroupPooler>("chat/messagesList").ScrollTo(90);
  Client().Step(2);
  EXPECT_THAT(pressed_, ElementsAre("end"));
}

TEST_F(ClanChatViewModelTest, InvitationsOutOfSightAreCountedAndLedTo) {
  for (int i = 0; i < 60; ++i) messages_.push_back(Line(Format("Number {0}", i)));
  // Index 3 is in sight at first, which leaves 40 and 50 for the upward badge. The first click
  // leads to 40 and puts 3 below; the second leads to 50, with 3 and 40 below.
  for (const int place : {3, 40, 50}) messages_[place] = std::make_shared<FriendlyPvPRequestModel>();
  Publish();
  EXPECT_EQ(Client().TextOf("battleUpButton/badgeText"), "2");
  EXPECT_FALSE(Client().IsShown("battleDownButton"));
  for (const char* const below : {"1", "2"}) {
    Client().Click("battleUpButton");
    Client().Step(2);
    EXPECT_EQ(Client().TextOf("battleDownButton/badgeText"), below);
  }
  EXPECT_FALSE(Client().IsShown("battleUpButton"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
