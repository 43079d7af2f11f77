/*
 * Checks what happens when a platform sign-in leads to other accounts than the present one: when
 * the player is asked, when the sign-in is saved, and how another account is taken over. The
 * fixture joins the real retrieval, account and choice services to fake dialogs, platform and
 * backend. A test links or chooses, answers the pending request by hand, and looks at the next
 * requests, the dialogs and the settings. The present account is the first of the profiles, here
 * "a".
 */
#include "engine/device/link_opener.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/accounts/account_linking_view_service.h"
#include "frontend/accounts/account_models.h"
#include "frontend/accounts/account_retrieval.h"
#include "frontend/accounts/account_service.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "platform/i_platform_login_service.h"
#include "platform/platform_options.h"
#include "support/fake_dialogs.h"
#include "support/fake_platform_login.h"
#include "support/fake_scene_loader.h"
#include "support/game_state.h"
#include "support/recording.h"
#include "support/stage_test.h"

#include "found_accounts.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr char search[] = "/accounts/v2/restoration-tokens/restore", saving[] = "/accounts/v2/restoration-tokens/token",
               login[] = "/players/v2/me/login";

// The player of the account "a" signs in, which leads to others, too.
class AccountChoiceTest : public StageTest {
 protected:
  AccountChoiceTest() {
    Show("");
    GameState& state = state_.emplace();
    state.repository.SetPlayerID("a");
    state.settings.current.profiles = {{"a", "a-token"}};
    state.Bind<IPlatformLoginService>(platform_);
    state.Bind<PlatformOptions>(options_);
    state.Bind<IDialogService>(dialogs_);
    state.Bind<ISceneLoader>(scenes_);
    state.Bind<IAccountLinkingViewService>(choice_);
    state.Bind<IAccountService>(accounts_);
    state.Bind(Get<Engine>());
    state.Bind(Get<Scenes>());
    state.Bind(*Get<Scenes>().Find("Test"));
    state.Bind(links_);
    // The services are bound before accounts_ and choice_ are injected, so that what these two ask
    // for can be found.
    state.services.Inject(retrieval_);
    state.Bind(retrieval_);
    state.services.Inject(accounts_);
    state.services.Inject(choice_);
    platform_.token = AccountToken{.source = "googleplay", .token = "me", .identity = {}};
  }

  // The services are disposed while the state they were injected from still exists, and the state
  // goes before the stage, whose engine and scenes are bound in it.
  void TearDown() override {
    choice_.Dispose();
    accounts_.Dispose();
    retrieval_.Dispose();
    state_.reset();
    StageTest::TearDown();
  }

  // What it comes to after the search.
  std::vector<std::string> Link(const std::vector<std::string>& found) {
    accounts_.LinkAccount();
    // Taking the requests here also removes the search, so what is returned below is just what its
    // answer led to.
    EXPECT_THAT(state_->TakeRequests(), ElementsAre(search));
    Answer(Found(found));
    return state_->TakeRequests();
  }
  void Answer(const std::string& body) {
    state_->Last().Answer(body);
    Client().Step();
  }
  void Choose(const std::string& id) {
    choice_.ChooseAccount({.profile_id = id, .authentication_token = id + "-token"});
  }
  // Closes the newest dialog and needs one to be open.
  void Confirm() { dialogs_.requests.back()->Close(DialogResult::Ok, false); }
  bool LeadsElsewhere() { return (*PresentValue(retrieval_.CreateAccountRetrievalModel()))->leads_elsewhere; }
  // A restart shows in the disappearance of the scene "Test" after a frame.
  bool Restarts() {
    Client().Step();
    return !Get<Scenes>().Find("Test");
  }

  const PersistentGameConfig& Settings() const { return state_->settings.current; }

  std::optional<GameState> state_;
  FakePlatformLogin platform_;
  PlatformOptions options_;
  FakeDialogs dialogs_;
  FakeSceneLoader scenes_;
  LinkOpener links_{[](const std::string&) {}};
  AccountRetrieval retrieval_;
  AccountService accounts_;
  AccountLinkingViewService choice_;
};

TEST_F(AccountChoiceTest, ASignInThatLeadsNowhereElseIsSaved) {
  EXPECT_THAT(Link({"a"}), ElementsAre(saving));
  // An empty result is no proof that the sign-in belongs to "a", so nothing is saved. A result
  // without "a" is not saved either.
  EXPECT_THAT(Link({}), IsEmpty()) << "Perhaps it leads to somebody.";
  EXPECT_THAT(Link({"b"}), IsEmpty());
  EXPECT_THAT(dialogs_.requests, IsEmpty());
}

TEST_F(AccountChoiceTest, ASignInThatIsUnlinkedIsNotUsedAgainAlsoIfThePlayerLeavesMeanwhile) {
  options_.login_attempt_limit = 3;
  { const Recording parting(accounts_.DeleteSavedAccount()); }
  Answer("{}");
  EXPECT_EQ(Settings().platform_logins_shown, 3);
}

