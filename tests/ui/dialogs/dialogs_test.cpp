/*
 * Runs dialogs in a scene and checks the order in which they open, cover each other and go, and
 * who gets the back key. Requests made through Ask or Open write their callbacks and their result
 * into the diary, so a line of text tells the course of events. Begin loads the screen with its
 * host and hands the menu to the dialog service, so it comes before the first request; tests of
 * the handlers alone load a scene of their own. Opening and closing take several frames, hence the
 * waits between a deed and its check.
 */
#include <deque>

#include "engine/device/lifecycle.h"
#include "engine/random/random.h"
#include "engine/reactive/reactive.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "foundation/install.h"
#include "support/error_desk.h"
#include "support/recording.h"
#include "support/silence.h"
#include "support/stage_test.h"
#include "ui/controls/configurable_button.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/dialogs/i_back_button_service.h"
#include "ui/dialogs/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// A screen with a host, in which the dialogs A to D each have a button that closes them.
class DialogTest : public StageTest {
 protected:
  DialogTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallDialogs(game);
      // The controls are not installed as a whole here, so the one that the tests look up is
      // registered by itself.
      game.Components<ConfigurableButton>();
      game.Single([this]() -> IErrorService* { return &errors_; });
      game.Single<Silence>().As<IAudioService>();
    };
    for (const std::string name : {"A", "B", "C", "D", "QuitConfirmation"}) {
      // The text on the button is the dialog's own name, so Client().Texts() tells which dialogs
      // can be seen.
      Write(Format("dialogs/{0}.xml", name),
            Format(R"(<dialog><closeButton name="close{0}" text="{0}"/></dialog>)", name));
    }
    // Has no close button: it ends with Ok through Yes, or with Abort through a tap beside it.
    Write("dialogs/Choice.xml",
          R"(<dialog><tapBeside/><button text="Yes"><HideDialog result="Ok"/></button></dialog>)");
    // Can be found but not built, unlike Unknown, for which nothing is written.
    Write("dialogs/Broken.xml", "<dialog><nonsense/></dialog>");
  }

  void Begin() {
    Load(
        R"(<canvas name="menu"><button name="open" text="menu" y="600"><ShowDialog dialogContentSceneName="D"/></button>
              <BackButtonProvider/></canvas>
            <dialogHost/>)");
    Client().Step();
    // The menu is what a blurred dialog switches off, and what has to be back once the last dialog
    // has gone.
    Dialogs().Init({.background_objects = {Ref(Object("menu"))}});
  }
  IDialogService& Dialogs() { return Get<IDialogService>(); }

  // Notes what happens to it.
  Shared<IDialog> Ask(ShowDialogParameters parameters) {
    // Copied, because parameters is moved away below while the callbacks still need the name.
    const std::string name = parameters.content_scene_name;
    const auto note = [this, name](const char* event) {
      return [this, name, event](SceneObject&) { diary_.Note(event + (" " + name)); };
    };
    parameters.configure = note("configure");
    parameters.focus = note("focus");
    parameters.hidden = note("hidden");
    parameters.finished = note("finished");
    const Shared<IDialog> dialog = Dialogs().ShowDialog(std::move(parameters));
    // A refused request has no dialog, and so no result to listen to.
    if (!dialog) return nullptr;
    const auto tell = [this, name](DialogResult result) {
      diary_.Note(Format("{0} {1}", result == DialogResult::Ok ? "ok" : "abort", name));
    };
    // Held by the fixture, since the result comes after Ask has returned.
    dialog->Result().Subscribe(tell).AddTo(subscriptions_);
    return dialog;
  }
  void Open(ShowDialogParameters parameters) {
    Ask(std::move(parameters));
    Client().StepFor(1s);
  }

  ErrorDesk errors_;
  Subscriptions subscriptions_;
};

