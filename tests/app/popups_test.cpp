/*
 * Drives the shared dialogs through the real menu and checks what they show, return and send to
 * the server. Open() puts a dialog on the stack and Press() clicks a button, and both let time
 * pass before the test goes on. The tests then read the top of the stack with OpenDialog(), or
 * record the dialog's result. Failures and delays of the network come from faults that last as
 * long as their Subscription or their number of times. Several tests launch the game more than
 * once, and rely on settings outliving a launch.
 */
#include "api/records/player_profile.h"
#include "engine/device/lifecycle.h"
#include "engine/reactive/reactive.h"
#include "engine/storage/folders.h"
#include "engine/ui/canvases.h"
#include "engine/ui/text.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "platform/i_zentar_sdk_service.h"
#include "platform/publisher/install.h"
#include "support/zentar_mocks.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/popups/confirmation_models.h"
#include "ui/popups/informational_popup_view_model.h"
#include "ui/popups/message_popup_view_model.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The dialogs that many features share, over the real menu.
class PopupsTest : public GameTest {
 protected:
  // The returned handle lets a test record the result or close the dialog itself. Ten steps of
  // 100ms give the dialog one second to come up before the caller touches it. An empty focus is
  // for content that needs no model.
  Shared<IDialog> Open(const char* content, ShowDialogParameters::Callback focus = {}) {
    const Shared<IDialog> dialog = client_->Get<IDialogService>().ShowDialog({.content_scene_name = content,
                                                                              .focus = std::move(focus),
                                                                              .blur_background = true,
                                                                              .fade_background = true,
                                                                              .allow_duplicates_in_stack = true});
    client_->Step(10, 100ms);
    return dialog;
  }

  // The last name on the stack is taken as the dialog on top. An empty string stands for no dialog
  // at all, which the tests use to check that everything has closed.
  std::string OpenDialog() const {
    const std::vector<std::string> names = client_->Get<IDialogService>().GetDialogStackSceneNames();
    return names.empty() ? "" : names.back();
  }

  void Press(std::string_view button) {
    client_->Click(button);
    client_->Step(10, 100ms);
  }

  // The error, once it is there and its window has come up.
  void Dismiss(const std::string& title) {
    Reach(title);
    client_->Step(10, 100ms);
    Press("Continue");
  }

  // Waits for the reward to appear, then goes back once a second until it has left the top of the
  // stack. The limit of ten presses keeps a reward that never closes from hanging the test, so
  // callers check afterwards what is open.
  void SeeAward() {
    client_->StepUntil([&] { return OpenDialog() == ContentSceneNames::gacha_content; });
    client_->StepFor(1s);
    for (int presses = 0; presses < 10 && OpenDialog() == ContentSceneNames::gacha_content; ++presses) {
      client_->Back();
      client_->StepFor(1s);
    }
  }

  // None has shrunk to its least size, where it may end in "…".
  void ExpectWholeTexts(const char* content) const {
    for (const Text* const text : client_->Find(content).FindAllBelow<Text>()) {
      // An empty text has nothing that could be cut off, so its size does not matter.
      if (text->GetText().empty()) continue;
      EXPECT_GT(text->Block().type_size, text->LeastSize()) << text->GetText();
    }
  }

  int Coins() const { return Profile()->GetCurrency(CurrencyIds::coins); }
};

// Builds a new model for each call, so that a test may change its texts and buttons without
// touching another's. The first text is the one that the test of long texts replaces.
Shared<ConfirmCancelModel> Question(ConfirmClicked confirm = {}) {
  return std::make_shared<ConfirmCancelModel>(ConfirmCancelModel{
      .localised_texts = {{.string_id = "MENU_CLAN_NOTE"}, {"BATTLE_LEAVE"}, {"QUIT_CANCEL"}, {"TAB_CLAN"}},
      .show_confirm_button = true,
      .show_cancel_button = true,
      .on_confirm_clicked = std::move(confirm)});
}

