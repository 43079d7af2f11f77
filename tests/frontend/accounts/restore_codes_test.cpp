/*
 * Tests how a player makes a restore code and how a code leads to a choice of accounts. A press
 * sends up to three requests in turn: delete the code now held, create another, store it. The code
 * reaches the settings and the dialog only after the last answer. The helpers answer or refuse the
 * latest request, so a test walks through the chain step by step. An error ends the chain, unless
 * the backend merely does not know the code to be deleted.
 */
#include "frontend/accounts/restore_codes.h"

#include "api/records/accounts.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/accounts/account_models.h"
#include "support/fake_dialogs.h"
#include "support/game_state_test.h"

#include "fake_choice.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

class RestoreCodesTest : public GameStateTest {
 protected:
  RestoreCodesTest() {
    Bind<IAccountLinkingViewService>(choice_);
    Bind<IDialogService>(dialogs_);
    services.Inject(codes_);
    screen_ = *PresentValue(codes_.CreateUserAccountRestorationModel());
  }

  void Answer(const std::string& body = "{}") {
    Last().Answer(body);
    Pass();
  }
  void Refuse(const std::string& code) {
    Last().Refuse(code);
    Pass();
  }
  const std::string& StoredCode() const { return settings.current.user_restore_token; }

  // Without a failure.
  void MakeCode(const std::string& code) {
    // Read before the press, because the number of answers to give depends on the code held at
    // that moment.
    const bool has_one = !StoredCode().empty();
    screen_->on_create_link();
    if (has_one) Answer();
    // The backend sends the code as a bare JSON string, hence the quotes.
    Answer('"' + code + '"');
    Answer();
  }

  FakeChoice choice_;
  FakeDialogs dialogs_;
  RestoreCodes codes_;
  Shared<UserAccountRestorationModel> screen_;
};

constexpr char creation[] = "/accounts/v2/restoration-tokens", storing[] = "/accounts/v2/restoration-tokens/token",
               deletion[] = "/accounts/v2/restoration-tokens/token/delete";

TEST_F(RestoreCodesTest, ACodeIsKeptAndShownOnceItLeadsToTheAccount) {
  for (int i = 0; i < 2; ++i) screen_->on_create_link();
  Answer(R"("first")");
  EXPECT_THAT(TakeRequests(), ElementsAre(creation, storing)) << "Two presses make one code.";
  EXPECT_THAT(Last().request.body, HasSubstr(R"({"source":"user-token","token":"first")"));
  // The code exists but is not yet tied to the account, so it is neither kept nor shown.
  EXPECT_EQ(StoredCode(), "");
  EXPECT_THAT(dialogs_.requests, IsEmpty());
  Answer();
  EXPECT_EQ(StoredCode(), "first");
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("RestoreTokenScreen"));

  MakeCode("second");
  EXPECT_THAT(TakeRequests(), ElementsAre(deletion, creation, storing));
  EXPECT_EQ(StoredCode(), "second");
  // Whoever has the code can reach the account, so it stays out of the log.
  EXPECT_THAT(client.log.Take(LogLevel::Info), Not(Contains(HasSubstr("second"))));
}

TEST_F(RestoreCodesTest, ACodeThatTheBackendDoesNotKnowCountsAsDeleted) {
  const std::pair<const char*, bool> cases[] = {
      {"restoration_token_not_found", true}, {"invalid_restoration_token", true}, {"server-maintenance", false}};
  for (const auto& [code, goes_on] : cases) {
    settings.current.user_restore_token = "old";
    screen_->on_create_link();
    Refuse(code);
    // The creation address is also the beginning of the deletion address, so only its end tells
    // them apart.
    EXPECT_EQ(Last().request.address.ends_with(creation), goes_on) << code;
    EXPECT_EQ(StoredCode(), goes_on ? "" : "old") << code;
    EXPECT_EQ(errors.reports.size(), goes_on ? 0 : 1) << code;
    // Ends the creation that has begun, so that the next turn can press again. The error it causes
    // is cleared below.
    if (goes_on) Refuse("server-maintenance");
    errors.reports.clear();
  }
}

// Whatever has been carried out of the step whose answer is lost.
TEST_F(RestoreCodesTest, AfterALostAnswerTheNextPressMakesACode) {
  for (int lost_step = 0; lost_step < 3; ++lost_step) {
    settings.current.user_restore_token = "old";
    dialogs_.requests.clear();
    errors.reports.clear();
    screen_->on_create_link();
    // Step 0 answers the deletion and step 1 the creation. With a lost_step of 2 the code "lost"
    // is therefore made already, and it is the storing that gets no answer.
    for (int step = 0; step < lost_step; ++step) Answer(step == 1 ? R"("lost")" : "{}");
    Last().Lose();
    Pass();
    EXPECT_EQ(errors.reports.size(), 1) << lost_step;
    EXPECT_THAT(dialogs_.requests, IsEmpty()) << lost_step;
    MakeCode("new");
    EXPECT_EQ(StoredCode(), "new") << lost_step;
    EXPECT_EQ(dialogs_.requests.size(), 1) << lost_step;
  }
}

TEST_F(RestoreCodesTest, ACodeLeadsToAChoiceOnlyIfThereIsAnotherAccount) {
  struct Case {
    const char* accounts;
    std::vector<std::string> offered;
    std::string error;
  };
  // The answer includes the player's own account: "me" alone, even twice, is no find, while me,
  // you, me is offered as me and you.
  const Case cases[] = {{"", {}, "restoration_token_not_found"},
                        {R"({"profileID":"me"})", {}, "restoration_token_not_found"},
                        {R"({"profileID":"me"},{"profileID":"me"})", {}, "restoration_token_not_found"},
                        {R"({"profileID":"me"},{"profileID":"you"},{"profileID":"me"})", {"me", "you"}, "none"}};
  for (const auto& [accounts, offered, error] : cases) {
    // The fake only appends, so the offer of an earlier case has to go.
    choice_.offered.clear();
    const Recording result(codes_.RestoreAccount("code"));
    EXPECT_THAT(Last().request.body, HasSubstr(R"({"source":"user-token","token":"code")"));
    EXPECT_NE(Last().Header("ZVKAuth"), "none") << "The player's own account is among them.";
    Answer(Format(R"({"accounts":[{0}]})", accounts));
    EXPECT_EQ(choice_.offered, offered) << accounts;
    EXPECT_EQ(CodeOf(result.error), error) << accounts;
    EXPECT_EQ(result.values.size(), offered.empty() ? 0 : 1) << accounts;
  }
}

TEST_F(RestoreCodesTest, NobodyIsAskedForAnEmptyCode) {
  EXPECT_EQ(CodeOf(Recording(codes_.RestoreAccount("")).error), "invalid_restoration_token");
  EXPECT_THAT(TakeRequests(), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