TEST_F(DialogTest, ADialogCoversTheOneBelowWhichComesBackWhenItIsClosed) {
  Begin();
  Open({.content_scene_name = "A", .blur_background = true});
  EXPECT_EQ(diary_.Take(), "configure A, focus A");
  EXPECT_FALSE(Object("menu").GetComponent<Canvas>()->IsEnabled()) << "nobody sees it";
  Open({.content_scene_name = "B"});
  // The one below is hidden before the new one is configured.
  EXPECT_EQ(diary_.Take(), "hidden A, configure B, focus B");
  EXPECT_THAT(Client().Texts(), ElementsAre("B"));
  EXPECT_THAT(Dialogs().GetDialogStackSceneNames(), ElementsAre("A", "B"));

  Client().Click("closeB");
  Client().StepFor(1s);
  // The result is told before the dialog is hidden, and the one below gets the focus last, when B
  // is finished.
  EXPECT_EQ(diary_.Take(), "abort B, hidden B, finished B, focus A");
  // The back key ends the top dialog just as its close button does, with an abort.
  Client().Back();
  Client().StepFor(1s);
  EXPECT_EQ(diary_.Take(), "abort A, hidden A, finished A");
  EXPECT_THAT(Client().Texts(), ElementsAre("menu"));
  EXPECT_FALSE(Client().IsShown("blurBackground"));
  Client().Click("open");
  Client().StepFor(1s);
  EXPECT_THAT(Client().Texts(), ElementsAre("D")) << "the menu can be used again";
}

TEST_F(DialogTest, WhatADialogHasBlurredLiesBehindItAgainWhenTheOneAboveCloses) {
  Begin();
  const auto blurred = [&] { return Object("blurImage").GetComponent<RawImage>()->GetTexture(); };
  Open({.content_scene_name = "A", .blur_background = true});
  // Kept for comparison: the very same texture has to come back, not one that is blurred anew.
  const Shared<const Texture> menu = blurred();
  // Done twice, so that a picture which survives only its first return is noticed.
  for (int i = 0; i < 2; ++i) {
    Open({.content_scene_name = "B", .blur_background = true});
    EXPECT_NE(blurred(), menu) << "B lies above A";
    Client().Click("closeB");
    Client().StepFor(1s);
    EXPECT_EQ(blurred(), menu);
  }
  Client().Click("closeA");
  Client().StepFor(1s);
  EXPECT_EQ(blurred(), nullptr);
}

TEST_F(DialogTest, TheScreenComesBackHoweverADialogGoes) {
  // Ends the dialog gently, at once, through the service, or by switching off its host. The last
  // way names no result, yet whoever waits still has to get one.
  const std::function<void(IDialog & dialog)> ways[] = {
      [](IDialog& dialog) { dialog.Close(DialogResult::Ok); },
      [](IDialog& dialog) { dialog.Close(DialogResult::Ok, true); },
      [this](IDialog&) { Dialogs().HideAllDialogs(DialogResult::Ok); },
      [this](IDialog&) { Object("dialogHost").SetActive(false); },
  };
  Begin();
  for (const auto& close : ways) {
    for (const int frames : {1, 2, 5, 50}) {  // also while it is still on its way
      // The last way leaves the host switched off, so a round begins by switching it on.
      Object("dialogHost").SetActive(true);
      // Ask and not Open, as the waiting second in Open would be over before the dialog could be
      // caught on its way.
      const auto dialog = Ask({.content_scene_name = "A", .show_background_image = true, .blur_background = true});
      Client().Step(frames);
      close(*dialog);
      Client().StepFor(1s);
      EXPECT_THAT(Client().Texts(), ElementsAre("menu")) << frames;
      EXPECT_TRUE(Client().IsUsable("open")) << frames;
      EXPECT_THAT(Dialogs().GetDialogStackSceneNames(), IsEmpty());
      EXPECT_THAT(diary_.Take(), testing::HasSubstr(" A")) << "whoever waits hears of it";
    }
  }
}

