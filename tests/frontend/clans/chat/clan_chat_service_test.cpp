/*
 * Checks ClanChatService, which merges messages from fetches, from the change feed and from the
 * player's own writing into one list with the newest on top. The tests play the backend with
 * Answer, Push and Creation, and compare the list as short strings from Shown. The constructor
 * sets up a member of the clan "owls" with polling off and a first fetch pending, which has to be
 * answered before the list is loaded. A change of clan starts the list afresh.
 */
#include "frontend/clans/chat/clan_chat_service.h"

#include <algorithm>

#include "frontend/clans/chat/clan_message_contexts.h"
#include "frontend/contracts/i_friendly_battles.h"
#include "frontend/plates/name_plate_model.h"
#include "support/fake_dialogs.h"
#include "support/fake_player_changes.h"
#include "support/fake_profiles.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using Strings = std::vector<std::string>;

// By a member, some seconds ago. Its id is also what it says.
ClanMessage Line(const std::string& id, int age, const std::string& author = "tilly") {
  return {.message_id = id,
          .contents = {.member = GetNamePlateResponse{.id = author, .display_name = author},
                       .client_id = "client of " + id,
                       .member_id = author,
                       .message = ToText(ToJson(TextMessage{.message = id}))},
          .created_at_offset = age * -1000.0};
}

ClanMessage Invitation(const std::string& id, int age, const std::string& author, float seconds_left) {
  ClanMessage message = Line(id, age, author);
  message.contents.message =
      ToText(ToJson(PvPRequestMessageContents{.war_id = "war " + id, .invite_deadline_offset = seconds_left * 1000}));
  return message;
}

ClanMessage Deleted(ClanMessage message) {
  message.deleted_at_offset = 0;
  return message;
}

// From the one of this number on, each a second older than the one before.
std::vector<ClanMessage> Lines(int first, int count) {
  std::vector<ClanMessage> lines;
  for (int i = first; i < first + count; ++i) lines.push_back(Line(ToText(i), i));
  return lines;
}

struct FakeBattles final : IFriendlyBattles {
  Observable<Unit> Join(const std::string& war_id) override {
    joined.push_back(war_id);
    return answer;
  }
  Observable<bool> HasDeck() const override { return has_deck; }

  Strings joined;
  Subject<Unit> answer;
  Property<bool> has_deck;
};

class ClanChatServiceTest : public GameStateTest {
 protected:
  ClanChatServiceTest() {
    Bind<IPlayerChangesService>(feed_);
    Bind<IProfileService>(profiles_);
    Bind<IDialogService>(dialogs_);
    Bind<IFriendlyBattles>(battles_);
    Bind(contexts_);
    FollowProfiles();
    repository.SetInitFlags(InitFlags::Offset);
    SwitchPolling(false);
    Become("owls");
    chat_ = services.Create<ClanChatService>();
    Bind<IClanChatService>(*chat_);
    services.Inject(contexts_);
    chat_->CreateClanChatModel().Subscribe([this](const Shared<ClanChatModel>& model) { model_ = model; }).AddTo(bound);
  }

  void SwitchPolling(bool polls) {
    layers.SetOverrides(
        {Format(R"({{"clans":{{"isEnabled":true,"isPollingEnabled":{0}}}}})", polls ? "true" : "false")});
  }
  // An empty name leaves the player without a clan. The id "me" is what marks lines by "me" as his
  // own. The archetype asks for "admin", so a plain member lacks an officer's rights.
  void Become(const std::string& clan, const char* power = "member") {
    const std::string members = Format(R"("clan":{{"archetype":{{"permissions":{{"minRequestsPower":"admin"}}}},)"
                                       R"("clan":{{"clanId":"{0}","power":"{1}"}}}})",
                                       clan, power);
    const Shared<PlayerProfile> profile = ProfileWith(clan.empty() ? "" : members);
    profile->id = "me";
    repository.QueuePlayerProfile(profile);
  }

  // Finds the last request to one address, so a message sent in between does not get in the way.
  FakeHttp::Exchange& Fetch() { return LastTo("/casual-clans/v2/list-messages"); }
  FakeHttp::Exchange& Creation() { return LastTo("/casual-clans/v2/create-message"); }
  void Answer(const std::vector<ClanMessage>& page) { Fetch().Answer(ToText(ToJson(ListMessagesResponse{page}))); }
  void Push(const ClanMessage& message) {
    feed_.Push(PlayerChangeType::MessageChanged, ToText(Json(Json::Object{{"message", ToJson(message)}})));
  }
  // What has been sent comes back from the backend.
  ClanMessage Echo(const std::string& id) {
    const auto request = FromJsonText<CreateMessageRequest>(Creation().request.body);
    ClanMessage echo = Line(id, 0, "me");
    echo.contents.client_id = request.client_id;
    echo.contents.message = ToText(ToJson(TextMessage{.message = request.message}));
    return echo;
  }

