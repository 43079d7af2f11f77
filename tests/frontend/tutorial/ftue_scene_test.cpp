/*
 * Runs two components of the tutorial inside a scene of the main menu: the controller that opens
 * popups and the tracker on a button. The tests set the page in sight, whether the menu is at rest
 * and which flags are on; the controller responds with dialog requests and completed stages, which
 * the fakes record. The tracker takes another way: it reads the completed stages from the player's
 * profile and reports a press to the backend through the api.
 */
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/text/split.h"
#include "foundation/config/config_layers.h"
#include "foundation/install.h"
#include "foundation/types/scene_names.h"
#include "frontend/events/state/live_event_state.h"
#include "frontend/navigation/install.h"
#include "frontend/navigation/main_screen_definition.h"
#include "frontend/tutorial/ftue_dialog_controller.h"
#include "frontend/tutorial/ftue_tracking.h"
#include "frontend/tutorial/i_ftue_service.h"
#include "support/fake_dialogs.h"
#include "support/fake_menu.h"
#include "support/fake_reminders.h"
#include "support/game_state.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Menu final : FakeMenu, IFtueService {
  void CompleteFtueStage(const std::string& stage, bool stage_skipped) override {
    completed.push_back(stage + (stage_skipped ? " skipped" : ""));
  }

  std::vector<std::string> completed;
};

// What stands in the scene of the main menu.
class FtueSceneTest : public StageTest {
 protected:
  FtueSceneTest() {
    install_ = [this](Installation& game) {
      game.ComponentsOf(&InstallNavigation);
      game.Components<FtueDialogController, FtueTracking>();
      game.Instance(&menu_).As<IFrontendController, IScrollSnapper, ITabProvider, IFtueService>();
      game.Instance(&dialogs_).As<IDialogService>();
      game.Instance(&device_).As<ILocalNotificationsService>();
      // Factories rather than instances, as State() would otherwise be built along with the
      // fixture. It comes into being when one of these is run or a test first asks for it.
      game.Single([this]() -> GameStateRepository* { return &State().repository; });
      game.Single([this]() -> IConfigService* { return &State().config; });
      game.Single([this]() -> ITamsicApi* { return &State().client.api; });
      game.Single<LiveEventState>();
    };
  }

  // It needs the client's main loop.
  GameState& State() {
    if (!state_) state_.emplace();
    return *state_;
  }

  FakeDialogs dialogs_;
  Menu menu_;
  FakeReminders device_;

 private:
  std::optional<GameState> state_;
};

// --- The popups

class FtueDialogControllerTest : public FtueSceneTest {
 protected:
  // The indices of the tabs, in the order in which the constructor adds them. They are what
  // in_sight is given.
  enum Page { battle, events };

  FtueDialogControllerTest() {
    std::vector<TabDefinition> tabs;
    for (const std::string screen : {"battlePage", "eventsPage"}) {
      // The file must be there before the asset is read from it, and its name must match the
      // attributes that Open gives to the controller.
      Write(screen + ".xml", "<MainScreenDefinition/>");
      tabs.push_back({Get<Assets>().Get<MainScreenDefinition>(screen)});
    }
    menu_.tabs.OnNext(tabs);
  }

  void Open() {
    Show(R"(<object>
              <FtueDialogController battleScreenDefinition="battlePage" campaignScreenDefinition="eventsPage"/>
            </object>)");
  }

  // These flags of the tutorial are on, and these popups are allowed.
  void Configure(const std::string& due, const std::string& enabled) {
    Json config;
    for (const std::string_view flag : Split(due, ' ')) config["frontend"][flag] = true;
    for (const std::string_view flag : Split(enabled, ' ')) config["ftueConfig"]["popupsEnabled"][flag] = true;
    config["clans"]["isEnabled"] = has_clans_;
    config["liveEvents"]["seasons"]["isEnabled"] = true;
    State().layers.SetOverrides({ToText(config)});
  }