TEST_F(DialogTest, HoweverRequestsFollowEachOtherAllOfThemEndAndTheScreenIsFree) {
  Begin();
  Client().Tolerate("Failed to find a dialog processor");  // while the host is hidden
  // A fixed seed, so that a failing run can be repeated.
  Random random(11);
  // emplace_back on a deque leaves the earlier recordings where they are while they are still
  // being filled; a vector would move them when it grows.
  std::deque<Recording<DialogResult>> results;
  std::vector<Shared<IDialog>> dialogs;
  const char* const contents[] = {"A", "B", "C", "D", "Choice"};
  const auto chance = [&] { return random.Whole(0, 4) == 0; };
  const std::function<void()> deeds[] = {
      [&] {
        const auto dialog = Dialogs().ShowDialog({.content_scene_name = random.Pick(contents),
                                                  .show_background_image = chance(),
                                                  .blur_background = chance(),
                                                  .fade_background = chance(),
                                                  .allow_duplicates_in_queue = chance(),
                                                  .allow_duplicates_in_stack = chance(),
                                                  .requires_clear_stack = chance(),
                                                  .block_other_dialogs = chance(),
                                                  .floating_dialog = chance()});
        // A request may be refused as a duplicate, and then there is nothing to record.
        if (dialog) results.emplace_back(dialogs.emplace_back(dialog)->Result());
      },
      [&] {
        // Picks among the dialogs shown so far, also those already closed: closing one again must
        // not give a second result.
        if (!dialogs.empty()) random.Pick(dialogs)->Close(DialogResult::Ok, chance());
      },
      [&] { Client().Back(); }, [&] { Dialogs().HideAllFloatingDialogs(DialogResult::Abort, chance()); },
      [&] { Object("dialogHost").SetActive(!chance()); }};
  for (int i = 0; i < 400; ++i) {
    random.Pick(deeds)();
    Client().Step(random.Whole(0, 12));
  }
  // The last deed may have left the host switched off.
  Object("dialogHost").SetActive(true);
  for (const Shared<IDialog>& dialog : dialogs) dialog->Close(DialogResult::Abort);
  Dialogs().HideAllDialogs(DialogResult::Abort);  // also the question whether to quit
  Client().StepFor(10s);
  EXPECT_THAT(Client().Texts(), ElementsAre("menu"));
  // The menu has to take a click again, not just be drawn.
  Client().Click("open");
  // One value for each dialog: none would leave a caller waiting, two would answer it twice.
  EXPECT_THAT(results, testing::Each(testing::Field(&Recording<DialogResult>::values, testing::SizeIs(1))));
}

TEST_F(DialogTest, RequestsWaitTheirTurn) {
  Begin();
  // Listens from the start, so wait can give the newest name after the queue has had a second to
  // settle.
  const Recording top(Dialogs().VisibleDialog());
  const auto wait = [&] {
    Client().StepFor(1s);
    return top.values.back();
  };
  // A lets no other dialog above it. B is asked for before C, yet C comes first: the one that
  // needs a clear stack waits and lets the later one pass.
  EXPECT_TRUE(Ask({.content_scene_name = "A", .block_other_dialogs = true}));
  EXPECT_FALSE(Ask({.content_scene_name = "A"})) << "it waits already";
  Ask({.content_scene_name = "B", .requires_clear_stack = true});
  Ask({.content_scene_name = "C"});
  EXPECT_EQ(wait(), "A");
  EXPECT_FALSE(Ask({.content_scene_name = "A"})) << "it is open";
  Dialogs().HideAllDialogs(DialogResult::Ok);
  EXPECT_EQ(wait(), "C");
  Dialogs().HideAllDialogs(DialogResult::Ok);
  EXPECT_EQ(wait(), "B");
  Dialogs().HideAllDialogs(DialogResult::Ok);
  // Lets B finish closing, so that the second half starts with an empty stack.
  wait();

  // A screen does not count against a clear stack: B appears as soon as C has gone, with A still
  // below it.
  Ask({.content_scene_name = "A", .is_screen = true});
  const auto covering = Ask({.content_scene_name = "C"});
  Ask({.content_scene_name = "B", .requires_clear_stack = true});
  EXPECT_EQ(wait(), "C");
  covering->Close(DialogResult::Ok);
  EXPECT_EQ(wait(), "B");
  EXPECT_THAT(Dialogs().GetDialogStackSceneNames(), ElementsAre("A", "B"));
}

TEST_F(DialogTest, TheFloatingOnesOnTopGoTogether) {
  Begin();
  Open({.content_scene_name = "A", .floating_dialog = true});
  Open({.content_scene_name = "B"});
  Open({.content_scene_name = "C", .floating_dialog = true});
  Open({.content_scene_name = "D", .floating_dialog = true});
  diary_.Take();
  // Works from the top down to the first that does not float. B stops it, so A stays although it
  // floats too. The focus of B falls between the two closings, after D is finished and before C
  // tells its result.
  Dialogs().HideAllFloatingDialogs(DialogResult::Ok);
  Client().StepFor(1s);
  EXPECT_EQ(diary_.Take(), "ok D, hidden D, finished D, focus B, ok C, hidden C, finished C");
  EXPECT_THAT(Dialogs().GetDialogStackSceneNames(), ElementsAre("A", "B"));
}