  // From the newest on: "~" is being sent, "+" has been taken, "!" has failed, "x" is deleted.
  Strings Shown() const {
    using enum ClanChatModel::LoadState;
    // Before the list is loaded, or when there is nothing in it, the load state comes back as a
    // single word.
    if (model_->load_state != Loaded) return {model_->load_state == Loading ? "loading" : "nothing"};
    Strings rows;
    for (const auto& message : model_->messages) rows.push_back(NameOf(*message));
    return rows;
  }
  static std::string NameOf(const ClanMessageModel& message) {
    if (dynamic_cast<const ClanOlderMessagesModel*>(&message)) return "older";
    const auto* const text = dynamic_cast<const ClanTextMessageModel*>(&message);
    if (!text) return message.message.message_id;
    // Indexed by the numeric value of the state, so the entries must keep the order of the enum; a
    // settled message has no mark.
    constexpr const char* states[] = {" ~", " +", "", " !"};
    return text->text + states[static_cast<int>(text->state)] + (text->deleted ? " x" : "");
  }
  int Unread() const { return Recording(chat_->TabCTAValue()).values.at(0); }
  ClanTextMessageModel& Text(std::size_t index) const {
    return dynamic_cast<ClanTextMessageModel&>(*model_->messages.at(index));
  }

  FakePlayerChanges feed_;
  FakeProfiles profiles_;
  FakeDialogs dialogs_;
  FakeBattles battles_;
  ClanMessageContexts contexts_;
  Shared<ClanChatService> chat_;
  Shared<ClanChatModel> model_;
};

// Steps run in order on one chat, so shown and unread describe the sum of what came before.
struct Step {
  const char* event;
  std::function<void()> happens;
  Strings shown;
  int unread;
};

TEST_F(ClanChatServiceTest, EachMessageTakesItsPlaceOnceWhereverItComesFrom) {
  // One is cut off in the middle of its JSON, the other has a type that the chat does not know.
  // Both are left out, and the rest of the page still counts.
  ClanMessage damaged = Line("damaged", 1), unknown = Line("unknown", 1);
  damaged.contents.message = R"({"type":"text","mess)";
  unknown.contents.message = R"({"type":"weather"})";
  const Step steps[] = {
      {"nothing yet", [] {}, {"loading"}, 0},
      {"the newest page",
       [&] {
         Answer({damaged, Line("b", 20), unknown, Line("a", 30)});
       },
       {"b", "a"},
       2},
      {"one is pushed", [&] { Push(Line("d", 2)); }, {"d", "b", "a"}, 3},
      {"again", [&] { Push(Line("d", 2)); }, {"d", "b", "a"}, 3},
      {"one that is older", [&] { Push(Line("c", 10)); }, {"d", "c", "b", "a"}, 4},
      {"a fetch that knows them all",
       [&] {
         const Recording fetch(chat_->FetchMessages(true, false));
         // "d" and "c" are known already, so just "e" is added and the count goes from 4 to 5.
         Answer({Line("e", 1), Line("d", 2), Line("c", 10)});
       },
       {"e", "d", "c", "b", "a"},
       5},
      {"one is deleted", [&] { Push(Deleted(Line("b", 20))); }, {"e", "d", "c", "b x", "a"}, 4},
      {"a damaged change",
       [&] {
         // A change that cannot be read must leave the known message "a" as it was.
         damaged.message_id = "a";
         Push(damaged);
       },
       {"e", "d", "c", "b x", "a"},
       4},
      {"after a battle",
       [&] {
         const Recording fetch(chat_->FetchMessages(true, true));
         // The page brings "b" back undeleted and adds "f", so the count goes from 4 to 6. "c" and
         // "d" are not in the page but remain.
         Answer({Line("f", 0), Line("e", 1), Line("b", 20), Line("a", 30)});
       },
       {"f", "e", "d", "c", "b", "a"},
       6},
      {"nothing new",
       [&] {
         const Recording fetch(chat_->FetchMessages(true, true));
         Answer({});
       },
       {"f", "e", "d", "c", "b", "a"},
       6},
      {"another clan", [&] { Become("bats"); }, {"loading"}, 0},
      {"which is silent", [&] { Answer({}); }, {"nothing"}, 0},
      {"no clan", [&] { Become(""); }, {"loading"}, 0},
  };
  for (const auto& [event, happens, shown, unread] : steps) {
    SCOPED_TRACE(event);
    happens();
    EXPECT_EQ(Shown(), shown);
    EXPECT_EQ(Unread(), unread);
  }
}

