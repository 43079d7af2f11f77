/*
 * Checks the settings in two ways. The player's name is tested on the streams of
 * GameOptionsUiService, recorded without any stage, while the language list and the reminder
 * button are drawn on a stage and clicked as a player would. The stage fixture hands its own
 * config, reminders and overrides to the game through install_, so a test prepares them, shows a
 * piece of page and then reads the outcome from the screen or from these same members.
 */
#include "api/records/card_data.h"
#include "engine/device/device.h"
#include "engine/localisation/text_tables.h"
#include "foundation/config/config_overrides.h"
#include "foundation/install.h"
#include "frontend/settings/game_options_ui_service.h"
#include "frontend/settings/install.h"
#include "support/fake_reminders.h"
#include "support/game_state_test.h"
#include "support/stage_test.h"
#include "ui/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

using PlayerNameTest = GameStateTest;

TEST_F(PlayerNameTest, ItFollowsTheProfileAndIsFetchedAnewAfterAChange) {
  GameOptionsUiService options;
  services.Inject(options);
  const Recording names(options.PlayerName());
  const Recording lengths(options.PlayerNameLength());
  // "Ann" is delivered twice on purpose: names holds it once, so a profile with an unchanged name
  // publishes nothing.
  for (const char* const name : {"Ann", "Ann", "Bo"}) {
    repository.QueuePlayerProfile(ProfileWith(Format(R"("displayName":"{0}")", name)));
  }
  const auto cards = std::make_shared<CardData>();
  cards->consts.display_name_length = 16;
  repository.SetCardData(cards);
  // The first entry of each recording is there before any data has come; the length goes from 0 to
  // 16 with the card data.
  EXPECT_THAT(names.values, ElementsAre("", "Ann", "Bo"));
  EXPECT_THAT(lengths.values, ElementsAre(0, 16));

  const Recording refused(options.SetPlayerName("Ann"));
  // The refusal ends the call as an error and must leave the name alone: the final list goes
  // straight from "Bo" to "Cy".
  Last().Refuse("name_taken");
  Pass();
  EXPECT_TRUE(refused.error);
  const Recording changed(options.SetPlayerName("Cy"));
  Last().Answer("{}");
  // An accepted change is not the end yet. After these two passes the latest request is the one
  // for the profile, and the call completes once that has brought "Cy".
  for (int i = 0; i < 2; ++i) Pass(50ms);
  EXPECT_FALSE(changed.HasEnded());
  Last().Answer(ProfileText(R"("displayName":"Cy")"));
  Pass();
  EXPECT_TRUE(changed.is_completed);
  EXPECT_THAT(names.values, ElementsAre("", "Ann", "Bo", "Cy"));
}

// The parts of the pages, each on its own.
class SettingsTest : public StageTest {
 protected:
  SettingsTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallUi(game);
      InstallSettings(game);
      // settings_ and reminders_ go in by address, so the game and the test work on the same
      // objects and a click can be checked in settings_.stored.
      game.Instance(&settings_).As<IGameConfig>();
      game.Instance(&reminders_).As<ILocalNotificationsService>();
      game.Instance(overrides_);
    };
  }

  // The definitions as they stand in the list.
  void ShowLanguages(const std::string& definitions) {
    Write("tables/languages.xml", "<LocalisationOptions>" + definitions + "</LocalisationOptions>");
    Show(R"(<dropDown name="languages"><LanguageSwitcherViewModel languageDropdown="."/></dropDown>)");
  }
  // Takes the text on display, such as "Deutsch", not the key "German". The steps between the
  // clicks let the opened list appear before an entry in it is clicked.
  void Choose(const std::string& language) {
    Client().Click("languages");
    Client().Step(5);
    Client().Click(language);
  }

  // The page comes into view anew.
  bool OffersReminders(bool allows_scheduling, bool was_asked) {
    reminders_.allows_scheduling = allows_scheduling;
    reminders_.was_asked = was_asked;
    // Switching the page off and on makes the view look at the two flags again, which is why they
    // are set first.
    Object("page").SetActive(false);
    Object("page").SetActive(true);
    Client().Step();
    return Client().IsShown("platformNotificationsButton");
  }

  MemoryGameConfig settings_;
  FakeReminders reminders_;
  ConfigOverrides overrides_;
};

constexpr char reminders_page[] = R"(<object name="page"><NotificationSettingsViewModel/>
    <image name="platformNotificationsButton" kind="Solid"><Button/></image></object>)";

TEST_F(SettingsTest, HiddenLanguagesDoNotShiftTheOthers) {
  // The hidden entry stands first, so "Deutsch" is second among the definitions but first in the
  // list. Taking the place in the list for the place in the definitions would choose "System".
  ShowLanguages(R"(<languageDefinitions languageKey="System" displayValue="System" hidden="true"/>
                   <languageDefinitions languageKey="German" displayValue="Deutsch"/>
                   <languageDefinitions languageKey="English" displayValue="English"/>)");
  EXPECT_EQ(Client().TextOf("chosenText"), "English") << "It is the language of the device.";
  Choose("Deutsch");
  EXPECT_EQ(settings_.stored.selected_language, "German");
  EXPECT_EQ(Get<TextTables>().CurrentLanguage(), "German");
}

TEST_F(SettingsTest, ThePlayerCanGoBackToTheLanguageOfTheDevice) {
  // Starting from German makes the return a real change. The result is compared with what the
  // device reports, so no language is fixed here.
  settings_.current.selected_language = "German";
  ShowLanguages(R"(<languageDefinitions languageKey="German" displayValue="Deutsch"/>
                   <languageDefinitions languageKey="System" displayValue="System"/>)");
  EXPECT_EQ(Client().TextOf("chosenText"), "Deutsch");
  Choose("System");
  EXPECT_EQ(settings_.stored.selected_language, "");
  EXPECT_EQ(Get<TextTables>().CurrentLanguage(), Get<const IDevice>().Facts().language);
}

TEST_F(SettingsTest, RemindersAreOfferedUntilTheDeviceHasAsked) {
  overrides_.documents = {R"({"frontend":{"allowNotificationsSettingsOption":true}})"};
  Show(reminders_page);
  // Both conditions must hold: scheduling is allowed and the device has not asked yet. The first
  // two calls break one condition each.
  EXPECT_FALSE(OffersReminders(/*allows_scheduling=*/true, /*was_asked=*/true));
  EXPECT_FALSE(OffersReminders(/*allows_scheduling=*/false, /*was_asked=*/false));
  EXPECT_TRUE(OffersReminders(/*allows_scheduling=*/true, /*was_asked=*/false));
  Client().Click("platformNotificationsButton");
  // One press is enough to make the button unusable, without the page being opened again.
  EXPECT_FALSE(Client().IsUsable("platformNotificationsButton"));
}

TEST_F(SettingsTest, RemindersAreNotOfferedUnlessTheConfigurationSaysSo) {
  Show(reminders_page);
  // These are the flags with which the button is offered in the test above, so the missing
  // override alone keeps it away.
  EXPECT_FALSE(OffersReminders(/*allows_scheduling=*/true, /*was_asked=*/false));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
