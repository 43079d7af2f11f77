/*
 * Calls the local server through real clients while faults are switched on, the clock is moved or
 * the state file is damaged, and checks what reaches the caller. SwitchOn returns a Subscription,
 * and the fault lasts no longer than that; Recording sends a call without waiting for its end,
 * whereas Await waits. A test that needs a saved state has to call Start with a file first, as the
 * server from the fixture's constructor has none. Errors are compared as short texts, with "none"
 * for a call that went well.
 */
#include "engine/storage/files.h"
#include "support/api_calls.h"
#include "support/message_of.h"

#include "server_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::SizeIs;
using testing::StartsWith;

using ServerTest = ServerFixture;

TEST_F(ServerTest, AnswersEveryCallOfTheClient) {
#ifdef __SANITIZE_THREAD__
  GTEST_SKIP() << "It would take a minute and a half to cross the same threads again and again.";
#endif
  for (const ApiCall& call : AllApiCalls()) {
    // The server keeps the answer to such a call back until time passes or something changes, and
    // in this loop neither happens.
    if (call.local_error == "held") continue;
    // Only those that may change something need a world of their own.
    if (clients_.empty() || !call.line.starts_with("GET")) {
      clients_.clear();
      Start();
      ClientOf("past");
    }
    EXPECT_EQ(ErrorOf(call(clients_.back())), call.local_error) << call.line;
  }
}