TEST_F(ClanChatServiceTest, WhatThePlayerWritesStandsThereAtOnceAndTellsHowFarItHasCome) {
  Answer({Line("a", 30)});
  // The player's own lines are not counted as unread, so the count stays at 1 for "a" until "b"
  // arrives.
  const Step steps[] = {
      {"he writes", [&] { chat_->SendMessage("hi"); }, {"hi ~", "a"}, 1},
      {"it is taken", [&] { Creation().Answer("{}"); }, {"hi +", "a"}, 1},
      {"it comes back", [&] { Answer({Echo("1")}); }, {"hi", "a"}, 1},
      {"and once more", [&] { Push(Echo("1")); }, {"hi", "a"}, 1},
      {"the next one is lost",
       [&] {
         chat_->SendMessage("ho");
         Creation().Lose();
       },
       {"ho !", "hi", "a"},
       1},
      {"others go on",
       [&] {
         Pass(1s);
         Push(Line("b", 0));
       },
       {"b", "ho !", "hi", "a"},
       2},
      {"he presses it, twice",
       [&] {
         Pass(1s);
         // The first press sends "ho" again with a new time, which moves it above "b". The second
         // press therefore goes to index 0, where it must do nothing because the line is being
         // sent.
         Text(1).on_message_clicked();
         Text(0).on_message_clicked();
       },
       {"ho ~", "b", "hi", "a"},
       2},
      {"it comes back before the answer", [&] { Push(Echo("2")); }, {"ho", "b", "hi", "a"}, 2},
      {"the answer", [&] { Creation().Answer("{}"); }, {"ho", "b", "hi", "a"}, 2},
  };
  for (const auto& [event, happens, shown, unread] : steps) {
    SCOPED_TRACE(event);
    happens();
    EXPECT_EQ(Shown(), shown);
    EXPECT_EQ(Unread(), unread);
  }
  EXPECT_THAT(dialogs_.requests, IsEmpty());
  EXPECT_THAT(errors.reports, IsEmpty());
  const std::size_t requests = http.sent.size();
  chat_->SendMessage("");
  EXPECT_EQ(http.sent.size(), requests);
}

TEST_F(ClanChatServiceTest, IfMoreWasMissedThanAPageHoldsTheListBeginsAnew) {
  Answer({Line("old", 90)});
  chat_->SendMessage("mine");
  Creation().Lose();
  const Recording fetch(chat_->FetchMessages(true, true));
  // A full page without "old" in it may hide a gap, so the known lines are dropped. What remains
  // is 50 new lines, the failed "mine" and the "older" row, 52 together.
  Answer(Lines(1, 50));
  EXPECT_THAT(Shown(), SizeIs(52));
  EXPECT_EQ(Shown().front(), "mine !");
  EXPECT_EQ(Shown().back(), "older");
  model_->on_end_reached();
  Answer({Line("old", 90)});
  EXPECT_EQ(Shown().back(), "old");
}

TEST_F(ClanChatServiceTest, OlderPagesComeUntilOneIsNotFullOrBringsNothingNew) {
  // Three ways to reach the end: 3 messages, none, and a full page that repeats what is known,
  // which would otherwise be asked for again and again.
  for (const auto& last : {Lines(51, 3), Lines(51, 0), Lines(1, 50)}) {
    Become("");
    Become("owls");
    Answer(Lines(1, 50));
    // Deleting a message that the list has not reached must add no row: 50 lines and "older" make
    // 51.
    Push(Deleted(Line("60", 60)));  // not reached yet
    EXPECT_THAT(Shown(), SizeIs(51));
    model_->on_end_reached();
    model_->on_end_reached();
    // "50" is the oldest line known, and direction 2 asks for what lies before it.
    EXPECT_THAT(Fetch().request.body, testing::AllOf(HasSubstr(R"("50")"), HasSubstr(R"("direction":2)")));
    Answer(last);
    EXPECT_NE(Shown().back(), "older");
    EXPECT_FALSE(model_->on_end_reached);
  }
}