TEST_F(DialogTest, OneThatCannotBeShownIsAborted) {
  Begin();
  Open({.content_scene_name = "Unknown"});
  EXPECT_THAT(Client().TakeErrors(),
              ElementsAre(testing::StartsWith("Failed to find a dialog processor for: Unknown")));
  Open({.content_scene_name = "Broken"});
  EXPECT_EQ(Client().TakeErrors().size(), 2);
  // Closed before a frame has passed, so it is not configured at all: the diary holds its result
  // and nothing else.
  const auto dialog = Ask({.content_scene_name = "A"});
  dialog->Close(DialogResult::Ok);
  Open({.content_scene_name = "B"});
  EXPECT_EQ(diary_.Take(), "abort Unknown, abort Broken, ok A, configure B, focus B");
}

TEST_F(DialogTest, DialogsThatGoWithTheirSceneAreAborted) {
  Begin();
  Open({.content_scene_name = "A"});
  Open({.content_scene_name = "B"});
  diary_.Take();
  const Recording visible(Dialogs().DialogVisible());
  Object("dialogHost").Destroy();
  // Destroy itself tells nothing. The aborts follow within the next frames, from the bottom of the
  // stack up, with neither hidden nor finished.
  EXPECT_EQ(diary_.Take(), "") << "the whole game may be ending";
  Client().Step(3);
  EXPECT_EQ(diary_.Take(), "abort A, abort B");
  EXPECT_FALSE(visible.values.back());
  EXPECT_FALSE(Dialogs().HasAvailableProcessors());
}

TEST_F(DialogTest, AHostMayGoWhileItsDialogsClose) {
  // The numbers of frames place the loss of the host at different points of the closing.
  for (const int frames : {1, 5, 12, 18}) {
    // The round before has unloaded the scene, so it is loaded anew.
    Begin();
    Open({.content_scene_name = "A"});
    Open({.content_scene_name = "B"});
    Dialogs().HideAllDialogs(DialogResult::Ok);
    Client().Step(frames);
    // Takes the host away with the scene. Both callers must still get the Ok that was asked for,
    // and not an abort.
    Get<Scenes>().Unload("Test");
    Client().StepFor(1s);
    const std::string events = diary_.Take();
    EXPECT_THAT(events, testing::HasSubstr("ok B")) << frames;
    EXPECT_THAT(events, testing::HasSubstr("ok A")) << frames;
  }
}

TEST_F(DialogTest, DialogsOfOneContentShareIt) {
  Begin();
  Open({.content_scene_name = "A"});
  Open({.content_scene_name = "A", .allow_duplicates_in_stack = true});
  // Because the content is shared, the first dialog is hidden before the second configures it, and
  // has the focus again once the second is finished.
  EXPECT_EQ(diary_.Take(), "configure A, focus A, hidden A, configure A, focus A");
  Client().Click("closeA");
  Client().StepFor(1s);
  EXPECT_EQ(diary_.Take(), "abort A, hidden A, finished A, focus A");
  // No blur was asked for, so the menu stays in sight behind the dialog.
  EXPECT_THAT(Client().Texts(), ElementsAre("menu", "A"));
}

TEST_F(DialogTest, ATapBesideOneWithoutACloseButtonClosesIt) {
  Begin();
  Open({.content_scene_name = "Choice"});
  Client().Click("Yes");
  Client().StepFor(1s);
  Open({.content_scene_name = "Choice"});
  // A point beside the dialog, which counts as an abort.
  Client().ClickAt({20, 20});
  Client().StepFor(1s);
  EXPECT_EQ(diary_.Take(),
            "configure Choice, focus Choice, ok Choice, hidden Choice, finished Choice, "
            "configure Choice, focus Choice, abort Choice, hidden Choice, finished Choice");
}

TEST_F(DialogTest, TheBackKeyAsksWhetherToQuitAndLeavesAtOnceWhereNobodyCanBeAsked) {
  Begin();
  Client().Back();
  // This press comes while the question is still opening and must not add another one: a single
  // Back further down is enough to reach the menu.
  Client().Back();
  Client().StepFor(1s);
  EXPECT_THAT(Client().Texts(), ElementsAre("QuitConfirmation"));
  Client().Back();
  Client().StepFor(1s);
  EXPECT_THAT(Client().Texts(), ElementsAre("menu"));
  // Without a host the question cannot be shown, so the next Back pauses the game at once, with no
  // frame in between.
  Object("dialogHost").Destroy();
  EXPECT_FALSE(Get<Lifecycle>().IsPaused());
  Client().Back();
  EXPECT_TRUE(Get<Lifecycle>().IsPaused());
}

