/*
 * Tests how an API client keeps its login session while the test plays the server. Calls are held
 * in recordings, the requests they cause pile up in a list of exchanges, and the test admits,
 * refuses or answers these by hand. It also moves the clock, so that the moment of a renewal can
 * be checked to the second. As Last means the newest exchange, the order of calls and answers
 * matters.
 */
#include "engine/log/log.h"

#include "api_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Each;
using testing::HasSubstr;
using testing::Not;

class SessionTest : public ApiFixture {
 protected:
  std::ptrdiff_t Logins() const {
    return std::ranges::count_if(http_.sent,
                                 [](auto& exchange) { return exchange.request.address.ends_with("/login"); });
  }

  // How long it takes until the next login goes out.
  Duration AwaitLogin() {
    const Instant start = time_->Now();
    // Pass runs before the count, so a login that is already due gives 0s. The clock moves by
    // whole seconds, and after an hour without a login the loop gives up.
    for (const auto before = Logins(); Pass(), Logins() == before && time_->Now() < start + 1h;) time_->Advance(1s);
    return time_->Now() - start;
  }

  void Renew(const std::string& ticket) {
    ASSERT_TRUE(Last().request.address.ends_with("/login"));
    Last().Admit("account", ticket);
    Pass();
  }

  std::string TicketInUse() {
    const Recording call(api_.SeenObjectives());
    return Last().Header("ZVKAuth");
  }
};

TEST_F(SessionTest, ALoginOpensItForTheCallsThatWaitAndNoTokenIsLogged) {
  std::vector<std::string> log;
  const Subscription listening = Log::Listen([&](const LogMessage& message) { log.push_back(message.text); });
  provider_.EndSession();
  const Recording waiting(api_.SeenObjectives());
  Pass(1h);
  EXPECT_TRUE(http_.sent.empty());

  const Recording login(provider_.Login("", Json::Object{{"os", "linux"}}));
  EXPECT_EQ(Last().request.address, "https://backend/api/players/v2/me/login");
  EXPECT_EQ(
      Last().request.body,
      R"({"authenticationToken":null,"clientVersion":"1.2.3","defaultUserAttributes":{"os":"linux"},"restorationId":null})");
  // The answer releases the call that was waiting, so Last is then no longer the login but that
  // call, with the new ticket.
  Last().Admit("hush-account", "hush-ticket", R"(,"debugEnabled":true,"playerId":"p1")");
  EXPECT_EQ(login.values.at(0).player_id, "p1");
  EXPECT_TRUE(provider_.IsDebugEnabled());
  EXPECT_EQ(Last().Header("ZVKAuth"), "hush-ticket");

  Last().Refuse("session-expired");
  EXPECT_EQ(
      Last().request.body,
      R"({"authenticationToken":"hush-account","clientVersion":"1.2.3","defaultUserAttributes":null,"restorationId":null})");
  Renew("hush-again");
  EXPECT_FALSE(provider_.IsDebugEnabled());
  // Each also holds for an empty list, so the log must be shown to have lines.
  EXPECT_THAT(log, testing::AllOf(Not(testing::IsEmpty()), Each(Not(HasSubstr("hush")))));
}

TEST_F(SessionTest, IsRenewedFiveMinutesBeforeItEndsButNeverAtOnce) {
  // A life of 400 seconds less five minutes gives 100. Of 300 nothing would be left, so half of it
  // is waited; 4 and -1 wait ten seconds. With null the wait is 1500 seconds, as a life of 1800
  // would give.
  const std::pair<const char*, Duration> cases[] = {
      {"null", 1500s}, {"400", 100s}, {"300", 150s}, {"4", 10s}, {"-1", 10s}};
  for (const auto& [life, wait] : cases) {
    LogIn("account", "first", std::string(R"(,"sessionExpiresIn":)") + life);
    EXPECT_EQ(AwaitLogin(), wait) << life;
  }
  Renew("second");
  EXPECT_EQ(TicketInUse(), "second");
  provider_.EndSession();
  EXPECT_EQ(AwaitLogin(), 0s);
}

// Of some accounts, a backend keeps only the newest session.
TEST_F(SessionTest, CallsWhoseSessionHasExpiredShareOneRenewalAndAreRepeatedWithIt) {
  LogIn();
  const Recording first(api_.SeenObjectives()), second(api_.Clans().LeaveClan()), late(api_.SeenObjectives());
  // Exchange 0 is the login, 1 to 3 are the calls. Two expiries cause a single login, 4, after
  // which 5 and 6 repeat their calls. The late expiry concerns the old ticket, so 7 repeats its
  // call with the second one and without another login.
  http_.sent[1].Refuse("session-expired");
  http_.sent[2].Refuse("session-expired");
  Renew("second");
  http_.sent[3].Refuse("session-expired");

  ASSERT_EQ(http_.sent.size(), 8u);
  for (int i = 5; i < 8; ++i) EXPECT_EQ(http_.sent[i].Header("ZVKAuth"), "second");
  http_.sent[5].Answer("{}");
  http_.sent[6].Refuse("player_not_in_clan");
  http_.sent[7].Answer("{}");
  EXPECT_TRUE(first.is_completed && first.values.size() == 1 && late.is_completed);
  EXPECT_EQ(CodeOf(second.error), "player_not_in_clan");

  const Recording without_session(api_.CreateRestorationToken());
  // This call is not repeated and starts no renewal, so the count stays at the first login and the
  // shared one.
  Last().Refuse("session-expired");
  EXPECT_EQ(CodeOf(without_session.error), "session-expired");
  EXPECT_EQ(Logins(), 2);
}