// Pictures of all of them are left in popups/ beside the test's program.
TEST_F(PopupsTest, TheLongestTextsHaveRoomInEveryLanguageAndWindow) {
  LaunchIntoMenu();
  std::string story;
  // Twelve numbered sentences make the text long, and the numbers show in a picture where it stops
  // if any is lost. The message popup gets the story twice, thus 24 sentences.
  for (int i = 1; i <= 12; ++i) story += Format("{0}. The banner of the Vigilar returns to the market square. ", i);
  const auto delete_message = std::make_shared<ConfirmationScreenModel>(
      ConfirmationScreenModel{"ERROR_ACCOUNT_VERSION_TITLE", story, "ALLOW_NOTIFICATIONS_YES", {}});
  const auto leave = Question();
  leave->localised_texts[0].string_id = "ERROR_ACCOUNT_VERSION";
  leave->show_confirm_button_as_red = true;
  const auto only_confirm = Question();
  only_confirm->show_cancel_button = false;
  const auto tell = [&](SceneObject& content) {
    content.FindBelow<MessagePopupViewModel>(Hidden::Include)->SetMessage("A weekend of the Vigilar", story + story);
  };
  // Each entry holds the name for the picture, the content to open and the callback that fills it.
  // Two entries share AreYouSureScreen, so the content's name alone would not keep their pictures
  // apart.
  const std::tuple<const char*, const char*, ShowDialogParameters::Callback> dialogs[] = {
      {"Question", "AreYouSureScreen", ShowsModel(leave)},
      {"Notice", "AreYouSureScreen", ShowsModel(only_confirm)},
      {"Confirmation", "ConfirmationScreen", ShowsModel(delete_message)},
      {"Message", "MessagePopup", tell},
      {"CodeEntry", "CodeEntry", {}},
      {"Notifications", "AllowNotificationsIos", {}},
      {"RateApp", "RateApp", {}},
      {"Quit", "QuitConfirmation", {}},
      {"Surrender", "SurrenderConfirmation", {}}};
  for (const auto& [name, content, focus] : dialogs) {
    const Shared<IDialog> dialog = Open(content, focus);
    for (const char* language : {"English", "German"}) {
      // Language and window change while the dialog stays open, so the layout must adapt in place
      // and not only when it is built. Nine dialogs in two languages and two windows leave 36
      // pictures, told apart by name, language and width.
      client_->SetLanguage(language);
      for (const Vec2 size : {Vec2{540, 960}, Vec2{960, 540}}) {
        client_->SetWindowSize(size);
        client_->Step(5);
        client_->Screenshot(Format("popups/{0}-{1}-{2}.png", name, language, size.x));
        ExpectWholeTexts(content);
      }
    }
    // The dialogs have different buttons, so each is closed through its handle. Otherwise it would
    // still lie beneath the next one.
    dialog->Close(DialogResult::Abort);
    client_->Step(10, 100ms);
  }
}

TEST_F(PopupsTest, AConfirmedRequestIsSentOnceAndClosesOnlyItsOwnDialog) {
  LaunchIntoMenu();
  int sent = 0;
  Subject<Unit> answers[3];
  // The request with index n gets answers[n], so the test can answer each one separately and in
  // any order. The array has room for the three requests that are expected.
  const auto model = Question([&]() -> Observable<Unit> { return answers[sent++]; });
  const Recording first(Open("AreYouSureScreen", ShowsModel(model))->Result());
  // The first request stays unanswered here. Its button is blocked meanwhile, but the player can
  // still cancel, which ends the dialog with Abort.
  Press("confirmButton");
  EXPECT_FALSE(client_->IsUsable("confirmButton"));
  Press("cancelButton");
  EXPECT_EQ(first.values, std::vector{DialogResult::Abort});

  const Recording second(Open("AreYouSureScreen", ShowsModel(model))->Result());
  Press("confirmButton");
  // This answers the request of the dialog that was cancelled. The second dialog must ignore it:
  // it stays open, and its button stays blocked because its own request, answers[1], is still
  // pending.
  answers[0].OnNext({});
  answers[0].OnCompleted();
  EXPECT_FALSE(client_->IsUsable("confirmButton"));
  // Completing without a value means that nothing was confirmed, so the dialog stays and the
  // button works again. The next press sends answers[2].
  answers[1].OnCompleted();  // as after an error that the player has seen
  Press("confirmButton");
  // A value is enough to close the dialog with Ok; the request need not complete first.
  answers[2].OnNext({});
  client_->Step(10, 100ms);
  EXPECT_EQ(sent, 3);
  EXPECT_EQ(second.values, std::vector{DialogResult::Ok});
}

TEST_F(PopupsTest, ACodeCanBeTypedAsSoonAsItIsAskedFor) {
  LaunchIntoMenu();
  // The second round shows that a dialog opened again takes the typing too, and without a click on
  // the field in either round.
  for (const char* const code : {"first", "second"}) {
    Open("CodeEntry");
    client_->Type(code);
    EXPECT_EQ(client_->TextOf("codeInputField/label"), code);
    Press("Cancel");
  }
}