TEST_F(ClanChatServiceTest, AnOlderPageThatDoesNotComeIsReportedAndCanBeAskedForAgain) {
  Answer(Lines(1, 50));
  model_->on_end_reached();
  Fetch().Lose();
  EXPECT_THAT(errors.reports, SizeIs(1));
  EXPECT_FALSE(model_->on_end_reached);  // or it would fail again and again while the player looks at it
  // Once the player has closed the error, the row itself offers to try again.
  errors.dismissals.back().Yield({});
  const auto row = std::dynamic_pointer_cast<ClanOlderMessagesModel>(model_->messages.back());
  EXPECT_TRUE(row->has_failed);
  row->on_retry_clicked();
  EXPECT_FALSE(row->has_failed);
  Answer(Lines(51, 1));
  EXPECT_EQ(Shown().back(), "51");
}

TEST_F(ClanChatServiceTest, PolledMessagesAppearAsTheyWereWrittenButNoneWaitsForLong) {
  SwitchPolling(true);
  Answer({Line("a", 500)});
  TakeRequests();
  // The poll falls between 9.9 and 10.1 seconds and asks for what is newer than "a", which is
  // direction 1.
  EXPECT_THAT(RequestsIn(9900ms), IsEmpty());
  EXPECT_THAT(RequestsIn(200ms), SizeIs(1));
  EXPECT_THAT(Fetch().request.body, testing::AllOf(HasSubstr(R"("a")"), HasSubstr(R"("direction":1)")));
  // The oldest new line, "b", is shown at once, and others follow at the pace at which they were
  // written: "c" 3 seconds later (100 - 97), "d" after 5. "e" would take 100 seconds but is there
  // within 10. The player's own line does not wait.
  Answer({Line("e", 0), Line("d", 95), Line("mine", 96, "me"), Line("c", 97), Line("b", 100)});
  EXPECT_THAT(Shown(), ElementsAre("mine", "b", "a"));
  Pass(3s);
  EXPECT_THAT(Shown(), ElementsAre("mine", "c", "b", "a"));
  // Three seconds have passed, so the age is now 98 instead of 95. A deletion also reaches a
  // message that still waits, and it appears as deleted when its turn comes.
  Push(Deleted(Line("d", 98)));
  Pass(2s);
  EXPECT_THAT(Shown(), ElementsAre("d x", "mine", "c", "b", "a"));
  Pass(5s);
  EXPECT_EQ(Shown().front(), "e");
}

TEST_F(ClanChatServiceTest, WhatWaitsIsNotLostWhenThePlayerAsksForTheNewest) {
  Answer({Line("a", 500)});
  const Recording fetch(chat_->FetchMessages(false, false));
  // A full page leads to another fetch, hence three answers. The oldest line of both full pages,
  // "100" and "50", is shown at once, while the other 98 wait.
  Answer(Lines(51, 50));
  Answer(Lines(1, 50));
  Answer({});
  EXPECT_THAT(Shown(), ElementsAre("50", "100", "a"));
  model_->on_newest_clicked();
  Answer(Lines(1, 50));
  Pass(10s);
  // These are the 100 fetched lines and "a"; the page that came twice adds no doubles.
  EXPECT_THAT(Shown(), SizeIs(101));
}

TEST_F(ClanChatServiceTest, WhatWaitsIsForgottenWithItsClan) {
  Answer({Line("a", 500)});
  const Recording fetch(chat_->FetchMessages(false, false));
  Answer({Line("c", 10), Line("b", 15)});
  chat_->SendMessage("mine");
  // Both the waiting lines and the player's own unfinished one must vanish with the clan.
  Become("bats");
  Answer({Line("z", 1)});
  Pass(10s);
  EXPECT_THAT(Shown(), ElementsAre("z"));
}

TEST_F(ClanChatServiceTest, WhoeverWaitsForAFetchHearsItsEndAndNoError) {
  Answer({Line("a", 30)});
  // Each end must close the request, give the waiting caller one value and complete without an
  // error, even after a refusal or 30 seconds of silence.
  const struct {
    const char* end;
    std::function<void()> happens;
  } ends[] = {{"an answer", [&] { Answer({}); }},
              {"a refusal", [&] { Fetch().Refuse("busy"); }},
              {"no clan any more", [&] { Fetch().Refuse("player_not_in_clan"); }},
              {"silence", [&] { Pass(30s); }},
              {"another fetch", [&] { const Recording other(chat_->FetchMessages(true, true)); }},
              {"another clan", [&] { Become("bats"); }}};
  for (const auto& [end, happens] : ends) {
    SCOPED_TRACE(end);
    const Recording wait(chat_->FetchMessages(true, true));
    // Held by reference, since one of the ends starts another fetch and Fetch() would then find
    // that one.
    FakeHttp::Exchange& fetch = Fetch();
    EXPECT_TRUE(fetch.IsAwaited());
    EXPECT_THAT(Shown(), ElementsAre("a"));
    happens();
    EXPECT_FALSE(fetch.IsAwaited());
    EXPECT_THAT(wait.values, SizeIs(1));
    EXPECT_TRUE(wait.is_completed);
  }
  EXPECT_THAT(errors.reports, IsEmpty());
  Become("");
  EXPECT_TRUE(Recording(chat_->FetchMessages(true, true)).is_completed);
}