TEST_F(SessionTest, TheThirdRejectionInARowFailsAllWhoWaitAndTheRenewalGoesOnLater) {
  LogIn();
  const Recording call(api_.SeenObjectives());
  for (const char* ticket : {"second", "third"}) {
    Last().Refuse("session-expired");
    Renew(ticket);
  }
  // Kept by reference, because Last means the other call from the next line on. Both carry the
  // third ticket, and after two renewals in vain its rejection reaches the callers.
  FakeHttp::Exchange& last_attempt = Last();
  const Recording other(api_.Clans().LeaveClan());
  Last().Refuse("session-expired");
  last_attempt.Refuse("session-expired");
  EXPECT_EQ(CodeOf(call.error), "session-expired");
  EXPECT_EQ(CodeOf(other.error), "session-expired");

  EXPECT_EQ(AwaitLogin(), 1s);
  Renew("fourth");
  EXPECT_EQ(TicketInUse(), "fourth");
}

TEST_F(SessionTest, AFailedRenewalFailsThoseWhoWaitAndIsTriedAgainEverMoreSlowly) {
  LogIn();
  provider_.EndSession();
  Pass();
  // The pause doubles up to sixteen seconds. An answer without a session counts as a failure just
  // as a refusal does. Last is the renewal here, since the waiting call is not sent without a
  // session.
  for (const Duration pause : {1s, 2s, 4s, 8s, 16s, 16s}) {
    const Recording waiting(api_.SeenObjectives());
    pause == 2s ? Last().Answer("{}") : Last().Refuse("server-maintenance");
    Pass();
    EXPECT_EQ(CodeOf(waiting.error), pause == 2s ? "the answer to the login holds no session" : "server-maintenance");
    EXPECT_EQ(AwaitLogin(), pause);
    EXPECT_THAT(Last().request.body, HasSubstr(R"("authenticationToken":"account")"));
  }
  Renew("second");
  Answered(api_.SeenObjectives(), "{}");

  provider_.EndSession();
  Pass();
  Last().Refuse("server-maintenance");
  EXPECT_EQ(AwaitLogin(), 1s);
}

TEST_F(SessionTest, ARenewalWhoseAccountIsNoLongerTakenAsksForARestartUnlikeALogin) {
  for (const char* code : {"invalid_authentication_token", "user_not_found"}) {
    LogIn();
    const Recording call(api_.SeenObjectives());
    Last().Refuse("session-expired");
    // The expiry has already sent the renewal, so this refusal strikes the renewal and not the
    // call.
    Last().Refuse(code);
    Pass();
    EXPECT_EQ(CodeOf(call.error), "invalid-account-version");

    const Recording login(provider_.Login("account", std::nullopt));
    Last().Refuse(code);
    EXPECT_EQ(CodeOf(login.error), code);
  }
}

TEST_F(SessionTest, ALateRenewalNeverBringsBackTheAccountThatWasLeft) {
  for (const bool has_answered : {false, true}) {
    LogIn();
    provider_.EndSession();
    Pass();
    FakeHttp::Exchange& renewal = Last();
    // The stale answer comes once before the other login and once after it, and must lose in both
    // orders.
    if (has_answered) renewal.Admit("account", "stale");
    LogIn("other", "fresh");
    if (!has_answered) renewal.Admit("account", "stale");
    Pass();
    EXPECT_EQ(TicketInUse(), "fresh");
  }
}

TEST_F(SessionTest, ALoginThatFailsLeavesTheSessionAsItWas) {
  LogIn();
  const Recording refused(provider_.Login("wrong", std::nullopt));
  Last().Refuse("invalid_authentication_token");
  EXPECT_EQ(CodeOf(refused.error), "invalid_authentication_token");
  EXPECT_THROW(Answered(provider_.Login("other", std::nullopt), R"({"playerId": "p"})"), JsonError);
  // This login goes past the provider, so even its success leaves the provider's ticket alone.
  Answered(api_.Player().Login({}), R"({"authenticationToken": "other", "sessionTicket": "plain"})");
  EXPECT_EQ(TicketInUse(), "first");
}

TEST_F(SessionTest, LeavesNoTimerBehind) {
  const std::size_t waiting = loop_.WaitingCount();
  {
    const ApiClient other(http_);
    other.provider.SetAPIRoot("https://other");
    const Recording login(other.provider.Login("", std::nullopt));
    Last().Admit("account", "first");
    // The renewal waits in the loop that outlives this client, so the client must take it out when
    // it is destroyed.
    EXPECT_GT(loop_.WaitingCount(), waiting);
  }
  EXPECT_EQ(loop_.WaitingCount(), waiting);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