TEST_F(PopupsTest, ACodePaysOutOnceAndThePlayerAlwaysHasAWayOn) {
  LaunchIntoMenu();
  const int before = Coins();
  Open("CodeEntry");
  // With nothing typed, the button must not send a request.
  Press("onwardsButton");
  EXPECT_EQ(Called("/redeem"), 0);

  // It takes effect, but the answer is lost.
  const Subscription lost = SwitchOn({.kind = Fault::CutOff, .path = "/redeem", .times = 1});
  // The blank at the end must not spoil the code, as the coins below are paid all the same. Enter
  // sends it just as the button does.
  client_->Type("welcome ");
  client_->PressKey({Key::Enter});
  Dismiss("No connection");
  SeeAward();
  // The player sees an error, yet the 1000 coins arrive, because only the answer was cut off and
  // the server had already acted.
  EXPECT_EQ(Coins(), before + 1000);

  // A second try is refused, late, when another dialog is open.
  Subscription late = SwitchOn({.kind = Fault::Slow, .path = "/redeem", .delay = 1h});
  client_->TypeInto("codeInputField", "welcome");
  Press("onwardsButton");
  EXPECT_FALSE(client_->IsUsable("onwardsButton"));
  Press("Cancel");
  Open("CodeEntry");
  // Dropping the fault releases the answer that was held back for an hour. By now its own dialog
  // is cancelled and a new one is open, so the error must appear above the new one and leave it
  // standing.
  late = {};
  Dismiss("Code not accepted");
  EXPECT_EQ(OpenDialog(), "CodeEntry");

  client_->Click("codeInputField");
  client_->Type("Joker");
  Press("Redeem");
  SeeAward();
  EXPECT_EQ(OpenDialog(), "");
  // The sum is unchanged since the first code: the refused try paid nothing, and this code's
  // reward brings no coins.
  EXPECT_EQ(Coins(), before + 1000);
  // The three calls are the lost one, the refused one and this last one. The press on the empty
  // field is not among them.
  EXPECT_EQ(Called("/redeem"), 3);
  client_->TakeErrors();
}

TEST_F(PopupsTest, ThePlayerIsAskedToRateTheGameUntilHeSaysYesOrNo) {
  // Publishes a changed copy of the profile, as a real update would replace it, and tells whether
  // the rating dialog is now on top. The shared profile itself is left as it was.
  const auto reach_rank = [this](int rank) {
    const auto profile = std::make_shared<PlayerProfile>(*Profile());
    profile->rank = rank;
    client_->Get<GameStateRepository>().SetPlayerProfile(profile);
    client_->Step(10, 100ms);
    return OpenDialog() == ContentSceneNames::rate_app;
  };
  const auto settings = [this]() -> const PersistentGameConfig& { return client_->Get<IGameConfig>().Current(); };
  LaunchIntoMenu();
  // Rank 14 is too early and 16 is enough. The rank of the last question is stored, and the next
  // one is due 15 ranks later: after 16, rank 30 is only 14 on and brings nothing, while 31 brings
  // the dialog. Rank 40 is far enough but comes in the same visit, so a new launch is needed
  // first.
  EXPECT_FALSE(reach_rank(14));
  EXPECT_TRUE(reach_rank(16));
  client_->Back();
  client_->Step(10, 100ms);
  EXPECT_EQ(OpenDialog(), "");
  EXPECT_EQ(settings().rate_game_asked_at_rank, 16);
  EXPECT_FALSE(reach_rank(40));  // in this visit

  LaunchIntoMenu();
  EXPECT_FALSE(reach_rank(30));
  EXPECT_TRUE(reach_rank(31));
  Press("No, thanks");
  EXPECT_EQ(OpenDialog(), "");
  EXPECT_EQ(settings().rate_game_answered, RateGameAnswer::No);

  // Replaces the refusal with Later so that the question can come up once more. Rank 50 is 19 past
  // the last question at 31, which is more than enough.
  client_->Get<IGameConfig>().Change().rate_game_answered = RateGameAnswer::Later;
  LaunchIntoMenu();
  EXPECT_TRUE(reach_rank(50));
  Press("Rate the game");
  EXPECT_GT(Logged("Would open"), 0);
  EXPECT_EQ(settings().rate_game_answered, RateGameAnswer::Yes);
  // The dialog was shown at ranks 16, 31 and 50.
  EXPECT_EQ(settings().rate_game_shown_count, 3);

  LaunchIntoMenu();
  // Rank 90 is 40 past the last question, so only the Yes can be what holds the dialog back.
  EXPECT_FALSE(reach_rank(90));
}

TEST_F(PopupsTest, WhoIsDueToBeAskedAlreadyIsAskedWhenTheMenuStands) {
  LaunchIntoMenu();
  // Counted from -20, even rank 1 is 21 ranks on, beyond the 15 that make the question due. The
  // second launch must therefore show it with no change of rank.
  client_->Get<IGameConfig>().Change().rate_game_asked_at_rank = -20;
  LaunchIntoMenu();
  client_->StepFor(1s);
  client_->Screenshot("popups/RateApp-launch.png");
  EXPECT_EQ(OpenDialog(), ContentSceneNames::rate_app);
}

