/*
 * Tests the cheats that reach into services: game speed, start delays, language, simulated errors,
 * videos and the list of accounts. ServiceCheatsTest adds fakes for accounts, dialogs, platform
 * login and videos to those of the base fixture and opens one group of the menu. ProfileCheatsTest
 * builds on it with three accounts in the settings. The tests click or drag, then compare the
 * labels with the state of the service or settings behind them.
 */
#include "api/i_api_provider.h"
#include "engine/device/clipboard.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/request_exception.h"
#include "foundation/texts/i_localisation_helper.h"
#include "foundation/texts/localisation_options.h"
#include "foundation/types/init_flags.h"
#include "platform/i_rewarded_ad_service.h"
#include "support/fake_accounts.h"
#include "support/fake_dialogs.h"
#include "support/fake_platform_login.h"
#include "ui/errors/error_code_mapping.h"

#include "devtools_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

class ServiceCheatsTest : public DevtoolsTest {
 protected:
  // A cheat is judged by two things here: the flag it reads and the placements it asks to play.
  // The streams are empty and the other calls do nothing.
  struct Videos final : IRewardedAdService {
    void Init(const std::string&, const std::string&, const std::string&, bool) override {}
    Observable<bool> AdAvailability() const override { return {}; }
    bool IsRewardedVideoAvailableForPlacement(const std::string&) const override { return is_available; }
    void PlayRewardedVideo(const std::string& placement) override { played.push_back(placement); }
    Observable<bool> AdPlaying() const override { return {}; }
    Observable<RewardedPlacement> AdRewarded() const override { return {}; }
    Observable<bool> AdRewardFetched() const override { return {}; }
    bool HasRewardFetched() const override { return true; }
    void HandleRewardFetched() override {}
    Observable<Unit> RefreshAdConfig() override { return {}; }

    bool is_available = false;
    std::vector<std::string> played;
  };

  void Open(const char* group) {
    // These come after the installations of the base fixture, because Begin runs this function
    // last.
    Begin([this](Installation& game) {
      game.Instance(&accounts_).As<IAccountService>();
      game.Instance(&codes_);
      game.Instance(&dialogs_).As<IDialogService>();
      game.Instance(&platform_login_).As<IPlatformLoginService>();
      game.Instance(&videos_).As<IRewardedAdService>();
    });
    Client().SetWindowSize({270, 1600});
    PressF12();
    Click(Format("+##{0}", group));
  }
  // By a finger, from one end of the slider to this share of its length.
  void Slide(const char* slider, float share) {
    // The place is taken once, so the drag keeps its course even if the label changes meanwhile.
    // Frames pass after each part, so that press, movement and release are seen one after the
    // other.
    const Rect place = Find(slider).value();
    Input& input = Get<Input>();
    input.PressPointer(place.At({0.02f, 0.5f}));
    Client().Step(2);
    input.MovePointer(place.At({share, 0.5f}));
    Client().Step(2);
    input.ReleasePointer(place.At({share, 0.5f}));
    Client().Step(2);
  }

  FakeAccounts accounts_;
  FakeDialogs dialogs_;
  FakePlatformLogin platform_login_;
  Videos videos_;
  ErrorCodeMapping codes_;
};

TEST_F(ServiceCheatsTest, TheGameRunsAsFastAsTheSliderSays) {
  Open("Time");
  // The slider holds the exponent, so its upper end is 2 and gives 10 to the power of 2, or 100.
  // The value must be exact, so 0.99 of the length already counts as the end.
  Slide("As a power of ten", 0.99f);
  EXPECT_DOUBLE_EQ(Get<Clock>().Scale(), 100);
  EXPECT_TRUE(Find("The game runs at 100x"));
  Click("1x");
  EXPECT_DOUBLE_EQ(Get<Clock>().Scale(), 1);
}