TEST_F(ClanChatServiceTest, WhatIsWrittenDuringAFetchIsFetchedAfterIt) {
  Answer({Line("a", 30)});
  chat_->SendMessage("hi");
  const Recording fetch(chat_->FetchMessages(true, true));
  const std::size_t requests = http.sent.size();
  // The running fetch may have been put together before "hi" was taken, so one more is sent, but
  // after it and not beside it.
  Creation().Answer("{}");
  EXPECT_EQ(http.sent.size(), requests);
  Answer({Line("a", 30)});
  EXPECT_EQ(http.sent.size(), requests + 1);
  Answer({Echo("1")});
  EXPECT_THAT(Shown(), ElementsAre("hi", "a"));
}

TEST_F(ClanChatServiceTest, NothingIsUnreadWhileThePlayerSeesTheChat) {
  Answer({Line("b", 20), Line("a", 30), Line("mine", 40, "me")});
  EXPECT_EQ(Unread(), 2);
  chat_->SetInView(true);
  EXPECT_EQ(Unread(), 0);
  // Looking at the chat stores the time. "c" comes while the chat is open, so it stays read after
  // the player has left.
  EXPECT_EQ(settings.stored.last_seen_message_timestamp, time_->Now());
  Pass(5s);
  Push(Line("c", 0));
  EXPECT_EQ(Unread(), 0);
  Pass(5s);
  chat_->SetInView(false);
  EXPECT_EQ(Unread(), 0);
  Push(Line("d", 0));
  EXPECT_EQ(Unread(), 1);
}

TEST_F(ClanChatServiceTest, AReportedMessageIsTheSameInTheInboxAndTheChat) {
  Answer(Lines(1, 50));
  // A message from beyond the loaded pages gets a model but no row: 50 lines and "older" make 51.
  const Recording reported(chat_->CreateMessageModel(Line("51", 51)));
  EXPECT_THAT(Shown(), SizeIs(51));
  model_->on_end_reached();
  Answer(Lines(51, 2));
  EXPECT_EQ(Shown().at(50), "51");
  EXPECT_EQ(Unread(), 52);
  chat_->MarkDeleted("51", true);
  EXPECT_EQ(Shown().at(50), "51 x");
  // Both places hold the same object, so a deletion shows in the inbox and in the chat.
  EXPECT_EQ(reported.values.back(), model_->messages.at(50));
  EXPECT_TRUE(reported.values.back()->deleted);
}

TEST_F(ClanChatServiceTest, OnlyOfficersCanDoSomethingAboutADeletedMessage) {
  Answer({Deleted(Line("a", 30))});
  Text(0).on_message_clicked();
  EXPECT_THAT(dialogs_.requests, IsEmpty());
  // The clan stays the same, so the list stays loaded and the next click meets the new rights.
  Become("owls", "admin");
  Text(0).on_message_clicked();
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("ClanMessageContext"));
  Text(0).player_widget->on_view_profile_clicked();
  EXPECT_THAT(profiles_.shown_profiles, ElementsAre("tilly"));
}

TEST_F(ClanChatServiceTest, InvitationsAreForOthersAndAcceptedOnce) {
  // The player's own two invitations are not listed; they set the open deadline instead, the later
  // of 90 and 30 seconds.
  Answer({Invitation("theirs", 3, "tilly", 60), Invitation("late", 4, "me", 90), Invitation("mine", 5, "me", 30)});
  EXPECT_THAT(Shown(), ElementsAre("theirs"));
  EXPECT_EQ(Recording(chat_->GetOpenPvPRequestDeadline()).values.at(0), time_->Now() + 90s);
  auto& invitation = dynamic_cast<FriendlyPvPRequestModel&>(*model_->messages.at(0));
  EXPECT_FALSE(invitation.deck_set);
  // The model that is already in the list follows the deck, without a new message.
  battles_.has_deck.Set(true);
  EXPECT_TRUE(invitation.deck_set);
  invitation.on_accept_clicked();
  // A second press while the first awaits its answer must not join again; once the answer is
  // there, the row goes.
  invitation.on_accept_clicked();
  EXPECT_THAT(battles_.joined, ElementsAre("war theirs"));
  battles_.answer.OnNext({});
  EXPECT_THAT(Shown(), ElementsAre("nothing"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
