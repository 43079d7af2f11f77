/*
 * Plays the backend, the player and the disc against PerformLogin, one step at a time. LogInWith
 * stores the accounts and starts the login, Admit and Refuse answer the latest request, and
 * Dismiss closes the latest error so that the login can go on. Attempted and Stored then show
 * which account is being tried and which ones are kept. Saves stay open until a test ends them,
 * which makes visible what waits for the disc.
 */
#include "startup/player_login.h"

#include "engine/text/letter_case.h"
#include "support/game_state.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Settings whose saves end when the test says.
struct SlowSettings final : IGameConfig {
  const PersistentGameConfig& Current() const override { return current; }
  PersistentGameConfig& Change() override { return current; }
  // Adds one open save per call, so saves.at(n) is the save numbered n from zero. A deque leaves
  // its elements in place when it grows, so earlier saves can still be ended.
  Observable<Unit> Save() override { return saves.emplace_back(); }
  Observable<Unit> Load() override { return {}; }
  Observable<Unit> Loaded() const override { return {}; }

  PersistentGameConfig current;
  std::deque<LastValueSubject<Unit>> saves;
};

class PlayerLoginTest : public StageTest {
 protected:
  PlayerLoginTest() {
    Show("");
    GameState& state = state_.emplace();
    state.Bind<IGameConfig>(settings_);
    state.Bind(Get<Engine>());
    state.services.Inject(login_);
  }

  // The recording goes before the state it observes, and the state before the stage whose engine
  // it has bound.
  void TearDown() override {
    result_.reset();
    state_.reset();
    StageTest::TearDown();
  }

  // The id of each account is its token in capitals.
  void LogInWith(const std::vector<std::string>& tokens) {
    // The accounts are appended, so a second call adds to those already stored.
    for (const std::string& token : tokens) settings_.current.profiles.push_back({UpperCased(token), token});
    result_.emplace(login_.PerformLogin());
  }
  // The extra text is pasted into the JSON answer as it is, so it has to begin with a comma.
  void Admit(const std::string& token, const std::string& more = {}) {
    state_->Last().Admit(token, "ticket", R"(,"playerId":")" + UpperCased(token) + '"' + more);
  }
  void Refuse(const std::string& code) { state_->Last().Refuse(code); }
  void Dismiss() { state_->errors.dismissals.back().Yield({}); }

  // The token of the attempt that is under way.
  std::string Attempted() {
    // The word keeps a finished attempt apart from the empty token, which is what an attempt at a
    // new account sends.
    if (!state_->Last().IsAwaited()) return "none";
    return FromJsonText<PlayerLoginRequest>(state_->Last().request.body).authentication_token;
  }
  std::vector<std::string> Stored() const {
    std::vector<std::string> tokens;
    for (const ProfileConfig& profile : settings_.current.profiles) tokens.push_back(profile.authentication_token);
    return tokens;
  }
  // A restart shows in the scene "Test" being gone after one step of the client.
  bool Restarts() {
    Client().Step();
    return !Get<Scenes>().Find("Test");
  }

  std::optional<GameState> state_;
  SlowSettings settings_;
  PlayerLogin login_;
  std::optional<Recording<Unit>> result_;
};

TEST_F(PlayerLoginTest, ANewAccountIsOnDiscBeforeTheLaunchGoesOn) {
  LogInWith({});
  EXPECT_EQ(Attempted(), "");
  EXPECT_THAT(state_->Last().request.body, testing::HasSubstr(R"("source":"test")"));
  Admit("new");
  EXPECT_THAT(Stored(), ElementsAre("new"));
  EXPECT_EQ(state_->repository.PlayerID(), "NEW");
  EXPECT_FALSE(result_->HasEnded());
  // Only the end of the save lets the login complete, though the account is already in the
  // settings and the repository.
  settings_.saves.at(0).Yield({});
  EXPECT_TRUE(result_->is_completed);
}

TEST_F(PlayerLoginTest, WhatThePublisherCannotTellOfAPlayerIsLeftOut) {
  state_->publisher.is_out_of_order = true;
  Client().Tolerate("library has failed");
  LogInWith({"a"});
  EXPECT_THAT(state_->Last().request.body, Not(testing::HasSubstr(R"("source")")));
  Admit("a");
  // No save has been ended here: an account that was stored before has nothing to wait for.
  EXPECT_TRUE(result_->is_completed);
}