TEST_F(ServerTest, EveryFaultEndsEveryCallInAClearError) {
  ApiClient& client = ClientOf("past");
  // Each text is the beginning of the expected error. The 100'000 open brackets must end as
  // malformed JSON like other nonsense, although a parser that goes one call deeper for each
  // bracket could run out of stack.
  const std::pair<Fault, const char*> cases[] = {
      {{Fault::Refused}, "network_error"},
      {{Fault::Error}, "server-maintenance"},
      {{Fault::ErrorPage}, "server_not_reached"},
      {{Fault::Nonsense}, "malformed JSON"},
      {{.kind = Fault::Nonsense, .body = std::string(100'000, '[')}, "malformed JSON"},
      {{Fault::CutOff}, "network_error"},
  };
  for (const auto& [fault, error] : cases) {
    const Subscription switched_on = server_->SwitchOn(fault);
    for (const ApiCall& call : AllApiCalls()) {
      if (fault.kind == Fault::CutOff && call.local_error == "held") continue;
      EXPECT_THAT(ErrorOf(call(client)), StartsWith(error)) << call.line;
    }
  }
  // The client has met every fault in the table and must still be able to go on, without a new
  // login by the test.
  EXPECT_EQ(ErrorOf(client.api.SeenObjectives()), "none");
}

TEST_F(ServerTest, NoAnswerOfAWrongShapeHarmsTheClient) {
  ApiClient& client = ClientOf("past");
  for (const char* body :
       {"{}", "[]", "7", "null", "", R"({"clan": 1, "messages": [null], "notifications": [{"metadata": 1}]})"}) {
    const Subscription switched_on = server_->SwitchOn({.kind = Fault::Nonsense, .body = body});
    for (const ApiCall& call : AllApiCalls())
      EXPECT_THAT(ErrorOf(call(client)), Not(HasSubstr("The call"))) << call.line;
  }
}

TEST_F(ServerTest, AFaultStrikesOnlyItsPathAndOnlySoOften) {
  ITamsicApi& api = As("past");
  const Subscription refused = server_->SwitchOn({Fault::Refused, "/channel", 1});
  const Subscription error =
      server_->SwitchOn({.kind = Fault::Error, .path = "/icons", .code = "odd", .params = Json::Object{{"next", 4}}});
  // A call to another path must not use up the one refusal; otherwise the first GetChannel below
  // would succeed.
  EXPECT_EQ(ErrorOf(api.SeenObjectives()), "none");
  EXPECT_EQ(ErrorOf(api.Clans().GetChannel()), "network_error");
  EXPECT_EQ(ErrorOf(api.Clans().GetChannel()), "none");

  const Recording icons(api.Clans().GetClanIcons());
  Until([&] { return icons.HasEnded(); });
  const ErrorDisplay shown = ErrorDisplay::FromException(icons.error);
  EXPECT_EQ(std::tie(shown.code, shown.params), std::tuple("odd", R"({"next":4})"));
  EXPECT_THAT(shown.instance, testing::Optional(Not("")));
}

TEST_F(ServerTest, ASlowCallHoldsUpNoOtherAndComesWhenItsTimeIsUp) {
  ITamsicApi& api = As("past");
  const Subscription slow = server_->SwitchOn({.kind = Fault::Slow, .path = "/channel", .delay = 20s});
  const Recording channel(api.Clans().GetChannel());
  Await(api.Clans().GetClanIcons());
  EXPECT_FALSE(channel.HasEnded());
  // The clock goes on by one second at each check, so the call ends whenever the server began to
  // count its 20 seconds.
  Until([&] { return time_->Advance(1s), channel.HasEnded(); });
  EXPECT_TRUE(channel.is_completed);
}

TEST_F(ServerTest, CountsTheCallsThatWaitForTimeOrForNews) {
  ITamsicApi& api = As("past");
  const Subscription slow = server_->SwitchOn({.kind = Fault::Slow, .path = "/channel", .delay = 20s});
  const Recording channel(api.Clans().GetChannel());
  const Recording feed(api.Player().PlayerChanges(0));
  // Both calls must have reached the server before time moves, since the clock below leaps the
  // whole 20 seconds at once.
  Until([&] { return server_->HeldCalls() == 2; });
  Await(api.Player().UpdateSelectedDeckTab({"deck_war", 1}));
  Until([&] { return feed.HasEnded(); });
  EXPECT_EQ(server_->HeldCalls(), 1);
  time_->Advance(20s);
  Until([&] { return channel.HasEnded(); });
  EXPECT_EQ(server_->HeldCalls(), 0);
}

TEST_F(ServerTest, ALateAnswerIsOvertakenByWhatTheCallHasDone) {
  ITamsicApi& api = As("past");
  const Subscription late = server_->SwitchOn({.kind = Fault::LateAnswer, .path = "/deck-tab", .delay = 20s});
  const Recording call(api.Player().UpdateSelectedDeckTab({"deck_war", 1}));
  // The clock stands while the profile is asked again and again, so the new tab can only show if
  // the change is made before the answer is held back.
  Until([&] { return ProfileOf(api).decks.Find("deck_war")->current_deck_tab == 1; });
  EXPECT_FALSE(call.HasEnded());
  Until([&] { return time_->Advance(1s), call.HasEnded(); });
  EXPECT_TRUE(call.is_completed);
}

TEST_F(ServerTest, ASessionThatEndsEarlyIsRenewedUnnoticedUnlessNoneIsAccepted) {
  ITamsicApi& api = As("past");
  // One GetChannel may be refused twice in a row here and must still succeed, with the client
  // renewing its session on its own.
  const Subscription twice = server_->SwitchOn({Fault::SessionExpired, "/channel", 2});
  EXPECT_EQ(ErrorOf(api.Clans().GetChannel()), "none");
  time_->Advance(2h);
  EXPECT_EQ(ErrorOf(api.Clans().GetChannel()), "none");

  for (const char* path : {"/channel", ""}) {
    Subscription always = server_->SwitchOn({Fault::SessionExpired, path});
    // When each renewed session is refused as well, the client has to give up and pass the error
    // on instead of trying for ever.
    EXPECT_EQ(ErrorOf(api.Clans().GetChannel()), "session-expired");
    always.Dispose();
    time_->Advance(1s);
    EXPECT_EQ(ErrorOf(api.Clans().GetChannel()), "none");
  }
}

TEST_F(ServerTest, StopsWhileItHoldsAnswersAndAfterThatIsAway) {
  ITamsicApi& api = As("past");
  const Subscription slow = server_->SwitchOn({Fault::Slow, "/channel"});
  const Recording feed(api.Player().PlayerChanges(0));
  const Recording channel(api.Clans().GetChannel());
  Await(api.Clans().GetClanIcons());
  // Two answers are still owed here. Nobody moves the clock any more, so a server that waited for
  // them before it stopped would hang the test.
  server_.reset();
  Until([&] { return feed.error && channel.error; });
  EXPECT_EQ(ErrorOf(api.SeenObjectives()), "network_error");
}

TEST_F(ServerTest, RefusesWhatWebPagesSend) {
  const std::string port = server_->Address().substr(server_->Address().rfind(':'));
  const std::string refused = "The server answered with status 403.";
  // Pairs of Host and Origin. The host has to name this device, and an origin, if there is one,
  // has to be the server's own. Another port on this device is another origin; a matching origin
  // does not help a foreign host; and a name that merely begins with localhost is foreign.
  // Browsers send "null" as the origin of pages that have none to tell, such as sandboxed ones.
  const std::tuple<std::string, std::string, std::string> cases[] = {
      {"localhost" + port, "", "none"},
      {"[::1]" + port, "http://[::1]" + port, "none"},
      {"127.0.0.1" + port, "http://127.0.0.1:3000", refused},
      {"127.0.0.1" + port, "https://cards.example", refused},
      {"127.0.0.1" + port, "null", refused},
      {"cards.example" + port, "http://cards.example" + port, refused},
      {"localhost.cards.example" + port, "", refused},
  };
  for (const auto& [host, origin, error] : cases) {
    WebRequest request = {.address = server_->Address() + "/", .headers = {{"Host", host}}};
    if (!origin.empty()) request.headers.Set("Origin", origin);
    EXPECT_EQ(ErrorOf(http_.Send(request)), error) << host << " from " << origin;
  }
}

TEST_F(ServerTest, DoesNotShareItsPort) {
  const int port = std::stoi(server_->Address().substr(server_->Address().rfind(':') + 1));
  EXPECT_THAT(MessageOf<std::runtime_error>([&] { LocalServer({}, port); }), HasSubstr("cannot listen"));
}

TEST_F(ServerTest, WhatAPlayerHasDoneIsThereAfterARestart) {
  const auto file = folder_.Path() / "state.json";
  Start(file);
  ITamsicApi& api = As("past");
  Await(api.Player().ChangeName({"Zoë the Bold"}));
  Await(api.Player().UpdateDecks({"deck_war", 1, "CHAR_0007", {{}, {"CHAR_0002"}}}));
  Await(api.Gacha().OpenUserCardPack({"0"}));
  Await(api.CompleteFtueStage("Extra", false));
  Await(api.Clans().CreateMessage({"c", "Good night"}));
  // Gathers as text what the calls above have changed. The clock stands during the restart, so
  // offsets in time inside it stay the same as well.
  const auto everything = [&] {
    return ToJsonText(Await(api.Player().Profile({}))) +
           ToJsonText(Await(api.Clans().ListMessages({"", ClanChatSearchDirection::Backward, 999}))) +
           ToJsonText(Await(api.Notifications().ListNotifications(NotificationInboxType::Clan, "", 50)));
  };
  const std::string before = everything();
  EXPECT_THAT(before, AllOf(HasSubstr("Zoë the Bold"), HasSubstr("Good night"), HasSubstr(R"("Extra"])"),
                            HasSubstr("award-items")));

  Start(file);
  EXPECT_TRUE(everything() == before);
}

TEST_F(ServerTest, AnOlderStateGetsThePlayersWhomItLacks) {
  const auto file = folder_.Path() / "state.json";
  Start(file);
  server_.reset();
  Json state = Json::Parse(ReadFile(file).value());
  state["players"].AsObject()->Erase(LocalPlayers::graduate);
  WriteFile(file, ToText(state));
  Start(file);
  EXPECT_EQ(ProfileOf(As(LocalPlayers::graduate)).display_name, "Bramble");
}

TEST_F(ServerTest, ADamagedStateIsSetAsideAndTheOneBeforeTheLastChangeServes) {
  const auto file = folder_.Path() / "state.json", former = folder_.Path() / "state.json.former";
  const std::pair<Beginning, std::function<void()>> cases[] = {
      {Beginning::AsSaved, [] {}},
      {Beginning::Restored, [&] { WriteFile(file, R"({"players": {"past": )"); }},
      {Beginning::Restored, [&] { WriteFile(file, ""); }},
      {Beginning::Restored, [&] { WriteFile(file, "{}"); }},
      {Beginning::Restored, [&] { std::filesystem::remove(file); }},
      {Beginning::AsSaved, [&] { WriteFile(former, "?"); }},
      {Beginning::Lost, [&] { WriteFile(file, "?"), WriteFile(former, "?"); }},
      {Beginning::Lost, [&] { WriteFile(file, "?"), std::filesystem::remove(former); }},
  };
  for (const auto& [beginning, damage] : cases) {
    SCOPED_TRACE(&beginning - &cases[0].first);
    Start(file);
    // Two changes are needed, as the former file holds the state before the last one: "Before"
    // there, "Last" in the file itself.
    Await(As("past").Player().ChangeName({"Before"}));
    Await(As("past").Player().ChangeName({"Last"}));
    server_.reset();
    damage();
    // The second start shows that the first has put things in order: what was restored or begun
    // anew is now the saved state, and it must bring the same name again.
    for (const Beginning expected : {beginning, Beginning::AsSaved}) {
      Start(file);
      EXPECT_EQ(server_->GetBackend().HowItBegan(), expected);
      const std::optional<std::string> name = ProfileOf(As("past")).display_name;
      EXPECT_EQ(name, beginning == Beginning::AsSaved ? "Last" : beginning == Beginning::Lost ? "Rowan" : "Before");
    }
  }
  // All cases share the folder, so six files also mean that none set aside later replaced an
  // earlier one. A file that was removed leaves nothing to set aside.
  EXPECT_THAT(ListFiles(folder_.Path(), "*.broken*"), SizeIs(6));
}

TEST_F(ServerTest, AChangeThatCannotBeSavedIsRefused) {
  const auto file = folder_.Path() / "state.json";
  Start(file);
  ITamsicApi& api = As("past");
  std::filesystem::remove(file);
  // A folder that is not empty takes the place of the file, and no file can be written or moved
  // over it.
  std::filesystem::create_directories(file / "in the way");
  EXPECT_EQ(ErrorOf(api.Player().ChangeName({"Lost"})), "internal_error");
  // The refused change must be gone from memory as well, not merely missing on disk.
  EXPECT_EQ(ProfileOf(api).display_name, "Rowan");
}

TEST_F(ServerTest, TheFeedHoldsItsAnswerUntilThereIsAChangeOrItsTimeIsUp) {
  ITamsicApi& api = As("past");
  EXPECT_EQ(Await(api.Player().PlayerChanges({})).next, 0);
  const Recording first(api.Player().PlayerChanges(0));
  // Neither a call that changes nothing nor a change to another player may end the waiting call.
  Await(api.Track("nothing", {}));
  Await(As("new").Player().ChangeName({"Other"}));
  EXPECT_FALSE(first.HasEnded());

  Await(api.Player().RewardCommunityLink("discord"));
  Until([&] { return first.HasEnded(); });
  const auto change = PlayerChangeResponse::FromRaw(first.values.at(0));
  EXPECT_EQ(std::tie(change.type, change.next), std::tuple(PlayerChangeType::Profile, 1));
  EXPECT_EQ(FromJson<PlayerProfileResponse>(change.payload).wallet["GM"], 790);

  const Recording idle(api.Player().PlayerChanges(1));
  Await(api.Track("nothing", {}));
  Until([&] { return time_->Advance(1s), idle.HasEnded(); });
  const ErrorDisplay timeout = ErrorDisplay::FromException(idle.error);
  // The timeout names the offset to go on from, so a client can ask again without missing a
  // change.
  EXPECT_EQ(std::tie(timeout.code, timeout.params), std::tuple("player_changed_timeout", R"({"next":1})"));
  // An offset far beyond the end, which is 1 by now, is refused instead of held.
  EXPECT_EQ(ErrorOf(api.Player().PlayerChanges(50)), "player_changed_abort");
}

TEST_F(ServerTest, TheFeedTellsEachMemberWhatTheyMayKnow) {
  using enum PlayerChangeType;
  ITamsicApi &owner = As("past"), &member = As("deletion");
  int of_owner = 0, of_member = 0;
  NewsOf(owner, of_owner);
  NewsOf(member, of_member);

  Await(owner.Clans().UpdateChannel({{"Read this"}}));
  Await(member.Clans().CreateMessage({"c", "Hello"}));
  const std::string id =
      Await(member.Clans().ListMessages({"", ClanChatSearchDirection::Backward, 1})).messages[0].message_id;
  Await(member.Clans().ReportMessage(id));
  EXPECT_THAT(NewsOf(owner, of_owner), ElementsAre(ChannelChanged, MessageChanged, NotificationCreated));
  EXPECT_THAT(NewsOf(member, of_member), ElementsAre(ChannelChanged, MessageChanged));

  // Steps back to the last change, which NewsOf has already passed: it stays in the feed and can
  // be fetched again.
  const Json payload = Await(owner.Player().PlayerChanges(of_owner - 1)).payload;
  EXPECT_EQ(*payload.Find("namespace"), Json("clans"));
  const auto report = FromJson<Notification>(*payload.Find("notification"));
  Await(owner.Notifications().ProcessNotification(NotificationInboxType::Clan, report.notification_id, {}));
  EXPECT_THAT(NewsOf(owner, of_owner), ElementsAre(MessageChanged, NotificationDeleted));

  // What the member has not fetched before being sent away is never told.
  Await(owner.Clans().UpdateChannel({{"For members only"}}));
  Await(owner.Clans().CreateBan({{.member_id = "deletion", .duration_seconds = 0}}));
  EXPECT_THAT(NewsOf(owner, of_owner), ElementsAre(ChannelChanged, Profile, ClanChanged, MessageChanged));
  EXPECT_THAT(NewsOf(member, of_member), ElementsAre(Profile, NotificationCreated));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
