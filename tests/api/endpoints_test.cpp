/*
 * Checks what the client sends and how it reads the answers, against the fake backend of
 * ApiFixture. Most tests log in first, make a call and look at the latest exchange; others cover
 * the choice of a cluster and the signing of requests. The clock stands still unless moved, so
 * expected times can be compared exactly.
 */
#include "api/clusters_config.h"
#include "api/request_signer.h"
#include "engine/storage/files.h"
#include "foundation/requests/http_request.h"
#include "support/api_calls.h"

#include "api_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

using EndpointsTest = ApiFixture;

TEST_F(EndpointsTest, EachGoesOutAsTheBackendExpectsIt) {
  LogIn();
  for (const ApiCall& call : AllApiCalls()) {
    SCOPED_TRACE(call.line);
    // The login has been sent already, so requests are counted from here.
    const std::size_t before = http_.sent.size();
    const Observable<Unit> made = call(client_);
    // A call with a session waits for a subscriber, while others go out as soon as they are made.
    // Either way the count is one after the first subscription, so an early request is not
    // repeated.
    EXPECT_EQ(http_.sent.size() - before, call.needs == ApiCall::Session ? 0 : 1) << "before anybody subscribes";
    const Recording answer(made);
    ASSERT_EQ(http_.sent.size(), before + 1);

    const WebRequest& request = Last().request;
    EXPECT_EQ(request.method + " " + request.address.substr(provider_.APIRoot().size()), call.line);
    // A body of "*" in the table stands for one that is not compared.
    EXPECT_EQ(call.body == "*" ? "*" : request.body, call.body);
    EXPECT_EQ(Last().Header("accept-encoding"), "gzip");
    EXPECT_EQ(Last().Header("ZVKAuth"), call.needs == ApiCall::Session ? "first" : "none");
    EXPECT_EQ(Last().Header("user-agent"), call.needs == ApiCall::Nothing ? "none" : "1.2.3");
    EXPECT_EQ(Last().Header("accept-language"), call.needs == ApiCall::Nothing ? "none" : "en");
    // A call marked as held must bear a long silence: more than a minute without data, and no
    // limit on the whole.
    const bool may_wait = request.stall_limit > 1min && request.time_limit == 0s;
    EXPECT_TRUE(may_wait || call.local_error != "held");
  }
}

TEST_F(EndpointsTest, ABodyIsFixedWithTheCallAndEachSubscriberSendsItAndCanAbortIt) {
  LogIn();
  PlayerChangeNameRequest request = {"Ann"};
  const Observable<Unit> call = api_.Player().ChangeName(request);
  // Changing the request after the call must not reach the body, which still says Ann.
  request.display_name = "Bob";
  Recording first(call), second(call);
  // One login and one request for each of the two subscribers.
  ASSERT_EQ(http_.sent.size(), 3u);
  EXPECT_EQ(Last().request.body, R"({"displayName":"Ann"})");
  // Disposing of one subscription aborts its own request and leaves the first waiting.
  second.subscription.Dispose();
  EXPECT_FALSE(Last().IsAwaited());
  EXPECT_TRUE(http_.sent[1].IsAwaited());
}