TEST_F(ServiceCheatsTest, ADelayIsAWholeNumberOfSecondsUntilItsButtonEndsIt) {
  Open("Init Delays");
  EXPECT_TRUE(Find("CachedProfile = 0s"));
  EXPECT_TRUE(Find("Offset = 0s"));
  // The slider goes from 0 to 600 seconds, so its middle is about 300. The tolerance of 20 allows
  // for the width of the handle and for rounding.
  Slide("##Login", 0.5f);
  const std::vector<InitDelayConfig>& delays = settings_.current.init_delays;
  // The list is searched by stage, as an entry's position says nothing about which stage it
  // delays.
  const auto login = std::ranges::find(delays, static_cast<int>(InitFlags::Login), &InitDelayConfig::stage);
  ASSERT_NE(login, delays.end());
  EXPECT_NEAR(login->delay, 300, 20);
  // The label of the button contains the present delay, so it has to be built from the value just
  // read. Clicking it sets the delay back to 0.
  Click(Format("Login = {0}s", login->delay));
  EXPECT_TRUE(Find("Login = 0s"));
  Slide("##Store", 0.99f);
  EXPECT_TRUE(Find("Store = 600s"));
  Click("Reset All");
  EXPECT_TRUE(Find("Store = 0s"));
}

TEST_F(ServiceCheatsTest, TheLanguageIsAnyOfThoseThatThereAreOrThatOfTheSystem) {
  Open("Game");
  Click("Change Language");
  Click("German");
  // A choice has to show in two places: in the language used now and in the setting that is kept.
  // With "System" the two differ, since the setting does not name the language found.
  EXPECT_EQ(Get<ILocalisationHelper>().CurrentLanguage(), "German");
  EXPECT_EQ(settings_.current.selected_language, "German");
  Click("Change Language");
  Click("System");
  EXPECT_EQ(Get<ILocalisationHelper>().CurrentLanguage(), "English");
  EXPECT_EQ(settings_.current.selected_language, "");
}

TEST_F(ServiceCheatsTest, EachKnownErrorCanBeMet) {
  // Filled before Open, so that the buttons for these codes are there when the group is first
  // drawn.
  codes_.error_info_list = {{.error_code = "clan_full"}, {.error_code = "insufficient_currency"}};
  Open("Simulate Error");
  for (const char* const error : {"Unknown Error", "clan_full", "insufficient_currency"}) Click(error);
  std::vector<std::string> codes;
  for (const ErrorDisplay& report : errors_.reports) codes.push_back(report.code.value_or(""));
  // The first code is in neither entry of the mapping, which is what makes that error an unknown
  // one.
  EXPECT_THAT(codes, ElementsAre("okearngfpiasehrfig", "clan_full", "insufficient_currency"));

  Click("Unhandled Exception");
  EXPECT_THAT(Client().TakeErrors(), ElementsAre(HasSubstr("Test exception")));
  // The message of a failed click stays in the group until another button there is clicked.
  EXPECT_TRUE(Find("Test exception"));
  Click("clan_full");
  EXPECT_FALSE(Find("Test exception"));
}

TEST_F(ServiceCheatsTest, AVideoIsAskedForAlsoWhenThereSeemsToBeNone) {
  Open("Services");
  EXPECT_TRUE(Find("No video is available."));
  // Changing the flag is enough to change the text, so the cheat asks again while drawing and does
  // not wait for the availability stream, which is empty here.
  videos_.is_available = true;
  Client().Step(2);
  EXPECT_TRUE(Find("A video is available."));
  Click("Show Ad");
  EXPECT_THAT(videos_.played, ElementsAre("cheat_menu"));
}

class ProfileCheatsTest : public ServiceCheatsTest {
 protected:
  // The accounts must be in the settings before Open starts the game. The framework calls this
  // ahead of the test body.
  void SetUp() override { settings_.current.profiles = {{"Ada", "1"}, {"Bo", "2"}, {"Cy", "3"}}; }