TEST_F(PopupsTest, TheBackKeyAsksBeforeTheGameGoesToTheBackground) {
  LaunchIntoMenu();
  // The order matters: the check at the head of the second round proves that "Stay" did not pause
  // the game. "Leave the game" comes last because it does.
  for (const char* button : {"Stay", "Leave the game"}) {
    EXPECT_FALSE(client_->Get<Lifecycle>().IsPaused());
    client_->Back();
    client_->Step(10, 100ms);
    Press(button);
    EXPECT_EQ(OpenDialog(), "");
  }
  EXPECT_TRUE(client_->Get<Lifecycle>().IsPaused());
}

TEST_F(PopupsTest, TheDeviceIsAskedForNotificationsOnlyIfThePlayerWantsThem) {
  LaunchIntoMenu();
  const Recording later(Open("AllowNotificationsIos")->Result());
  Press("Ask me later");
  EXPECT_EQ(later.values, std::vector{DialogResult::Abort});
  // No such line in the log means that putting the question off never reached the device's own
  // request.
  EXPECT_EQ(Logged("Notifications Perm"), 0);
  const Recording yes(Open("AllowNotificationsIos")->Result());
  Press("Yes, tell me");
  EXPECT_EQ(yes.values, std::vector{DialogResult::Ok});
  EXPECT_EQ(Logged("Notifications Permsission: False"), 1) << "A desktop shows none.";
}

TEST_F(PopupsTest, ThePhoneAsksWhetherThePlayerMayBeTrackedAfterAWordOfExplanation) {
  // Keeps the listener instead of answering, so that the test decides when the phone's own
  // question is answered.
  struct Phone final : ZentarAttManagerMock {
    void RequestTrackingAuthorization(Listener listener) override { answer = std::move(listener); }
    Listener answer;
  } phone;
  ZentarSdkMock sdk;
  ComponentTypes types;
  // The mocks are bound by address and stay owned by this test. They are declared before the
  // installation and the container, so they are destroyed after them.
  Installation game(types);
  InstallPublisherOnPhone(game);
  game.Instance(&phone).As<IZentarAttManager>();
  game.Instance(&sdk).As<IZentarSdk>();

  LaunchIntoMenu();
  // The new container has the running game's container as its parent, so the phone's services work
  // with the dialogs and settings of the game on screen.
  Container services(client_->Get<Scenes>().Find("Entry")->GetContainer(), std::move(game));
  services.Resolve<IZentarSdkService>()->ShowAdTrackingPermission(true);
  client_->StepFor(1s);
  // The listener is still empty, so the phone has not been asked while the explanation is up.
  // After the button, the dialog stays until the phone's answer arrives.
  EXPECT_FALSE(phone.answer);
  Press("proceedButton");
  EXPECT_EQ(OpenDialog(), "AdTrackingPermissionScreen");
  phone.answer(ZentarAttAuthorizationStatus::Authorized);
  client_->StepFor(1s);
  EXPECT_EQ(OpenDialog(), "");
  EXPECT_TRUE(client_->Get<IGameConfig>().Current().att_flow_done);
  // Before that, the launch has told what he plays on.
  const auto told = [this] {
    std::string all;
    for (const auto& report : Server().ReportsTo("/players/v4/me/update-attributes")) all += ToText(report.contents);
    return all;
  };
  client_->StepUntil([&] { return told().ends_with(R"([{"attribute":"tracking_consent_response","value":"Yes"}]})"); });
  EXPECT_THAT(told(), testing::HasSubstr(R"({"attribute":"device_platform","value":"Linux"})"));
}

TEST_F(PopupsTest, WhatIsToBeReadCannotBeTappedAwayAtOnce) {
  const TemporaryFolder content;
  // The packaged content is copied to a temporary folder, so that the extra dialog can be added
  // without changing the files that other tests read.
  copy(Folders::Find().packaged, content.Path(), std::filesystem::copy_options::recursive);
  WriteFile(content.Path() / "dialogs/News.xml", R"(<dialog><InformationalPopupViewModel/>
      <dialogFrame text="News"><button name="onwardsButton" text="On"><CanvasGroup/></button></dialogFrame></dialog>)");
  Launch({}, content.Path());
  Reach("To war");
  // Open() lets one second pass, which is still too soon for the first press. Press() adds another
  // second, and then the same button closes the dialog. The second round shows that the wait
  // starts afresh with each opening.
  for (int i = 0; i < 2; ++i) {
    Open("News");
    Press("On");
    EXPECT_EQ(OpenDialog(), "News");
    Press("On");
    EXPECT_EQ(OpenDialog(), "");
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
