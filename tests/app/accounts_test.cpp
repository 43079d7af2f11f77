/*
 * Drives the client through its screens to test how a player gets back the account that belongs to
 * his sign-in, starts anew instead, or changes to another account. Tests click buttons, step until
 * the next screen is there, and put faults on the restore request. What was kept is then read from
 * the saved profiles.
 */
#include "engine/scene/scenes.h"
#include "game/settings/i_game_config.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::IsEmpty;
using testing::SizeIs;

class AccountsTest : public GameTest {
 protected:
  AccountsTest() { is_attended_ = true; }

  void ReachQuestion() {
    client_->StepUntil([&] { return client_->IsShown("newPlayerButton"); });
  }

  const PersistentGameConfig& Settings() const { return client_->Get<IGameConfig>().Current(); }
};

TEST_F(AccountsTest, WhoSignsInAtTheFirstStartHasHisAccountBackAndIsNotAskedAgain) {
  Launch();
  ReachQuestion();
  EXPECT_EQ(Logged("Init::Creating restore token."), 0);
  {
    // Only one request is refused, and the fault ends with this block, so the next attempt meets
    // the next fault or the server itself.
    const Subscription refusal = SwitchOn({.kind = Fault::Refused, .path = "/restore", .times = 1});
    client_->Click("loginButton");
    DismissError("No connection");
  }
  {
    // An answer that arrives but names no account gets a message of its own, unlike a lost
    // connection. Neither failure may leave a profile behind.
    const Subscription nobody = SwitchOn({.kind = Fault::Nonsense, .path = "/restore", .times = 1, .body = "{}"});
    client_->Click("Find the account");
    DismissError("No account belongs to this sign-in yet. You can start a new game.");
  }
  EXPECT_THAT(Settings().profiles, IsEmpty());
  client_->Click("Find the account");
  Reach("Rowan");
  EXPECT_FALSE(client_->Get<Scenes>().Find("AccountRetrieval"));

  Launch();
  Reach("Rowan");
  EXPECT_EQ(Logged("Init::Already have an account"), 1);
}

TEST_F(AccountsTest, WhoBeginsAnewWhileHisAccountIsSoughtIsANewPlayer) {
  Launch();
  ReachQuestion();
  // The delay of an hour keeps the search open while the new game is begun. The login button is
  // locked meanwhile, but starting anew is not.
  const Subscription slow = SwitchOn({.kind = Fault::Slow, .path = "/restore", .delay = 1h});
  client_->Click("loginButton");
  client_->StepUntil([&] { return client_->IsShown("busy"); });
  EXPECT_FALSE(client_->IsUsable("loginButton"));
  client_->Click("Start a new game");
  ReachBattle();
  EXPECT_THAT(Settings().profiles, SizeIs(1));
  EXPECT_NE(Settings().profiles.at(0).profile_id, LocalPlayers::past_tutorial);
}

// The sign-in of this device stands for Rowan, but Marlow is played on it.
TEST_F(AccountsTest, ASignInThatLeadsToAnotherAccountLetsThePlayerChooseAndGoOnAsThatOne) {
  LaunchIntoMenu({.player = LocalPlayers::clanless});
  const std::string offer = R"({"accountLinking":{"isEnabled":false},"frontend":{"accountLoginPrompt":true}})";
  Launch({.config_overrides = {{offer}}});
  client_->StepUntil([&] { return client_->IsShown("AccountLoginScreen"); });
  client_->Click("Sign in");
  client_->StepUntil([&] { return Shows("Which account?"); });
  EXPECT_TRUE(Shows("You play as"));
  EXPECT_EQ(client_->Find("accounts").Children().size(), 2);
  client_->Click("Choose");
  client_->StepUntil([&] { return Shows("Account found"); });
  // Cancelling keeps the present profile and leaves the choice open, so the same button can be
  // pressed again.
  client_->Click("Cancel");
  EXPECT_EQ(Settings().profiles.at(0).profile_id, LocalPlayers::clanless);
  client_->Click("Choose");
  client_->StepUntil([&] { return Shows("Account found"); });
  client_->Click("OK");
  client_->StepUntil([&] { return !client_->IsShown("AccountChoice"); });
  Reach("Rowan");
  EXPECT_FALSE(Shows("Which account?"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