  void JoinSeason() {
    State().repository.SetLiveEvents(FromJsonText<LiveEventsResponse>(R"({"liveEvents":{"s":{"id":"s","season":{}}}})"),
                                     /*future=*/false);
    State().repository.SetPlayerProfile(ProfileWith(R"("liveEvents":{"s":{"season":{}}})"));
  }

  // Those that were asked for since the last call. All are shown, and closed.
  std::vector<std::string> TakeShown() {
    std::vector<std::string> names;
    // The list is emptied first, so a request made by one of the callbacks is kept for the next
    // call and cannot upset the loop. Running the callbacks is also what completes the stages of a
    // popup, so a test has to call this before it looks for them in menu_.completed.
    for (const auto& dialog : std::exchange(dialogs_.requests, {})) {
      const ShowDialogParameters& parameters = dialog->parameters;
      names.push_back(parameters.content_scene_name);
      SceneObject& content = Object("canvas");
      if (parameters.configure) parameters.configure(content);
      if (parameters.finished) parameters.finished(content);
    }
    return names;
  }

  bool has_clans_ = true;
};

// The flag, the page and rest must come together before a popup is asked for. The second spell of
// rest brings nothing although the flag is still on: the fake merely records the completed stage,
// so the controller has to remember by itself that the popup has been shown.
TEST_F(FtueDialogControllerTest, EachPopupWaitsForACalmMomentOnItsScreen) {
  const struct {
    const char *due, *enabled, *dialog;
    Page page;  // where it is shown, if not anywhere
    std::vector<std::string> completed;
  } cases[] = {
      {"firstCampaignPopup", "crusadesUnlocked", "CampaignFirstTime", events, {"FirstCampaignPopup"}},
      {"campaignPreviewPopup",
       "crusadesPreview",
       "FTUECampaignPreview",
       battle,
       {"CampaignPreviewPopup", "CampaignPreviewOkButton"}},
      {"firstSeasonPopup", "seasonsUnlocked", "SeasonFirstTime", battle, {"FirstSeasonPopup"}},
      {"clansWelcomeScreen", "clansUnlocked", "ClansWelcomeScreen", battle, {"ClansWelcomeScreen"}},
  };
  JoinSeason();
  Open();
  for (const auto& [due, enabled, dialog, page, completed] : cases) {
    SCOPED_TRACE(dialog);
    menu_.completed.clear();
    menu_.is_at_rest.OnNext(false);
    menu_.in_sight.OnNext(page);
    Configure(due, enabled);
    EXPECT_THAT(TakeShown(), IsEmpty());
    menu_.is_at_rest.OnNext(true);
    EXPECT_THAT(TakeShown(), ElementsAre(dialog));
    EXPECT_EQ(menu_.completed, completed);
    menu_.is_at_rest.OnNext(false);
    menu_.is_at_rest.OnNext(true);
    EXPECT_THAT(TakeShown(), IsEmpty());
  }
}

TEST_F(FtueDialogControllerTest, OnlyTheEventsAndTheSeasonsAreTiedToTheirScreens) {
  JoinSeason();
  Configure("firstCampaignPopup campaignPreviewPopup firstSeasonPopup clansWelcomeScreen",
            "crusadesUnlocked crusadesPreview seasonsUnlocked clansUnlocked");
  // No tab has the index 7, so just the two popups without a page of their own come up at first.
  // The others follow once their pages are in sight, the campaign on events and the season on
  // battle.
  menu_.in_sight.OnNext(7);
  Open();
  EXPECT_THAT(TakeShown(), ElementsAre("FTUECampaignPreview", "ClansWelcomeScreen"));
  menu_.in_sight.OnNext(events);
  EXPECT_THAT(TakeShown(), ElementsAre("CampaignFirstTime"));
  menu_.in_sight.OnNext(battle);
  EXPECT_THAT(TakeShown(), ElementsAre("SeasonFirstTime"));
}

