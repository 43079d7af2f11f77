/*
 * Tests signing in, out and the hourly renewal of the token, with a fake library that answers on
 * request. Login starts an attempt, the test answers it, and the service then shows the result in
 * two places: the token and the stream of states. Timing is part of the rules, since an attempt
 * without an answer stops blocking others after a minute.
 */
#include "platform/platform_options.h"
#include "platform/services/platform_login_service_android.h"
#include "platform/services/platform_login_service_dummy.h"
#include "support/game_state_test.h"

#include "fake_phone.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

class PlatformLoginTest : public GameStateTest {
 protected:
  // "signed in" with the token, or "signed out".
  std::string State() const {
    const auto token = login_->IdToken();
    // Checks on every call that the token and the last state told agree.
    EXPECT_EQ(token.has_value(), states_.values.back());
    return token ? token->source + ' ' + token->token : "signed out";
  }
  void SignIn() {
    // Must come before the answer, which needs an attempt to go to. It suits a player who is
    // signed out; for one who is signed in, the same call signs him out.
    login_->Login(/*silent=*/false);
    sign_in_.Answer(true);
  }

  FakeSignIn sign_in_;
  const Shared<PlatformOptions> options_ = std::make_shared<PlatformOptions>();
  const Shared<PlatformLoginServiceAndroid> login_ = [this] {
    // Set before the service is created, together with the bindings it needs.
    options_->login_attempt_limit = 3;
    Bind<IGamesSignIn>(sign_in_);
    Bind<PlatformOptions>(*options_);
    return services.Create<PlatformLoginServiceAndroid>();
  }();
  const Recording<bool> states_{login_->LoggedIn()};
};

TEST_F(PlatformLoginTest, ThePlayerSignsInOnceAndOutAgain) {
  EXPECT_EQ(State(), "signed out");
  login_->Login(false);
  // Joins the attempt that is still open, so the count stays at one.
  login_->Login(false);
  EXPECT_EQ(sign_in_.attempts, 1);
  sign_in_.Answer(true);
  EXPECT_EQ(State(), "googleplay token 1");
  login_->Login(true);
  EXPECT_EQ(State(), "googleplay token 1");
  login_->Login(false);
  EXPECT_EQ(State(), "signed out");
  // After signing out no renewal is due, however many hours pass.
  Pass(3h);
  EXPECT_EQ(sign_in_.attempts, 1);
  EXPECT_THAT(states_.values, ElementsAre(false, true, false));
}

TEST_F(PlatformLoginTest, TheGameAsksByItselfOnlySoOftenUntilThePlayerHasSignedIn) {
  for (int i = 0; i < 4; ++i) {
    login_->Login(true);
    // The fourth round reaches the limit of 3 and starts no attempt, so there is nothing to
    // answer. The first state and three failures make four times false.
    if (i < 3) sign_in_.Answer(false);
  }
  EXPECT_EQ(sign_in_.attempts, 3);
  EXPECT_THAT(states_.values, ElementsAre(false, false, false, false)) << "Each failure is told.";
  // The limit does not hold for a sign-in by the player himself, and success sets the counter back
  // to zero.
  SignIn();
  EXPECT_EQ(settings.current.platform_logins_shown, 0);
}

TEST_F(PlatformLoginTest, TheTokenIsRenewedEachHourAndABadConnectionSignsNobodyOut) {
  SignIn();
  Pass(1h);
  sign_in_.Answer(true);
  EXPECT_EQ(State(), "googleplay token 2");
  Pass(1h);
  // The renewal fails, but the library still knows the player, so he stays signed in. The fake
  // numbers its token by attempts, hence 3.
  sign_in_.Answer(false);
  EXPECT_EQ(State(), "googleplay token 3");
  Pass(1h);  // This one gets no answer.
  // Long enough to give up the fourth attempt, so that the next hour can start the fifth.
  Pass(1min);
  Pass(1h);
  EXPECT_EQ(sign_in_.attempts, 5);
  EXPECT_THAT(states_.values, ElementsAre(false, true));

  login_->Login(false);
  EXPECT_EQ(State(), "signed out") << "in the middle of a renewal";
  // The fake counts the player as authenticated again, yet the late answer must not undo his
  // signing out.
  sign_in_.Answer(true);
  EXPECT_EQ(State(), "signed out");
}

TEST_F(PlatformLoginTest, WhomThePlatformNoLongerKnowsIsSignedOutWithTheNextRenewal) {
  SignIn();
  sign_in_.is_authenticated = false;
  login_->RefreshTokens();
  // The first renewal is still open, so this one adds no attempt.
  login_->RefreshTokens();
  EXPECT_EQ(sign_in_.attempts, 2);
  sign_in_.Answer(false);
  EXPECT_EQ(State(), "signed out");
  login_->RefreshTokens();
  EXPECT_EQ(sign_in_.attempts, 2);
}

TEST_F(PlatformLoginTest, AnAnswerThatStaysAwayOrFailsBlocksNoLaterSignInAndMayComeLate) {
  login_->Login(false);
  Pass(1min);
  login_->Login(false);
  EXPECT_EQ(sign_in_.attempts, 2);
  sign_in_.answers.back().OnError(std::make_exception_ptr(std::runtime_error("No such service.")));
  login_->Login(false);
  EXPECT_EQ(sign_in_.attempts, 3);
  // Longer than the minute after which a new attempt is allowed; the late success is accepted all
  // the same.
  Pass(90s);
  sign_in_.Answer(true);
  EXPECT_EQ(State(), "googleplay token 3");
}

TEST_F(PlatformLoginTest, WithoutAServiceNobodyIsEverSignedIn) {
  const auto nobody = services.Create<PlatformLoginServiceDummy>();
  const Recording states(nobody->LoggedIn());
  nobody->Login(false);
  EXPECT_THAT(states.values, ElementsAre(false, false)) << "The failure is told.";
  EXPECT_EQ(nobody->IdToken(), std::nullopt);
}

// The game begins anew within the process after a change of account.
TEST_F(PlatformLoginTest, WhomTheLibraryKnowsFromBeforeSignsInAndNotOut) {
  // Known to the library, but the service tells nothing of it until Login, which then signs in and
  // does not take the call for a wish to sign out.
  sign_in_.is_authenticated = true;
  EXPECT_EQ(State(), "signed out");
  SignIn();
  EXPECT_EQ(State(), "googleplay token 1");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