// A handler whose answer a test may change between presses; the count tells whether it was asked.
struct Door final : IBackButtonHandler {
  HandleBackButtonResult HandleBackButtonPressed() override {
    ++presses;
    return result;
  }
  bool CoversAll() const override { return covers_all; }

  HandleBackButtonResult result = HandleBackButtonResult::Handled;
  int presses = 0;
  bool covers_all = false;
};

TEST_F(DialogTest, TheNewestHandlerGetsTheBackKey) {
  Begin();
  auto& service = Get<IBackButtonService>();
  Door old, fresh;
  EXPECT_TRUE(service.AddBackButtonHandler(old));
  EXPECT_TRUE(service.AddBackButtonHandler(fresh));
  // A second entry is refused and does not move old to the top, so the next Back still goes to
  // fresh.
  EXPECT_FALSE(service.AddBackButtonHandler(old)) << "and keeps its place";
  Client().Back();
  // Ignore does not hand the key on: old is not asked this time, which is why its count is only 1
  // after the third Back.
  fresh.result = HandleBackButtonResult::Ignore;
  Client().Back();
  EXPECT_EQ(fresh.presses, 2);
  EXPECT_TRUE(service.RemoveBackButtonHandler(fresh));
  // Asks the service for the question whether to quit, the same one that appears when no dialog is
  // open.
  old.result = HandleBackButtonResult::ShowQuitOption;
  Client().Back();
  EXPECT_EQ(old.presses, 1);
  Client().StepFor(1s);
  EXPECT_THAT(Client().Texts(), ElementsAre("QuitConfirmation"));
}

TEST_F(DialogTest, WhatCoversAllKeepsTheBackKeyFromWhatComesLater) {
  Begin();
  auto& service = Get<IBackButtonService>();
  Door error, screen;
  // Added before screen, error would come second by age. Covering all puts it ahead until it is
  // removed.
  error.covers_all = true;
  service.AddBackButtonHandler(error);
  service.AddBackButtonHandler(screen);
  Client().Back();
  EXPECT_EQ(error.presses, 1);
  service.RemoveBackButtonHandler(error);
  Client().Back();
  EXPECT_EQ(screen.presses, 1);
}

TEST_F(DialogTest, AHandlerCanLeaveTheBackKeyToTheOneBelowWhileItsButtonCannotBeUsed) {
  Load(R"(<canvas name="screen"><Probe/><BackButtonProvider/>
            <button name="lower" onClick='Note(lower)'><BackButtonHandler/></button>
            <button name="upper" onClick='Note(upper)'>
              <ConfigurableButton/><BackButtonHandler registerOnInteractionChange="true"/>
            </button>
          </canvas>)");
  Client().Step();
  auto& button = The<ConfigurableButton>("upper");
  const auto heard_by = [this] {
    // Drops what was noted earlier, so that the answer is about this press alone.
    diary_.Take();
    Client().Back();
    return diary_.Take();
  };
  EXPECT_EQ(heard_by(), "upper screen");
  // The handler follows its button: once that cannot be used it steps aside, and the key falls to
  // lower.
  button.SetInteractable(false);
  EXPECT_EQ(heard_by(), "lower screen");
  Object("upper").SetActive(false);
  // Usable again but still hidden, so it must not come back yet. It takes the key again when the
  // object is shown.
  button.SetInteractable(true);
  EXPECT_EQ(heard_by(), "lower screen") << "it is hidden";
  Object("upper").SetActive(true);
  EXPECT_EQ(heard_by(), "upper screen");
}

TEST_F(DialogTest, AHandlerThatHasNoButtonToFollowSaysSo) {
  // The first object has no button at all; the second has a plain one, which is not enough, since
  // the handler follows a ConfigurableButton.
  Load(R"(<canvas>
            <object><BackButtonHandler registerOnInteractionChange="true"/></object>
            <object><Button/><BackButtonHandler registerOnInteractionChange="true"/></object>
          </canvas>)");
  EXPECT_THAT(Client().TakeErrors(),
              ElementsAre(HasSubstr("registerOnInteractionChange set but no Button found!"),
                          HasSubstr("registerOnInteractionChange set but no ConfigurableButton found!")));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