TEST_F(EndpointsTest, AClanGoesBackWithTheTimesThatTheClientHasWorkedOut) {
  LogIn();
  const GetClanResponse page =
      Answered(api_.Clans().GetClan("c"), R"({"clan": {"name": "N", "updatedAtOffset": -60}})");
  const Recording update(api_.Clans().UpdateClan({*page.clan}));
  // The clan is sent back with the offset as it came and with the moment made from it, 60 seconds
  // before the present, in local text.
  EXPECT_THAT(Last().request.body, AllOf(StartsWith(R"({"clan":{"clanId":null,"shareId":null,"updatedAtOffset":-60,)"),
                                         HasSubstr(R"("updatedAt":")" + (time_->Now() - 60s).ToLocalText())));
}

TEST_F(EndpointsTest, AnswersThatHoldOffsetsArriveWithTheirTimes) {
  LogIn();
  const Instant now = time_->Now();
  // Banned 10 seconds ago for 30 seconds leaves 20. The same ban is tried as a member of a
  // profile, beside a clan and in a list, since each answer has to pass the time on to it.
  const std::string ban = R"({"bannedAtOffset": -10, "durationSeconds": 30})";
  EXPECT_EQ(Answered(api_.Profiles().GetProfileSummary("p"), R"({"ban":)" + ban + "}").ban->deadline, now + 20s);
  EXPECT_EQ(Answered(api_.Clans().GetClan("c"), R"({"clan": {}, "ban":)" + ban + "}").ban->deadline, now + 20s);
  EXPECT_EQ(Answered(api_.Clans().ListBans({}), R"({"bans": [{},)" + ban + "]}").bans[1].deadline, now + 20s);
  // Messages count in milliseconds, so -1500 is a second and a half ago; the notifications below
  // count in seconds.
  EXPECT_EQ(
      Answered(api_.Clans().ListMessages({}), R"({"messages": [{"createdAtOffset": -1500}]})").messages[0].created_at,
      now - 1500ms);

  const auto inbox = [&] { return api_.Notifications().ListNotifications(NotificationInboxType::Player, "", 50); };
  EXPECT_EQ(Answered(inbox(), R"({"notifications": [{"createdAtOffset": -5}]})").notifications[0].created_at, now - 5s);
  // A type that the client does not know costs the notification its metadata, but not its place in
  // the list.
  const std::string of_tomorrow = R"({"notifications": [{"createdAtOffset": -5, "metadata": {"type": "new"}}]})";
  EXPECT_EQ(Answered(inbox(), of_tomorrow).notifications[0].metadata, nullptr);
  // An answer without the clan itself is refused, even though it is sound JSON.
  EXPECT_THROW(Answered(api_.Clans().GetClan("c"), "{}"), std::invalid_argument);
}

TEST_F(EndpointsTest, OnlyAnAcknowledgementMayBeEmpty) {
  LogIn();
  // Nothing, blanks and null, with or without a byte order mark, all count as empty. Calls that
  // return something must refuse these; objects are tried on the acknowledgement alone.
  for (const char* body : {"", " \n", "null", "\xEF\xBB\xBF null", "{}", R"({"more": [1]})"}) {
    EXPECT_NO_THROW(Answered(api_.SeenObjectives(), body)) << body;
    if (*body == '{') continue;
    EXPECT_THROW(Answered(api_.GetCardDatabase(false), body), JsonError) << body;
    EXPECT_THROW(Answered(api_.CreateRestorationToken(), body), JsonError) << body;
  }
  // Being lenient about emptiness does not extend to text that is no JSON at all, such as the page
  // of a hotspot.
  EXPECT_THROW(Answered(api_.SeenObjectives(), "<html>Please sign in to this hotspot</html>"), JsonError);
  // In quotes, null is an ordinary string and a proper answer.
  EXPECT_EQ(Answered(api_.CreateRestorationToken(), "\xEF\xBB\xBF\"null\""), "null");
}

TEST_F(EndpointsTest, NothingIsSentWithoutARootAndACallWithSessionWaitsForBoth) {
  provider_.SetAPIRoot("");
  // A call that needs no session fails at once, whereas the one below neither fails nor sends
  // anything until there are both a root and a session.
  EXPECT_EQ(ErrorOf(api_.GetServerInfoStream()), "server_not_reached");
  const Recording early(api_.SeenObjectives());
  EXPECT_TRUE(http_.sent.empty());
  EXPECT_FALSE(early.HasEnded());

  provider_.SetAPIRoot("https://late");
  LogIn();
  // The waiting call goes out after the login and uses the root set in the meantime.
  EXPECT_EQ(Last().request.address, "https://late/players/v2/me/seen-objectives");
}

TEST_F(EndpointsTest, TheWantedClusterIsChosenOrElseTheDefaultOne) {
  auto config = FromJsonText<ClustersConfig>(
      R"({"defaultCluster": "live", "clusters": {"live": {"api": "L", "console": "l"}, "test": {"api": "T", "console": "t"}}})");
  // Each expectation is the API address followed by the console address. A name that is unknown,
  // empty or not given leads to the default cluster.
  const std::pair<std::optional<std::string>, const char*> cases[] = {
      {"test", "Tt"}, {"gone", "Ll"}, {"", "Ll"}, {{}, "Ll"}};
  for (const auto& [wanted, addresses] : cases) {
    config.Choose(wanted, provider_);
    EXPECT_EQ(provider_.APIRoot() + provider_.ConsoleEndpoint(), addresses);
  }
  // A missing default does no harm while the wanted cluster exists; it is an error once it is
  // needed.
  config.default_cluster = "gone";
  EXPECT_NO_THROW(config.Choose("test", provider_));
  EXPECT_THROW(config.Choose({}, provider_), std::runtime_error);
}

// The signatures are those that openssl gives for the texts in the comments.
TEST(RequestSigner, SignsTheChosenHeadersByTheAlphabetAndNamesThemInTheirOrder) {
  HttpRequest request;
  request.method = "POST";
  request.uri = "/a/../cards?all=True#top";
  // Content-Type and names that start with "zvk-" in any case are signed. ZVKAuth lacks the dash
  // and zv is too short, so both stay out.
  request.headers = {{"ZVK-Zone", "z"}, {"ZVKAuth", "no"}, {"Content-Type", "t"}, {"zv", "no"}, {"zvk-a", "1"}};
  RequestSigner::SignRequest("https://backend:8443/api", request, "key", "secret",
                             Instant::Parse("2026-03-01T12:00:05.7Z"));
  // The fraction of the second is dropped, and the header holds the same text that is signed.
  EXPECT_EQ(*request.headers.Find("date"), "2026-03-01T12:00:05Z");
  // ZVK\nPOST /api/cards?all=True\n2026-03-01T12:00:05Z\ncontent-type:t\nzvk-a:1\nzvk-zone:z\n
  EXPECT_EQ(*request.headers.Find("admin-auth"), "ZVK key:+djBznRSNf3ZbQxvhgsY7gjh2u4=:zvk-zone,content-type,zvk-a");
}

TEST_F(EndpointsTest, OnlyTheWholeCardDatabaseIsSignedAndOnlyWithSoundKeys) {
  const auto signature = [&](bool everything) {
    // This call needs no session and is sent without a subscriber, so its result can be ignored.
    api_.GetCardDatabase(everything);
    return Last().Header("admin-auth");
  };
  EXPECT_EQ(signature(true), "none");
  EXPECT_THAT(client_.log.Take(LogLevel::Info),
              ElementsAre("Could not find admin config. Cancelling request signing."));

  const auto file = client_.folders.data / "adminConfig.json";
  // The first text lacks its closing brace and the second has no secret. The request still goes
  // out, unsigned, and the log must not repeat what the file holds.
  for (const char* broken : {R"({"authSecret": "hush")", R"({"authKey": "key"})"}) {
    WriteFile(file, broken);
    EXPECT_EQ(signature(true), "none");
    EXPECT_THAT(client_.log.Take(),
                ElementsAre(AllOf(StartsWith("Could not load admin config."), Not(HasSubstr("hush")))));
  }

  WriteFile(file, R"({"authKey": "key", "authSecret": "secret"})");
  EXPECT_EQ(signature(false), "none");
  // ZVK\nGET /api/data/v1/card-database?allCharacters=True\n2026-01-01T12:00:00Z\n
  EXPECT_EQ(signature(true), "ZVK key:C3OvSTZyx+vznhZeH3FD7JHsGwY=:");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
