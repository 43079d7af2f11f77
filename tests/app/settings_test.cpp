/*
 * Uses the settings, the account page and the name entry as a player would, and checks the result
 * in the stored configuration, the profile, the log and the server's calls. Launching a second
 * time within a test stands for a restart and shows what has been kept. Faults are switched on for
 * single requests; they last as long as their subscription or until their number of times is used
 * up. After opening or closing a dialog the tests wait for the dialog stack, since a press too
 * early would miss.
 */
#include "engine/device/clipboard.h"
#include "game/settings/i_game_config.h"

#include "settings_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class SettingsTest : public SettingsWalkTest {
 protected:
  // Writes a name over the one that is there, and confirms it.
  void EnterName(const std::string& name) {
    client_->Click("playerNameInputField");
    // Selecting everything first makes the typed text replace the old name; without it the new
    // letters would be added to it.
    client_->PressKey({.key = Key{'a'}, .with_control = true});
    client_->Type(name);
    client_->PressKey({Key::Enter});
  }

  std::string NameInField() const { return client_->TextOf("playerNameInputField/label"); }
  const PersistentGameConfig& Stored() const { return client_->Get<IGameConfig>().Current(); }
};

TEST_F(SettingsTest, SwitchesTakeEffectAtOnceAndForGood) {
  LaunchIntoMenu();
  OpenSettings();
  const std::string dialog = std::string(ContentSceneNames::settings) + "/";
  // One press turns each switch over: music and sounds go off, the network status goes on.
  for (const char* const toggle : {"musicToggle", "sfxToggle", "networkStatusToggle"}) client_->Click(dialog + toggle);
  EXPECT_FALSE(Stored().music_enabled);
  EXPECT_FALSE(Stored().sfx_enabled);
  EXPECT_TRUE(Stored().network_status_enabled);

  // The new launch reads the configuration again, so a switch that had changed only the running
  // game would be found out here.
  LaunchIntoMenu();
  EXPECT_FALSE(Stored().music_enabled);
  OpenSettings();
  EXPECT_EQ(client_->TextOf(dialog + "musicToggle"), "Music off");
  EXPECT_EQ(client_->TextOf(dialog + "sfxToggle"), "Sounds off");
  EXPECT_EQ(client_->TextOf(dialog + "networkStatusToggle"), "On");
}

TEST_F(SettingsTest, ANameThatIsRefusedCanBeCorrectedOnTheSpot) {
  LaunchIntoMenu();
  OpenSettings();
  const std::string before = NameInField();
  EXPECT_EQ(before, *Profile()->display_name);

  // Without a number of times the refusal holds until the subscription is cleared below, so a
  // repeated attempt could not slip through.
  Subscription refusal = SwitchOn({.kind = Fault::Error, .path = "/change-name", .code = "invalid_display_name"});
  EnterName("Scoundrel");
  DismissError("Another name, please");
  // The field keeps the refused text for correction while the profile keeps the old name.
  EXPECT_EQ(NameInField(), "Scoundrel");
  EXPECT_EQ(Profile()->display_name, before);

  refusal = {};
  client_->Type("s");  // The field has the keyboard again.
  client_->PressKey({Key::Enter});
  client_->StepUntil([&] { return Profile()->display_name == "Scoundrels"; });

  // Sixteen characters of this would end in a space, and the fifteen before it are what is kept.
  // That leaves room for the question mark added below.
  EnterName("A name with far too many letters");
  client_->StepUntil([&] { return Profile()->display_name == "A name with far"; });
  EXPECT_EQ(NameInField(), "A name with far");

  client_->Click("playerNameInputField");
  client_->Type("?");
  // No Enter this time: closing the dialog has to confirm what stands in the field, and the plate
  // in the menu has to follow.
  client_->Click("Close");
  client_->StepUntil([&] { return Profile()->display_name == "A name with far?"; });
  client_->StepUntil([&] { return client_->TextOf("ownNamePlate/nameText") == "A name with far?"; });
}