TEST_F(AccountChoiceTest, WhoKeepsThePresentAccountIsAskedOnlyOnceAboutTheSameOnes) {
  EXPECT_THAT(Link({"b", "a"}), IsEmpty());
  ASSERT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("AccountChoice"));
  // Closing the dialog counts as keeping "a". That answer covers "b", but the sign-in is not saved
  // by it.
  dialogs_.HideAllDialogs(DialogResult::Abort, false);
  EXPECT_THAT(Link({"b", "a"}), IsEmpty()) << "The sign-in still leads to the other one.";
  EXPECT_TRUE(LeadsElsewhere()) << "and the settings say so.";
  EXPECT_THAT(dialogs_.requests, IsEmpty());

  // One unknown account, "c", is enough to ask again.
  Link({"b", "a", "c"});
  EXPECT_THAT(dialogs_.requests, testing::SizeIs(1)) << "This one is new.";
  Choose("a");
  EXPECT_THAT(state_->TakeRequests(), ElementsAre(saving));
  EXPECT_FALSE(LeadsElsewhere());
  EXPECT_EQ(*PresentValue(dialogs_.requests.at(0)->Result()), DialogResult::Ok);
  // Both "b" and "c" have been asked about by now and "a" was chosen, so this result is saved
  // without a question.
  EXPECT_THAT(Link({"c", "a"}), ElementsAre(saving));
  EXPECT_FALSE(Restarts());
}

TEST_F(AccountChoiceTest, NobodyIsAskedInTheMiddleOfABattle) {
  const auto game = state_->services.Resolve<IGameStateService>();
  game->StartBattleScene(std::make_shared<BattleStartOptions>());
  // The question is left out during the battle and does not count as asked: the same result brings
  // it up afterwards.
  Link({"b", "a"});
  EXPECT_THAT(dialogs_.requests, IsEmpty());
  game->FinishBattleScene();
  Link({"b", "a"});
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("AccountChoice"));
}

TEST_F(AccountChoiceTest, AnotherAccountIsPlayedAfterARestartWithNothingOfTheFormerOne) {
  state_->settings.current.user_restore_token = "code";
  state_->settings.current.last_seen_message_timestamp = Instant();
  // "b" is already known with an old token, so its entry must be replaced and moved to the front,
  // not added a second time.
  state_->settings.current.profiles.push_back({"b", "old"});
  Choose("b");
  ASSERT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("AreYouSureScreen"));
  EXPECT_THAT(state_->TakeRequests(), IsEmpty());
  Confirm();
  EXPECT_THAT(state_->TakeRequests(), ElementsAre(login));
  // The profiles change after the login has succeeded. Until then a refusal or a cancelled
  // question can leave "a" in place.
  EXPECT_EQ(Settings().profiles.front().profile_id, "a") << "until the backend has let it in";
  state_->Last().Admit("b-new", "ticket", R"(,"playerId":"b")");
  Client().Step();

  const std::vector<ProfileConfig> expected = {{"b", "b-new"}, {"a", "a-token"}};
  // Compares what was stored and not just the values in memory, because the restart has to find
  // the new order.
  EXPECT_EQ(state_->settings.stored.profiles, expected);
  EXPECT_EQ(Settings().user_restore_token, "");
  EXPECT_FALSE(Settings().last_seen_message_timestamp);
  EXPECT_TRUE(Restarts());
}

TEST_F(AccountChoiceTest, WhoHearsWhatHeWouldLeaveBehindCanStay) {
  Choose("b");
  dialogs_.HideAllDialogs(DialogResult::Abort, false);
  EXPECT_THAT(state_->TakeRequests(), IsEmpty());
  EXPECT_EQ(Settings().profiles.front().profile_id, "a");
  EXPECT_FALSE(Restarts());
}

// Here the player has confirmed and the login is on its way. Closing the dialogs must drop that
// request, or its answer would still switch the account.
TEST_F(AccountChoiceTest, WhoClosesTheQuestionIsNotTakenToAnotherAccountAnyMore) {
  Link({"b", "a"});
  Choose("b");
  Confirm();
  ASSERT_TRUE(state_->Last().IsAwaited());
  dialogs_.HideAllDialogs(DialogResult::Abort, false);
  EXPECT_FALSE(state_->Last().IsAwaited());
  EXPECT_EQ(Settings().profiles.front().profile_id, "a");
}

TEST_F(AccountChoiceTest, AnAccountThatIsRefusedIsReportedAndTheFormerOneStays) {
  // The first two refusals are reported under one code of the game, while "server-maintenance" is
  // passed on unchanged.
  const std::pair<const char*, const char*> cases[] = {{"invalid_authentication_token", "account_refused"},
                                                       {"user_not_found", "account_refused"},
                                                       {"server-maintenance", "server-maintenance"}};
  for (const auto& [refusal, told] : cases) {
    // Can be repeated in each round because a refused login leaves the present account and the
    // dialogs as they were.
    Choose("b");
    dialogs_.HideAllDialogs(DialogResult::Ok, false);
    state_->Last().Refuse(refusal);
    Client().Step();
    EXPECT_EQ(state_->errors.reports.back().code, told);
  }
  EXPECT_EQ(Settings().profiles.front().profile_id, "a");
  EXPECT_THAT(dialogs_.requests, IsEmpty());
  EXPECT_FALSE(Restarts());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
