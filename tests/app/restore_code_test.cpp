/*
 * Moves an account between devices by a restore code, with one temporary folder playing both
 * devices. TakeAnotherDevice() wipes what the client stored but keeps the server's file, so the
 * next launch meets the same accounts with no memory of the player. OpenCodes(), MakeCode() and
 * Enter() then work the screen, and need to be called in that order of screens. StartFarAway()
 * covers the start where signing in is not offered and a code is the way in.
 */
#include "engine/device/clipboard.h"

#include "settings_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class RestoreCodeTest : public SettingsWalkTest {
 protected:
  void StartAs(std::string_view player) { LaunchIntoMenu({.player = std::string(player)}); }
  // One that knows nothing but the server.
  void TakeAnotherDevice() {
    // The client goes first, so that it no longer uses the files that are moved. The server's file
    // waits outside the folder while that is deleted, and is then put back.
    client_.reset();
    const std::filesystem::path server = home_.Path() / "private/localServer.json", kept = home_.Path() / "server";
    std::filesystem::rename(server, kept);
    std::filesystem::remove_all(home_.Path() / "private");
    std::filesystem::create_directory(home_.Path() / "private");
    std::filesystem::rename(kept, server);
  }

  // The backend is not on this device, so that nobody can sign in.
  void StartFarAway(const std::string& more) {
    is_attended_ = true;
    const std::string cluster =
        R"({"defaultCluster":"far","clusters":{"far":{"api":"http://far.example","updatesUrl":"http://far.example"}}})";
    LaunchAndHold({.config_overrides = {{cluster, more}}});
    // Requests to the far address are led to the local server. The client thus believes in a
    // remote backend, yet finds the accounts made earlier. The redirect is set while the launch is
    // held, before the test steps on.
    client_->Get<WatchedHttp>().Redirect("http://far.example", client_->Get<LocalCluster>().GetServer().Address());
    client_->StepUntil([&] { return client_->IsShown("newPlayerButton"); });
  }

  void OpenCodes() {
    OpenAccount();
    client_->Click("accountRestorationButton");
    AwaitDialog(ContentSceneNames::user_account_restoration_screen);
  }
  std::string MakeCode() {
    client_->Click("createLinkButton");
    AwaitDialog(ContentSceneNames::restore_token_screen);
    return client_->TextOf("tokenText");
  }
  void Enter(const std::string& code) {
    client_->Click("tokenInputField");
    // Selects what is in the field, so that the new code replaces an earlier one instead of being
    // added to it.
    client_->PressKey({.key = Key{'a'}, .with_control = true});
    client_->Type(code);
    client_->Click("restoreButton");
  }
};

TEST_F(RestoreCodeTest, ACodeFromOneDeviceLeadsToTheAccountOnAnother) {
  StartAs(LocalPlayers::past_tutorial);
  const std::string account = Profile()->id;
  OpenCodes();
  const std::string code = MakeCode();
  client_->Click("copyButton");
  AwaitDialog(ContentSceneNames::copied_to_clipboard_confirmation);
  EXPECT_EQ(client_->Get<IClipboard>().Text(), code);

  TakeAnotherDevice();
  StartAs(LocalPlayers::clanless);
  // The test stops here if both players share an account, as the comparisons after the restore
  // would then prove nothing.
  ASSERT_NE(Profile()->id, account);
  OpenCodes();
  EXPECT_FALSE(client_->IsUsable("restoreButton"));
  // Blanks around a pasted code must not keep it from being accepted.
  Enter("  " + code + " ");
  AwaitDialog(ContentSceneNames::account_choice_screen);
  client_->Click("Choose");
  AwaitDialog(ContentSceneNames::are_you_sure_screen);
  client_->Click("confirmButton");
  client_->StepUntil([&] { return !client_->IsShown(ContentSceneNames::are_you_sure_screen); });
  Reach("To war");
  EXPECT_EQ(Profile()->id, account);

  // The launch asks for the other player again, but the device must keep to the restored account.
  // A code made afterwards differs from the one that was used.
  StartAs(LocalPlayers::clanless);
  EXPECT_EQ(Profile()->id, account);
  OpenCodes();
  EXPECT_NE(MakeCode(), code);
}

TEST_F(RestoreCodeTest, WhereNobodyCanSignInCodesTakeThePlaceOfThat) {
  StartAs(LocalPlayers::past_tutorial);
  OpenCodes();
  const std::string code = MakeCode();

  TakeAnotherDevice();
  StartFarAway(R"({"accountLinking":{"isEnabled":true,"userRequestedEnabled":false},
                   "frontend":{"accountLoginPrompt":true,"autoAccountLogin":true}})");
  // No login is offered although the settings ask for a login prompt and automatic login. An
  // unknown code gives an error, after which the right one can still be entered.
  EXPECT_FALSE(client_->IsShown("loginButton"));
  Enter("unknown");
  DismissError("No account found");
  Enter(code);
  client_->StepUntil([&] { return client_->IsShown(ContentSceneNames::account_login_screen); });
  EXPECT_EQ(Profile()->id, LocalPlayers::past_tutorial);

  client_->StepFor(1s);
  EXPECT_FALSE(client_->IsShown("loginButton"));
  EXPECT_NE(MakeCode(), code);
  client_->Back();
  AwaitDialog("");
  OpenAccount();
  // Once inside, the account screen also leaves out the parts for signing in and keeps the way to
  // the codes.
  EXPECT_FALSE(client_->IsShown("serviceText"));
  EXPECT_FALSE(client_->IsShown("platformDeleteAccountButton"));
  EXPECT_TRUE(client_->IsShown("accountRestorationButton"));
}

TEST_F(RestoreCodeTest, WhatLeadsToNoOtherAccountCanBeCorrected) {
  StartAs(LocalPlayers::past_tutorial);
  OpenCodes();
  // The account has it all the same; the next one takes its place.
  const Subscription fault = SwitchOn({.kind = Fault::CutOff, .path = "/restoration-tokens/token", .times = 1});
  client_->Click("createLinkButton");
  DismissError("No connection");
  const std::string own = MakeCode();
  client_->Back();
  AwaitDialog(ContentSceneNames::user_account_restoration_screen);
  // The player's own code leads to no other account, so it is refused just like an unknown one.
  // The text stays in the field, where it can be corrected.
  for (const std::string& code : {own, std::string("unknown")}) {
    Enter(code);
    DismissError("No account found");
    EXPECT_EQ(client_->TextOf("tokenInputField/label"), code);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