TEST_F(SettingsTest, WhoeverWritesNoNameKeepsHis) {
  LaunchIntoMenu();
  OpenSettings();
  const std::string before = NameInField();
  // Counted before and after, since the point is that no request is sent at all, not merely that
  // the name stays.
  const std::ptrdiff_t sent = Logged("/change-name");
  // One round leaves the field empty, the other holds only spaces. In both the old name must come
  // back.
  for (const char* const nothing : {"", "   "}) {
    client_->Click("playerNameInputField");
    client_->PressKey({.key = Key{'a'}, .with_control = true});
    client_->PressKey({Key::Backspace});
    client_->Type(nothing);
    client_->PressKey({Key::Enter});
    EXPECT_EQ(NameInField(), before);
  }
  client_->Click("Close");
  AwaitDialog("");
  EXPECT_EQ(Logged("/change-name"), sent);
}

TEST_F(SettingsTest, TheIdIsCopiedOnceHoweverOftenThePageWasOpen) {
  LaunchIntoMenu();
  // Opening and closing the page beforehand would pile up handlers if they were left behind. One
  // press would then open several confirmations, and a single step back would not reach the
  // settings.
  for (int i = 0; i < 2; ++i) {
    OpenSettings();
    client_->Click("Close");
    AwaitDialog("");
  }
  OpenSettings();
  client_->Click("copyPlayerIdButton");
  AwaitDialog(ContentSceneNames::copied_to_clipboard_confirmation);
  EXPECT_EQ(client_->Get<IClipboard>().Text(), Profile()->id);
  client_->Back();
  AwaitDialog(ContentSceneNames::settings);
  EXPECT_EQ(client_->TextOf("gameVersionText"), "0.1.0");
  EXPECT_NE(client_->TextOf("serverVersionText"), "");
}

TEST_F(SettingsTest, TheConfigurationSaysWhatElseThereIs) {
  // Launches anew with the given configuration and lists which of the two buttons are shown, in
  // the fixed order of the loop.
  const auto offers = [this](const std::string& config) {
    LaunchIntoMenu({.config_overrides = {{config}}});
    OpenSettings();
    std::vector<std::string> shown;
    for (const char* const button : {"redeemButton", "helpButton"}) {
      if (client_->IsShown(button)) shown.emplace_back(button);
    }
    return shown;
  };
  LaunchIntoMenu();
  // The rank is known only after a launch, and the configurations below are built around it.
  const int rank = Profile()->rank;
  const auto codes_from = [](int unlock_rank) {
    return R"({"frontend":{"helpButtonEnabled":false},"codeEntry":{"isEnabled":true,"unlockRank":)" +
           ToText(unlock_rank) + "}}";
  };
  // The unlock rank itself is enough: a player of rank 7 sees the button at 7 but not at 8.
  EXPECT_THAT(offers(codes_from(rank)), ElementsAre("redeemButton"));
  EXPECT_THAT(offers(codes_from(rank + 1)), IsEmpty());
  EXPECT_THAT(offers(R"({"codeEntry":{"isEnabled":false},"frontend":{"helpButtonEnabled":true}})"),
              ElementsAre("helpButton"));
}

TEST_F(SettingsTest, TheLegalTextsOpenInTheBrowser) {
  LaunchIntoMenu();
  OpenSettings();
  client_->Click("legalButton");
  AwaitDialog(ContentSceneNames::legal_settings);
  EXPECT_FALSE(client_->IsShown("consentButton"));
  client_->Click("termsButton");
  client_->Click("privacyButton");
  // The client writes the address to the log instead of opening a browser, so the log tells that
  // each press opened its page once.
  EXPECT_EQ(Logged("Would open https://tamsic.example/terms"), 1);
  EXPECT_EQ(Logged("Would open https://tamsic.example/privacy"), 1);
}

