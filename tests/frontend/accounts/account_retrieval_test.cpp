/*
 * Tests the search for a player's earlier account, by platform sign-in or by typed code, against a
 * fake backend. The fixture binds its fakes, injects them into the object under test and begins
 * it. A test then pushes a sign-in state or presses something on a model, answers or refuses the
 * last request, and reads the outcome from settings, reported errors and the stream that tells the
 * end. A failed search leaves that stream open, so another can follow.
 */
#include "frontend/accounts/account_retrieval.h"

#include "api/records/accounts.h"
#include "engine/device/link_opener.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/accounts/account_models.h"
#include "platform/i_platform_login_service.h"
#include "support/fake_platform_login.h"
#include "support/game_state_test.h"

#include "fake_choice.h"
#include "found_accounts.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr char restoration[] = "/accounts/v2/restoration-tokens/restore";

class AccountRetrievalTest : public GameStateTest {
 protected:
  AccountRetrievalTest() {
    Bind<IAccountLinkingViewService>(choice_);
    Bind<IPlatformLoginService>(platform_);
    Bind<LinkOpener>(links_);
    services.Inject(retrieval_);
    retrieval_.Begin();
  }

  // The token is set before the stream speaks, because a waiting search puts it into its request
  // as soon as it hears of the sign-in.
  void SignIn(const std::string& who) {
    platform_.token = AccountToken{.source = "googleplay", .token = who, .identity = {}};
    platform_.is_logged_in.OnNext(true);
  }
  void Answer(const std::string& body) {
    Last().Answer(body);
    Pass();
  }
  std::vector<std::string> Stored() const {
    std::vector<std::string> tokens;
    for (const ProfileConfig& profile : settings.current.profiles) tokens.push_back(profile.authentication_token);
    return tokens;
  }

  // Asks for the present model at each call, so is_searching tells the state of that moment and
  // not of an earlier one.
  Shared<AccountRetrievalModel> Offer() { return *PresentValue(retrieval_.CreateAccountRetrievalModel()); }
  bool IsDone() const { return Recording(retrieval_.Done()).is_completed; }

  FakeChoice choice_;
  FakePlatformLogin platform_;
  LinkOpener links_{[](const std::string&) {}};
  // Declared last and so destroyed first, while the fakes bound for it still exist.
  AccountRetrieval retrieval_;
};

TEST_F(AccountRetrievalTest, OnlyASingleAccountIsTakenAndWhateverElseComesCanBeTriedAgain) {
  // Found names its first id twice: the last answer holds a, b, a and counts as two accounts, just
  // as a, a further down counts as one. The entry with only a profileID brings no authentication
  // token and counts as none.
  const std::pair<std::string, std::string> useless[] = {{Found({}), "account_not_found"},
                                                         {R"({"accounts":[{"profileID":"a"}]})", "account_not_found"},
                                                         {Found({"a", "b"}), "several_accounts_found"}};
  // The wish is remembered: nothing is sent now, but the sign-in alone then sets off the request.
  retrieval_.RetrieveAccount(/*silent=*/false);
  EXPECT_THAT(TakeRequests(), IsEmpty()) << "Nobody is signed in yet.";
  SignIn("me");
  EXPECT_THAT(TakeRequests(), ElementsAre(restoration));
  for (const auto& [answer, error] : useless) {
    retrieval_.RetrieveAccount(false);
    EXPECT_THAT(TakeRequests(), IsEmpty()) << "One search at a time";
    Answer(answer);
    EXPECT_EQ(errors.reports.back().code, error);
    EXPECT_THAT(Stored(), IsEmpty());
    EXPECT_FALSE(IsDone());
    // Leaves a search open for the next turn, whose first call must then send nothing. After the
    // last turn it is the one that receives the single account.
    retrieval_.RetrieveAccount(false);
    EXPECT_THAT(TakeRequests(), ElementsAre(restoration));
  }
  EXPECT_THAT(Last().request.body, HasSubstr(R"([{"source":"googleplay","token":"me")"));
  Answer(Found({"a"}));
  EXPECT_TRUE(IsDone()) << "also for who asks later";
  EXPECT_THAT(Stored(), ElementsAre("a-token"));
  EXPECT_EQ(settings.stored.profiles, settings.current.profiles);
}

TEST_F(AccountRetrievalTest, ASignInThatFailsIsToldAndOneThatHasExpiredIsRenewed) {
  retrieval_.RetrieveAccount(false);
  platform_.is_logged_in.OnNext(false);
  EXPECT_EQ(errors.reports.back().code, "platform_sign_in_failed");
  retrieval_.RetrieveAccount(false);
  SignIn("me");
  // The renewal does not hide the failure: the error is still told, and the search is over until
  // the player asks again.
  Last().Refuse("gpgs_token_expired");
  Pass();
  EXPECT_EQ(platform_.renewals, 1);
  EXPECT_EQ(errors.reports.back().code, "gpgs_token_expired");
  EXPECT_FALSE(Offer()->is_searching);
}

TEST_F(AccountRetrievalTest, WhoBeginsAnewDropsTheSearch) {
  SignIn("me");
  retrieval_.RetrieveAccount(false);
  Offer()->new_player_clicked();
  EXPECT_TRUE(IsDone());
  EXPECT_FALSE(Last().IsAwaited());
  EXPECT_THAT(Stored(), IsEmpty());
  Offer()->new_player_clicked();
  EXPECT_THAT(errors.reports, IsEmpty());
}

TEST_F(AccountRetrievalTest, WhereNobodyCanSignInACodeLeadsToTheAccount) {
  platform_.has_identities = false;
  EXPECT_TRUE(Offer()->takes_code);
  EXPECT_FALSE(Offer()->show_login);
  const auto screen = *PresentValue(retrieval_.CreateCodeEntryModel());
  struct Case {
    std::string answer, error;
    std::vector<std::string> offered;
  };
  const Case cases[] = {{Found({}), "invalid_restoration_token", {}},
                        {R"({"accounts":[{"profileID":"a"}]})", "invalid_restoration_token", {}},
                        {Found({"a", "b"}), "", {"a", "b"}}};
  for (const auto& [answer, error, offered] : cases) {
    // Without this, an error of the turn before would be taken for one of this turn.
    errors.reports.clear();
    const Recording result(screen->on_restore("code"));
    EXPECT_TRUE(Offer()->is_searching);
    EXPECT_THAT(Last().request.body, HasSubstr(R"([{"source":"user-token","token":"code")"));
    EXPECT_EQ(Last().Header("ZVKAuth"), "none") << "There is no session yet.";
    Answer(answer);
    EXPECT_FALSE(Offer()->is_searching);
    EXPECT_EQ(errors.reports.empty() ? "" : errors.reports.back().code, error);
    EXPECT_EQ(choice_.offered, offered);
    EXPECT_THAT(result.values, IsEmpty());
    EXPECT_FALSE(IsDone());
  }
  const Recording result(screen->on_restore("code"));
  Answer(Found({"a"}));
  EXPECT_TRUE(IsDone());
  EXPECT_THAT(Stored(), ElementsAre("a-token"));
}

TEST_F(AccountRetrievalTest, WhoBeginsAnewIsNotTakenToTheAccountOfHisCodeAnyMore) {
  const Recording result((*PresentValue(retrieval_.CreateCodeEntryModel()))->on_restore("code"));
  Offer()->new_player_clicked();
  // The answer comes after the press, so it must be ignored even though the code was right.
  Answer(Found({"a"}));
  EXPECT_THAT(Stored(), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