// A popup that is not allowed completes its stages as skipped, without a dialog. That holds only
// once its feature is there: while clans are off and no season is joined, those two are neither
// shown nor skipped and simply wait.
TEST_F(FtueDialogControllerTest, WhatIsSwitchedOffIsSkippedAndWhatIsNotThereYetWaits) {
  has_clans_ = false;
  Configure("campaignPreviewPopup firstSeasonPopup clansWelcomeScreen", "");
  Open();
  EXPECT_THAT(menu_.completed, ElementsAre("CampaignPreviewPopup skipped", "CampaignPreviewOkButton skipped"));
  menu_.completed.clear();
  JoinSeason();
  has_clans_ = true;
  Configure("firstSeasonPopup clansWelcomeScreen", "");
  EXPECT_THAT(menu_.completed, ElementsAre("FirstSeasonPopup skipped", "ClansWelcomeScreen skipped"));
  EXPECT_THAT(TakeShown(), IsEmpty());
}

TEST_F(FtueDialogControllerTest, ADeviceThatWantsToBeAskedIsAskedOnceWhetherItMayRemindThePlayer) {
  device_.was_asked = true;
  Configure("askAllowNotifications", "");
  Open();
  EXPECT_THAT(TakeShown(), IsEmpty());
  device_.was_asked = false;
  for (const auto& shown : {std::vector<std::string>{"AllowNotificationsIos"}, {}}) {
    menu_.is_at_rest.OnNext(false);
    EXPECT_THAT(TakeShown(), IsEmpty());
    menu_.is_at_rest.OnNext(true);
    EXPECT_EQ(TakeShown(), shown);
  }
}

// In the first round the dialog is refused, in the second it is accepted and then swept away with
// the scene. Neither counts as shown, so the stage stays open and a later menu asks again.
// TakeShown is left out of the loop because it would show the popup and so complete its stage.
TEST_F(FtueDialogControllerTest, OneThatWasNeverOnTheScreenComesWithTheNextMenu) {
  Configure("clansWelcomeScreen", "clansUnlocked");
  for (const bool is_refused : {true, false}) {
    dialogs_.is_duplicate = is_refused;
    Open();
    dialogs_.HideAllDialogs(DialogResult::Abort, true);  // the scene goes
    EXPECT_THAT(menu_.completed, IsEmpty());
  }
  Open();
  EXPECT_THAT(TakeShown(), ElementsAre("ClansWelcomeScreen"));
}

// --- The buttons

TEST_F(FtueSceneTest, APressReportsTheFirstStepThatIsStillOpen) {
  Client();
  Show(R"(<button name="press"><FtueTracking>
            <actions action="FirstPress" associatedFtueStage="FirstBattleWar"/>
            <actions action="SecondPress" associatedFtueStage="SecondBattleWar"/>
          </FtueTracking></button>
          <object><FtueTracking/></object>)");
  // The step in question is the first action whose stage is not complete, and it is reported
  // unless its own name is complete already. With FirstPress done but FirstBattleWar open, the
  // search stops at the first action and nothing is sent; with FirstBattleWar done it goes on to
  // SecondPress.
  const std::pair<const char*, const char*> cases[] = {
      {nullptr, ""},  // nothing is known of the player yet
      {"", "FirstPress"},
      {R"("FirstPress")", ""},
      {R"("FirstBattleWar")", "SecondPress"},
      {R"("FirstBattleWar","SecondPress")", ""},
      {R"("FirstBattleWar","SecondBattleWar")", ""},
  };
  for (const auto& [stages, reported] : cases) {
    if (stages) State().repository.SetPlayerProfile(ProfileWith(Format(R"("ftueStagesComplete":[{0}])", stages)));
    State().TakeRequests();
    const std::size_t sent = State().http.sent.size();
    The<Button>("press").Click();
    std::string body;
    // All bodies since the press are joined, so a second report would spoil the comparison just as
    // a wrong one would.
    for (std::size_t i = sent; i < State().http.sent.size(); ++i) body += State().http.sent[i].request.body;
    EXPECT_EQ(body, *reported ? Format(R"({{"stage":"{0}","stageSkipped":false}})", reported) : "")
        << (stages ? stages : "-");
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