TEST_F(SettingsTest, AnAccountIsDeletedAfterAWarningAndCanBeKept) {
  LaunchIntoMenu();
  OpenAccount();
  client_->Click("deleteAccountButton");
  AwaitDialog(ContentSceneNames::confirm_delete_account);
  client_->Back();
  AwaitDialog(ContentSceneNames::account_settings);
  EXPECT_EQ(Logged("/accounts/v2/delete"), 0);

  // Only the first deletion fails. The warning stays open behind the error, so the same button can
  // be pressed again.
  const Subscription refusal = SwitchOn({.kind = Fault::Error, .path = "/accounts/v2/delete", .times = 1});
  client_->Click("deleteAccountButton");
  AwaitDialog(ContentSceneNames::confirm_delete_account);
  client_->Click("confirmButton");
  DismissError("Back soon");
  client_->Click("confirmButton");
  // The warning offers to keep the account, too.
  client_->StepUntil([&] { return !client_->IsShown(ContentSceneNames::confirm_delete_account); });
  Reach("Keep my account");
  Launch();  // as if it had been killed meanwhile
  Reach("Keep my account");
  client_->Click("Keep my account");
  Reach("To war");
}

TEST_F(SettingsTest, TheSignInLeadsToTheAccountUntilThePlayerUnlinksIt) {
  const GameOptions options = {.config_overrides = {{R"({"frontend":{"autoAccountLogin":true}})"}}};
  LaunchIntoMenu(options);
  OpenAccount();
  client_->Click("loginButton");
  client_->StepUntil([&] { return Called("/accounts/v2/restoration-tokens/token") == 1; });
  // The first attempt to unlink fails and must leave the button in place for the second.
  const Subscription refusal = SwitchOn({.kind = Fault::Error, .path = "/token/delete", .times = 1});
  client_->Click("platformDeleteAccountButton");
  DismissError("Back soon");
  client_->Click("platformDeleteAccountButton");
  client_->StepUntil([&] { return client_->IsUsable("loginButton"); });

  // Launched with the same options, automatic sign-in included. The login button is usable only if
  // the unlinking has outlasted the restart.
  LaunchIntoMenu(options);
  OpenAccount();
  EXPECT_TRUE(client_->IsUsable("loginButton")) << "It has signed in by itself.";
}

TEST_F(SettingsTest, WhereThereIsNothingToSignInToTheAccountHasNoPlaceForIt) {
  LaunchIntoMenu({.config_overrides = {{R"({"accountLinking":{"isEnabled":false}})"}}});
  OpenAccount();
  EXPECT_FALSE(client_->IsShown("serviceText"));
  EXPECT_TRUE(client_->IsShown("accountRestorationButton"));
}

// The tutorial asks for a name before a battle.
TEST_F(SettingsTest, ANewPlayerGetsANameButIsNeverLockedIn) {
  LaunchIntoMenu();
  // The name is removed from a copy, and the copy is queued as the player's profile. That makes an
  // existing player look new to the dialog.
  const auto nameless = std::make_shared<PlayerProfile>(*Profile());
  nameless->display_name.reset();
  const auto ask = [&] {
    client_->Get<GameStateRepository>().QueuePlayerProfile(nameless);
    client_->Get<IDialogService>().ShowDialog({.content_scene_name = ContentSceneNames::ftue_name_entry});
    AwaitDialog(ContentSceneNames::ftue_name_entry);
    EXPECT_FALSE(client_->IsUsable("onwardsButton"));
  };
  ask();
  // The connection is refused once. The typed name stays in the field, and the player can still
  // leave without having one.
  const Subscription offline = SwitchOn({.kind = Fault::Refused, .path = "/change-name", .times = 1});
  client_->Type("Ada");
  client_->PressKey({Key::Enter});
  DismissError("No connection");
  EXPECT_EQ(NameInField(), "Ada");
  client_->Click("Ask me later");
  AwaitDialog("");

  ask();
  // The second visit starts empty; the name from the failed attempt must not be left over.
  EXPECT_EQ(NameInField(), "");
  client_->Type("Ada");  // without a press on the field
  client_->PressKey({Key::Enter});
  AwaitDialog("");
  EXPECT_EQ(Profile()->display_name, "Ada");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