  // The buttons of each account lie in the same places.
  void ClickOf(const char* profile, const char* button) {
    // Find gives the button in the row of the first account, so the click is moved by the distance
    // between that row and the wanted one. If Cy stands 60 below Ada, below is -60 and the click
    // lands 60 under Ada's button. The first account is read from the settings each time, so this
    // still holds after the order has changed.
    const Vec2 first = Find(settings_.current.profiles.front().profile_id.value()).value().Centre();
    const float below = Find(profile).value().Centre().y - first.y;
    Client().ClickAt(Find(button).value().Centre() + Vec2{0, below});
    Client().Step(2);
  }
  // A blank follows each id, the last one too, hence the blank at the end of the expected texts.
  std::string Accounts() const {
    std::string ids;
    for (const ProfileConfig& profile : settings_.current.profiles) ids += profile.profile_id.value_or("none") + ' ';
    return ids;
  }
  std::string Copied() { return Get<IClipboard>().Text(); }
};

TEST_F(ProfileCheatsTest, AnyAccountCanBeTheFirst) {
  Open("Profiles");
  // The chosen account moves to the front and the others keep their order: Ada Bo Cy becomes Cy
  // Ada Bo.
  ClickOf("Cy", "Prefer");
  EXPECT_EQ(Accounts(), "Cy Ada Bo ");
  ClickOf("Ada", "Delete");
  EXPECT_EQ(Accounts(), "Cy Bo ");
  // The stored settings match the current ones, so the changes were saved and not just made in
  // memory.
  EXPECT_EQ(settings_.stored.profiles, settings_.current.profiles);
}

TEST_F(ProfileCheatsTest, AnAccountTravelsByTheClipboard) {
  Open("Profiles");
  ClickOf("Bo", "Copy ID");
  EXPECT_EQ(Copied(), "Bo");
  ClickOf("Bo", "Export");
  EXPECT_EQ(Copied(), R"({"id":"Bo","authenticationToken":"2"})");
  // Deleting leaves the clipboard alone, so the exported text is still there to import. The
  // account returns at the front, and a second import of the same id adds no duplicate.
  ClickOf("Bo", "Delete");
  Click("Import");
  EXPECT_EQ(Accounts(), "Bo Ada Cy ");
  Click("Import");
  EXPECT_EQ(Accounts(), "Bo Ada Cy ");
}

TEST_F(ProfileCheatsTest, WhatIsNoAccountLeavesTheListAsItWas) {
  Open("Profiles");
  // The texts fail at different depths: no JSON at all, JSON of the wrong kind, a missing field,
  // and a token that is a number. Each must log exactly one error, and the text is printed with a
  // failure to tell which it was.
  for (const char* const text :
       {"", "nonsense", "{}", "[]", "7", R"({"id":"Di"})", R"({"id":"Di","authenticationToken":7})"}) {
    Get<IClipboard>().SetText(text);
    Click("Import");
    EXPECT_THAT(Client().TakeErrors(), SizeIs(1)) << text;
  }
  EXPECT_EQ(Accounts(), "Ada Bo Cy ");
  // This test has set no restoration token, and copying must still raise no error.
  Click("Copy Token");
  EXPECT_THAT(Client().TakeErrors(), IsEmpty());
}

TEST_F(ProfileCheatsTest, OnlyTheEndOfTheRestorationTokenIsSeen) {
  settings_.current.restoration_token = "secret-1234";
  Open("Profiles");
  // The label shows the last four characters, while the button copies the whole token.
  EXPECT_TRUE(Find("Restoration Token: ...1234"));
  Click("Copy Token");
  EXPECT_EQ(Copied(), "secret-1234");
}

TEST_F(ProfileCheatsTest, ANewAccountThatTheBackendDoesNotGiveIsReported) {
  Open("Profiles");
  Get<IApiProvider>().SetAPIRoot("http://backend");
  Click("New Profile");
  // Two ways to get no account: a refusal, and an answer that arrives but lacks the account. Each
  // adds one report, and the list stays as it was.
  http_.sent.back().Refuse("busy");
  Client().Step(2);
  EXPECT_THAT(errors_.reports, SizeIs(1));
  Click("New Profile");
  http_.sent.back().Answer("{}");
  Client().Step(2);
  EXPECT_THAT(errors_.reports, SizeIs(2));
  EXPECT_EQ(Accounts(), "Ada Bo Cy ");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