TEST_F(PlayerLoginTest, RejectedAccountsArePassedOverInSilenceAndTheOneThatWorksComesFirst) {
  settings_.current.user_restore_token = "code of a";
  LogInWith({"a", "gone", "c"});
  // A rejected token leaves its account stored, while an unknown user is removed. So a, gone, c
  // becomes a, c, and the success of c moves it to the front.
  Refuse("invalid_authentication_token");
  Refuse("user_not_found");
  EXPECT_EQ(Attempted(), "c");
  Admit("c");
  EXPECT_TRUE(result_->is_completed);
  EXPECT_THAT(Stored(), ElementsAre("c", "a"));
  EXPECT_EQ(settings_.current.user_restore_token, "");
  EXPECT_THAT(settings_.saves, SizeIs(1)) << "for the one that is gone";
  EXPECT_THAT(state_->errors.reports, IsEmpty());
}

TEST_F(PlayerLoginTest, WhatIsKeptForAPlayerIsForgottenWhenAnotherAccountTakesTheirPlace) {
  // A reference to the live setting, so the checks below see each change to it.
  const std::string& code = settings_.current.user_restore_token = "code";
  LogInWith({"a", "b"});
  Admit("a");
  EXPECT_EQ(code, "code");
  // The first login left a in front, so the code stayed. This time b takes that place, and the
  // code is cleared.
  result_.emplace(login_.PerformLogin());
  Refuse("invalid_authentication_token");
  Admit("b");
  EXPECT_EQ(code, "");
}

TEST_F(PlayerLoginTest, OtherRefusalsAndTheLastRejectionWaitForThePlayer) {
  LogInWith({"a"});
  // Each step holds a refusal and the token tried once it is dismissed. Maintenance tries a again;
  // the rejection of the last account leads to an empty token, and so do the refusals after it.
  const std::pair<const char*, const char*> steps[] = {{"server-maintenance", "a"},
                                                       {"invalid_authentication_token", ""},
                                                       {"invalid_authentication_token", ""},
                                                       {"user_not_found", ""}};
  for (const auto& [code, next] : steps) {
    Refuse(code);
    ASSERT_EQ(Attempted(), "none") << code;
    EXPECT_EQ(state_->errors.reports.back().code, code);
    Dismiss();
    EXPECT_EQ(Attempted(), next);
  }
  Admit("new");
  EXPECT_THAT(Stored(), ElementsAre("new", "a"));
}

TEST_F(PlayerLoginTest, WithNoAccountLeftTheGameRestartsOnceThatIsSaved) {
  LogInWith({"gone"});
  Refuse("user_not_found");
  EXPECT_THAT(Stored(), IsEmpty());
  EXPECT_FALSE(Restarts());
  // A failed save does not restart the game either. Dismissing its error starts another save,
  // number 1, and the restart follows when that one ends.
  settings_.saves.at(0).OnError(std::make_exception_ptr(std::runtime_error("The disc is full.")));
  EXPECT_FALSE(Restarts());
  Dismiss();
  settings_.saves.at(1).Yield({});
  EXPECT_TRUE(Restarts());
  EXPECT_FALSE(result_->HasEnded());
}

TEST_F(PlayerLoginTest, AnAnswerThatCannotBeReadIsTheCallersToReport) {
  LogInWith({"a"});
  state_->Last().Answer("{}");
  EXPECT_TRUE(result_->error);
  EXPECT_THAT(Stored(), ElementsAre("a"));
}

TEST_F(PlayerLoginTest, EitherTheConfigurationOrTheBackendTurnsDebuggingOn) {
  // The settings are shared by the three rounds. The round with both off comes last, so it also
  // shows that the flag is cleared after having been on.
  for (const auto& [by_config, by_backend] : {std::pair(true, false), {false, true}, {false, false}}) {
    state_->layers.SetOverrides({ToText(Json(Json::Object{{"debug", by_config}}))});
    LogInWith({});
    Admit("a", by_backend ? R"(,"debugEnabled":true)" : "");
    EXPECT_EQ(settings_.current.debug_enabled, by_config || by_backend);
  }
}

TEST_F(PlayerLoginTest, TheRestorationTokenIsMadeOnceAndNeverLogged) {
  const Recording first(login_.EnsureRestorationToken());
  state_->Last().Answer(R"("secret")");
  EXPECT_EQ(settings_.current.restoration_token, "secret");
  // Completes without another answer from the backend, because the stored token is enough.
  EXPECT_TRUE(Recording(login_.EnsureRestorationToken()).is_completed);
  EXPECT_THAT(state_->client.log.Take(LogLevel::Info), Each(Not(testing::HasSubstr("secret"))));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
