/*
 * Starts the game under many conditions and checks where the player arrives and what he reads on
 * the way. A test launches, often holding the game back first so that faults, replaced services
 * and recordings are in place before initialisation, and then steps the client until a text, scene
 * or flag appears. Faults and replacements last as long as their subscriptions, so the end of a
 * block is often the moment when the backend recovers. The settings, the saved battle and the
 * world of the local server are files that outlive a client, which lets tests prepare or damage
 * them between launches.
 */
#include "api/i_player_api.h"
#include "api/i_tamsic_api.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_provider.h"
#include "foundation/config/i_config_service.h"
#include "foundation/config/switches.h"
#include "frontend/accounts/i_account_deletion_service.h"
#include "frontend/accounts/i_account_service.h"
#include "frontend/tutorial/i_ftue_service.h"
#include "game/settings/i_game_config.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_game_state_service.h"
#include "platform/i_consent_service.h"
#include "platform/i_device_config_service.h"
#include "platform/i_metrics_service.h"
#include "startup/i_game_initialiser.h"
#include "support/fake_accounts.h"
#include "ui/dialogs/i_dialog_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

class LaunchTest : public GameTest {
 protected:
  // As a player would: continues after every error until the text is there.
  void PressOnTo(const std::string& text) {
    // The condition also acts: whenever it is asked it dismisses an error that is showing. The
    // text alone would not do, since it may already stand behind the loading screen or an error.
    client_->StepUntil([&] {
      if (Shows("Continue")) client_->Click("Continue");
      return Shows(text) && !client_->IsShown("loadingScreen") && !client_->Get<Scenes>().Find("ErrorDisplay");
    });
  }

  void ReachLoadingScreen(const std::string& heading) {
    // Its surroundings may be there before the last dialog has gone.
    client_->StepUntil([&] { return Shows(heading) && std::ranges::count(OpenScenes(), "Battle") > 0; });
  }

  // Gives the captions in the order of the row, which the tests compare too. Every child of the
  // row must carry a Button.
  std::vector<std::string> UsableTabs() const {
    std::vector<std::string> tabs;
    for (const SceneObject* const tab : client_->Find("tabRow").Children()) {
      if (tab->GetComponent<Button>()->IsUsable())
        tabs.push_back(client_->TextOf(Format("tabs/{0}/tabText", tab->Name())));
    }
    return tabs;
  }

  // Leaves a battle as an earlier run would have. The deck name and index are unlike those of a
  // new battle, so a test can tell that this very one was resumed.
  void SaveBattle(Duration age) const {
    BattleStartOptions saved = *SilentBattle();
    saved.deck_name = "saved";
    saved.start_index = 7;
    saved.battle_time_stamp = ManualTime().Now() - age;
    WriteFile(battle_file_, ToJsonText(saved));
  }

  // Subscribes, looks whether completion came at once, and lets go. It never waits, so it can be
  // asked again and again within StepUntil.
  bool HasArrived(InitFlags flags) const { return Recording(Repository().WhenInitComplete(flags)).is_completed; }
  GameStateRepository& Repository() const { return client_->Get<GameStateRepository>(); }
  Shared<BattleStartOptions> RunningBattle() const {
    // Throws if no options are present at the moment of subscribing, so a battle must have been
    // started before.
    return Recording(client_->Get<IGameStateService>().BattleSceneStartOptions()).values.at(0);
  }

  const std::filesystem::path battle_file_ = home_.Path() / "private/battleSave";
};

// Notes only the timers that are cancelled. It has to outlive the subscription that puts it in
// place, so tests declare it first.
struct Metrics final : IMetricsService {
  void StartTimer(Metric) override {}
  void StopTimer(Metric) override {}
  void CancelTimer(Metric metric) override { cancelled.push_back(metric); }

  std::vector<Metric> cancelled;
};

TEST_F(LaunchTest, APlayerPastTheTutorialArrivesInTheMenuWithAllTabsAndAllData) {
  Metrics metrics;
  // The game is held so that the recording below catches the first step and the replaced service
  // sees every timer.
  LaunchAndHold();
  const Subscription replaced = Replace<IMetricsService>(metrics);
  const Recording steps(client_->Get<IGameInitialiser>().InitialisationContext() |
                        Map(&GameInitialisationState::step_string_id));
  {
    // While the login hangs, the card database must still arrive, but the store must not even be
    // asked for.
    const Subscription slow = SwitchOn({.kind = Fault::Slow, .path = "/login", .delay = 1h});
    Reach("Game 0.1.0  ·  server 1  ·  local");
    client_->StepUntil([&] { return HasArrived(InitFlags::CardDatabase); });
    EXPECT_EQ(client_->TextOf("statusText"), "Signing in…");
    EXPECT_EQ(Logged("Init::Fetching store data."), 0);
  }
  Reach("Rowan");

  EXPECT_THAT(steps.values, ElementsAre("SPLASH_INITIAL", "SPLASH_LOADING_PROFILE", "SPLASH_PLAYER_LOGIN",
                                        "SPLASH_UPDATING_DATA", "SPLASH_DONE"));
  EXPECT_THAT(UsableTabs(), SizeIs(5));
  EXPECT_THAT(metrics.cancelled, IsEmpty());
  // The menu opens before the background work is done, so the flags are complete only some time
  // later.
  client_->StepUntil([&] { return Logged("Init::Non blocking completed.") > 0 && HasArrived(InitFlags::Offset); });
  // GameConfig is added before comparing, so the check holds whether or not it was set. All other
  // flags must be there, and Offset too, which is named beside All.
  EXPECT_EQ(Recording(Repository().InitState() | Map([](InitFlags flags) { return flags | InitFlags::GameConfig; }))
                .values.at(0),
            InitFlags::All | InitFlags::Offset);
  EXPECT_EQ(Logged("Init::Fetching remote config."), 1);
  EXPECT_EQ(Logged("/complete-ftue"), 0);
  // The token that signs the player in must not appear in the log.
  EXPECT_EQ(Logged(client_->Get<IGameConfig>().Current().profiles.at(0).authentication_token), 0);

  client_->Click("Clan");
  client_->StepFor(1s);
  EXPECT_FALSE(Shows("To war"));
}

TEST_F(LaunchTest, AServerOfItsOwnKnowsThePlayerWhomTheCommandLineNames) {
  const LocalServer server({});
  // Puts the second server into a cluster of its own and makes that the default, so the launch
  // does not go to the usual local one.
  Json config = Json::Object{{"defaultCluster", "other"}};
  config["clusters"]["other"] = Json::Object{{"api", server.Address()}, {"updatesUrl", server.Address()}};
  LaunchIntoMenu({.config_overrides = {{ToText(config)}}, .player = "solo"});
  EXPECT_TRUE(Shows("Marlow"));
}

TEST_F(LaunchTest, TheTabsOpenAsTheTutorialGoesOn) {
  LaunchIntoMenu({.player = "tutorial"});
  EXPECT_THAT(UsableTabs(), ElementsAre("Battle"));
  client_->Get<IFtueService>().CompleteFtueStage("UpgradePopup", false);
  client_->StepFor(1s);
  // Nobody has clicked a tab yet: the game turns to the cards by itself once the stage is
  // complete.
  EXPECT_TRUE(Shows("Warlords"));
  client_->Click("Battle");
  EXPECT_THAT(UsableTabs(), ElementsAre("Cards", "Battle", "Events", "Clan"));
  EXPECT_TRUE(client_->IsShown("tabs/MainShopControl/lock"));
  EXPECT_FALSE(client_->IsShown("tabs/MainGuildControl/lock"));
}

TEST_F(LaunchTest, ANewPlayerGoesToTheFirstBattleHoweverLateTheCardsComeAndAfterASearchInVain) {
  Metrics metrics;
  LaunchAndHold({.player = "new"});
  const Subscription replaced = Replace<IMetricsService>(metrics);
  // Spoils only the first search: its answer names a server but carries no join token. The search
  // after "Continue" gets a proper one.
  const Subscription no_match =
      SwitchOn({.kind = Fault::Nonsense, .path = "/find-match", .times = 1, .body = R"({"server":"somewhere"})"});
  {
    // The tutorial battle needs the cards. While they are held back the game must stay in
    // GameInit, and it goes on when the block ends.
    const Subscription slow = SwitchOn({.kind = Fault::Slow, .path = "/card-database", .delay = 1h});
    Reach("Nearly there…");
    client_->Step(20);
    EXPECT_THAT(OpenScenes(), Contains("GameInit"));
  }
  client_->StepUntil([&] { return Shows("No opponent"); });
  EXPECT_THAT(client_->TakeErrors(), ElementsAre(HasSubstr("A request exception occurred.")));
  client_->Click("Continue");
  ReachLoadingScreen("Preparing the field");
  ReachBattle();
  EXPECT_EQ(RunningBattle()->deck_name, "deck_war");
  // A token shows that the options come from the second search and not from the spoilt answer.
  EXPECT_FALSE(RunningBattle()->find_match_response.join_token.empty());
  EXPECT_THAT(metrics.cancelled, ElementsAre(Metric::LogIn));
}

TEST_F(LaunchTest, ASavedBattleIsRejoinedOnceUnlessItIsOldOrDamaged) {
  // Ten minutes short of six hours the battle still counts as running; below, at six hours
  // exactly, it is too old and the launch goes to the menu.
  SaveBattle(5h + 50min);
  LaunchAndHold();
  // Recording starts before the rejoining, so the first value is the state before it and the
  // second holds the options of the saved battle.
  const Recording options(client_->Get<IGameStateService>().BattleSceneStartOptions());
  ReachLoadingScreen("Rejoining the battle");
  Reach("Continue");
  // No server knows this made-up battle, so the attempt has to fail. What counts is that it was
  // made with the saved values.
  EXPECT_THAT(client_->TakeErrors(), ElementsAre(HasSubstr("Failed to reconnect to battle")));
  const BattleStartOptions rejoined = *options.values.at(1);
  EXPECT_EQ(std::tuple(rejoined.deck_name, rejoined.start_index, rejoined.reconnecting), std::tuple("saved", 7, true));
  client_->Click("Continue");
  Reach("To war");
  // The attempt has used up the save, so this launch goes straight to the menu.
  LaunchIntoMenu();

  SaveBattle(6h);
  LaunchIntoMenu();
  WriteFile(battle_file_, "{oops");
  LaunchIntoMenu();
  // A damaged save does not stop the launch, but it is reported once, with the name of the file.
  EXPECT_THAT(client_->TakeErrors(), ElementsAre(HasSubstr("battleSave")));
}

TEST_F(LaunchTest, AScheduledDeletionComesBeforeAllElseUntilItIsCalledOff) {
  // This battle must wait behind the farewell. It is taken up at the end of the test, when the
  // deletion has been called off.
  SaveBattle(1h);
  Launch({.player = "deletion"});
  Reach("Keep my account");
  const std::string left = client_->TextOf("countdown");
  // A little less than nine days are left. The exact minute stays open, because the launch itself
  // takes time.
  EXPECT_THAT(left, testing::StartsWith("8d  23h  5"));
  client_->Step(2, 1s);
  EXPECT_NE(client_->TextOf("countdown"), left);

  // The first try is refused. After the error the player must find the button again and be able to
  // press it.
  const Subscription refusal = SwitchOn({.kind = Fault::Error, .path = "/cancel-delete", .times = 1});
  client_->Click("Keep my account");
  Reach("Back soon");
  client_->TakeErrors();
  client_->Click("Continue");
  client_->StepUntil([&] { return !Shows("Back soon"); });

  // With two seconds to wait, all three clicks fall within the first request, and only one may be
  // sent. The count is taken anew because the refused try is already in the log.
  const Subscription delay = SwitchOn({.kind = Fault::Slow, .path = "/cancel-delete", .delay = 2s});
  const std::ptrdiff_t sent = Logged("/cancel-delete");
  for (int i = 0; i < 3; ++i) client_->Click("Keep my account");
  EXPECT_EQ(Logged("/cancel-delete"), sent + 1);
  ReachLoadingScreen("Rejoining the battle");
}

TEST_F(LaunchTest, ADeletionIsScheduledAndCalledOffAlsoWhenTheAnswerIsLost) {
  LaunchIntoMenu();
  client_->Tolerate("network_error");
  {
    // Only one connection is cut, so the client can still learn from later requests that the
    // deletion stands, and show the farewell.
    const Subscription lost = SwitchOn({.kind = Fault::CutOff, .path = "/accounts/v2/delete", .times = 1});
    const Recording request(client_->Get<IAccountDeletionService>().ScheduleDeletion());
    Reach("Keep my account");
  }
  const Subscription lost = SwitchOn({.kind = Fault::CutOff, .path = "/cancel-delete", .times = 1});
  client_->Click("Keep my account");
  Reach("To war");
}

TEST_F(LaunchTest, TheWalletFollowsTheServerAlsoAfterABattle) {
  // Claims a reward past the user interface, closes the award, and waits for the wallet in the
  // menu to change. The old text is read first, since the change may come before the award is
  // closed.
  const auto earn_gems = [&](const char* link) {
    const std::string before = client_->TextOf("gemsBar/amountText");
    const Recording reward(client_->Get<ITamsicApi>().Player().RewardCommunityLink(link));
    client_->StepUntil([&] { return client_->IsShown("Gacha/skipButton"); });
    client_->Get<IDialogService>().HideAllDialogs(DialogResult::Abort, /*skip_animation=*/true);
    client_->StepUntil([&] { return client_->TextOf("gemsBar/amountText") != before; });
  };
  const auto await_polling = [&] {
    // Empties the log, so that only a request for changes sent from now on ends the wait.
    TakeLog();
    client_->StepUntil([&] { return Logged("changes?offset=") > 0; });
  };
  Launch();
  await_polling();
  Reach("780");
  earn_gems("discord");
  // The new balance came with the polled changes; the whole profile was not fetched again.
  EXPECT_EQ(Logged("Refreshing player profile"), 0);

  client_->Get<IGameStateService>().StartBattle(SilentBattle());
  Reach("Back to the menu");
  client_->Click("Back to the menu");
  // The battle has replaced the menu, so polling must have begun again before the second reward
  // can show.
  await_polling();
  earn_gems("twitch");
}

TEST_F(LaunchTest, WhenNoSavedAccountWorksANewOneIsMade) {
  Launch({.player = "deletion"});
  Reach("Keep my account");
  // A copy, because the next line overwrites the list that it comes from.
  const ProfileConfig doomed = client_->Get<IGameConfig>().Current().profiles.at(0);
  // Neither account exists on the server. Both are tried, the player reads of it once, and the new
  // account joins them in the list, which makes three.
  client_->Get<IGameConfig>().Change().profiles = {{"a", "stale"}, {"b", "forged"}};
  Launch();
  Reach("Not signed in");
  EXPECT_THAT(client_->TakeErrors(), SizeIs(1));
  client_->Click("Continue");
  ReachBattle();
  EXPECT_THAT(client_->Get<IGameConfig>().Current().profiles, SizeIs(3));

  client_->Get<IGameConfig>().Change().profiles = {doomed};
  LaunchAndHold();
  // The deletion was due in about nine days, so a hundred days later the account is gone. The
  // clock must move while the game is held, before the login.
  client_->SetWallClock(ManualTime().Now() + 100 * 24h);
  ReachBattle();
  EXPECT_THAT(*ReadFile(settings_file_), Not(HasSubstr(doomed.authentication_token)));
}

TEST_F(LaunchTest, WhateverTheBackendDoesTheLaunchSaysSoAndSucceedsOnceItIsBack) {
  // A fault without a path strikes every request, one with a path just that step of the launch.
  // The last row sends valid JSON that lacks all fields, as opposed to an answer that is nonsense
  // throughout.
  const std::pair<Fault, const char*> cases[] = {
      {{Fault::Refused}, "No connection"},
      {{Fault::ErrorPage}, "Server trouble"},
      {{Fault::Error}, "Back soon"},
      {{Fault::Nonsense}, "Something went wrong"},
      {{Fault::CutOff, "/login"}, "No connection"},
      {{Fault::Refused, "/card-database"}, "No connection"},
      {{Fault::SessionExpired, "/players/v4/me/"}, "Not signed in"},
      {{.kind = Fault::Nonsense, .path = "/players/v4/me/", .body = "{}"}, "Something went wrong"},
  };
  for (const auto& [fault, title] : cases) {
    SCOPED_TRACE(title + fault.path);
    LaunchAndHold();
    client_->Tolerate("");
    {
      const Subscription broken = SwitchOn(fault);
      // The message must come back after each "Continue". One try would not show that the launch
      // can fail repeatedly and still be repeated.
      for (int attempt = 0; attempt < 4; ++attempt) {
        Reach(title);
        client_->Click("Continue");
      }
      EXPECT_FALSE(Shows("To war"));
    }
    PressOnTo("Rowan");
  }
}

TEST_F(LaunchTest, WhatThePlayerCanDoWithoutHoldsNobodyAndComesOnceItCan) {
  LaunchAndHold();
  client_->Tolerate("server-maintenance");
  // Gathers the faults, so that Clear() below ends them all at one moment.
  Subscriptions broken;
  for (const char* const path : {"/restoration-tokens", "/device-configs", "/remote-config", "/store/"}) {
    broken.Add(SwitchOn({.kind = Fault::Error, .path = path}));
  }
  Reach("Rowan");
  client_->StepFor(10s);
  EXPECT_FALSE(Shows("Back soon"));
  const auto has_clans = [&] {
    return PresentValue(IsSwitchedOn(client_->Get<IConfigService>(), "/clans/isEnabled")) == true;
  };
  // Proves that the faults have struck. Otherwise the wait after Clear() would end at once and
  // show nothing.
  EXPECT_FALSE(has_clans() || HasArrived(InitFlags::Store));

  broken.Clear();
  const auto has_all = [&] {
    return HasArrived(InitFlags::Store) && !PresentValue(Repository().DeviceConfigs()).value()->configs.empty() &&
           !client_->Get<IGameConfig>().Current().restoration_token.empty();
  };
  client_->StepUntil([&] { return has_clans() && has_all(); });
  // Only what had failed is fetched again: the login and the live events, which had worked, are
  // not repeated.
  EXPECT_EQ(Logged("Init::Logging player in..."), 1);
  EXPECT_EQ(Logged("Init::Fetching live events data."), 1);
}

TEST_F(LaunchTest, ServicesThatDoNotAnswerHoldUpNothingThatThePlayerWaitsFor) {
  LaunchAndHold();
  client_->Tolerate("network_error");
  Subscriptions silent;
  for (const char* const path : {"/store/", "/live-events/", "/training-cages/", "/customisation/", "/casual-clans/",
                                 "/notifications/", "/messages/", "/iron-source/", "/ad-config", "/friendly-pvp",
                                 "/track", "/device-configs", "/restoration-tokens"}) {
    // An hour is far longer than the test runs, so these requests stay open throughout instead of
    // failing.
    silent.Add(SwitchOn({.kind = Fault::Slow, .path = path, .delay = 1h}));
  }
  Reach("Rowan");
  // A press in the menu must get its answer while the silent requests are still pending, so they
  // may not block the way for others.
  const Recording press(client_->Get<ITamsicApi>().Player().ChangeName({"Scoundrel"}));
  client_->StepUntil([&] { return press.HasEnded(); });
  EXPECT_FALSE(press.error);
  EXPECT_EQ(Logged("transferred the last"), 0) << "It has waited until the silent ones were given up.";
}

TEST_F(LaunchTest, SettingsThatCannotBeReadAreReadAgainAfterTheDismissal) {
  // A directory in place of the file makes reading fail. Removing it leaves no settings at all,
  // with which the game can start.
  create_directories(settings_file_);
  Launch();
  client_->Tolerate("tams.cfg");
  Reach("Something went wrong");
  remove(settings_file_);
  PressOnTo("Rowan");
}

TEST_F(LaunchTest, WhenTheGameCannotEvenBeginTheSplashSaysWhyAndTriesAgain) {
  const std::filesystem::path server_file = home_.Path() / "private/localServer.json";
  // The directory stands where the server expects its saved world, so the game fails before it can
  // show its own errors.
  create_directories(server_file);
  Launch();
  Reach("The game cannot start");
  EXPECT_THAT(client_->TakeErrors(), ElementsAre(HasSubstr("'Entry'")));
  // The splash names the file, so that the player knows what to remove.
  EXPECT_THAT(client_->TextOf("causeText"), HasSubstr(server_file));
  // Whoever runs the engine learns of the failed start as an exception, although the splash
  // already shows it.
  EXPECT_THROW(client_->GetEngine().Run(), std::exception);
  remove(server_file);
  client_->Click("Try again");
  Reach("Rowan");
}

TEST_F(LaunchTest, ALocalServerThatNobodyUsesStopsNoLaunch) {
  create_directories(home_.Path() / "private/localServer.json");
  // The player is sent to another cluster, so the unreadable file must not matter. He reads that
  // this cluster does not answer, not that the game cannot start.
  Launch({.config_overrides = {{R"({"defaultCluster":"far","clusters":{"far":{"api":"http://127.0.0.1:1"}}})"}}});
  client_->Tolerate("");
  Reach("No connection");
}

TEST_F(LaunchTest, WhoeverPlaysInADamagedWorldReadsWhatHasBecomeOfIt) {
  const std::filesystem::path file = home_.Path() / "private/localServer.json";
  LaunchIntoMenu();
  Server().Take(Shortcut::GivePacks);
  // The client must be gone before the file is damaged, so that the two do not write to it at
  // once.
  client_.reset();
  WriteFile(file, "?");
  Launch({.config_overrides = {{R"({"defaultCluster":"far","clusters":{"far":{"api":"http://127.0.0.1:1"}}})"}}});
  client_->Tolerate("");
  Reach("No connection");
  // The local world is not played in this launch, so its damage is not mentioned.
  EXPECT_FALSE(Shows("Your saved game was damaged"));
  client_.reset();

  // Damages the file anew, so that this launch finds the same state whatever the one before did
  // with it.
  WriteFile(file, "?");
  Launch();
  Reach("Your saved game was damaged");
  EXPECT_TRUE(Shows("The game goes on from its last copy. Only what you did at the very end may be missing."));
  PressOnTo("To war");
  // The notice belongs to one launch. Now the repaired world opens straight into the menu.
  LaunchIntoMenu();
}

TEST_F(LaunchTest, TheLoginWaitsForTheAccountRetrievalAndTheProfileForConsent) {
  // One object answers for both services. The test decides when each question is settled by
  // yielding to its subject.
  struct Questions final : FakeAccounts, IConsentService {
    Ref<Scene> ShowAccountRetrieval() override {
      // Loads a scene under "Entry", so that OpenScenes() tells whether the question is still
      // open. It needs scenes, which can be set only once there is a client.
      return scenes->LoadAtOnce("BattleReconnect", {.parent = scenes->Find("Entry")});
    }
    Observable<Unit> AccountRetrievalDone() const override { return retrieved; }
    Observable<Unit> Initialise() override { return consented; }
    bool IsEnabled() const override { return true; }
    void ShowFirstLayer() override {}
    Observable<bool> GdprConsent() const override { return Return(true); }
    Observable<bool> GoogleAdsConsent() const override { return Return(true); }

    Scenes* scenes = nullptr;
    // Keeps the last value, so that one who subscribes after the answer still gets it.
    LastValueSubject<Unit> retrieved, consented;
  } questions;
  is_attended_ = true;
  LaunchAndHold();
  questions.scenes = &client_->Get<Scenes>();
  const Subscription accounts = Replace<IAccountService>(questions), consent = Replace<IConsentService>(questions);
  // The cards need no login, so their arrival shows that the launch is moving while the account
  // question is open.
  client_->StepUntil([&] { return HasArrived(InitFlags::CardDatabase); });
  EXPECT_THAT(OpenScenes(), Contains("BattleReconnect"));
  EXPECT_EQ(Logged("Init::Creating restore token."), 0);

  questions.retrieved.Yield({});
  client_->StepUntil([&] { return HasArrived(InitFlags::Store) && Logged("Init::Consent flow") > 0; });
  EXPECT_THAT(OpenScenes(), Not(Contains("BattleReconnect")));
  // The sum is zero only if neither was fetched: both wait for consent, while the store needs just
  // the login.
  EXPECT_EQ(Logged("Fetching player profile") + Logged("Init::Fetching ad config."), 0);
  questions.consented.Yield({});
  ReachBattle();
  // The client is a member and would outlive questions, which is local, so it goes while the
  // object it calls still exists.
  client_.reset();
}

TEST_F(LaunchTest, BlockingForAllWaitsForTheBackgroundTooAndLeavesItsFailuresToTheCaller) {
  LaunchIntoMenu();
  client_->Tolerate("server-maintenance");
  const Subscription broken = SwitchOn({.kind = Fault::Error, .path = "/ad-config"});
  // The argument makes the caller wait for the background work too. Then a failed ad config ends
  // his request with an error, where an ordinary launch lets the player into the menu.
  const Recording start(client_->Get<IGameInitialiser>().InitialiseGame(true));
  client_->StepUntil([&] { return start.HasEnded(); });
  EXPECT_TRUE(start.error);
}

TEST_F(LaunchTest, WhoTakesHisDeviceForAWeakOneGetsItsLayoutsAtOnceAndFromThenOn) {
  LaunchIntoMenu();
  GoToBattle();
  ReachBattle();
  const auto drifts = [&] { return client_->IsShown("drift"); };
  EXPECT_TRUE(drifts());
  client_->Get<GameStateRepository>().DeviceConfigUserOverride().OnNext("low");
  // Asked without a step in between, so the layout must change within the call itself.
  EXPECT_FALSE(drifts());
  LeaveBattle();

  LaunchIntoMenu();
  // The choice was made in the last launch, so a score of zero shows that it was kept.
  EXPECT_EQ(PresentValue(client_->Get<IDeviceConfigService>().DeviceScore()), 0);
}

TEST_F(LaunchTest, TheLayersOfTheConfigurationAreTheServicesThemselves) {
  LaunchAndHold();
  // The map sorts by weight, which puts the layers in a fixed order whatever order the container
  // lists them in. The pointers are borrowed and hold only while the client lives.
  std::map<int, IConfigProvider*> by_weight;
  for (const auto& provider : client_->Get<Scenes>().Find("Entry")->GetContainer().All<IConfigProvider>()) {
    by_weight[provider->ConfigurationWeight()] = provider.get();
  }
  using testing::Key;
  EXPECT_THAT(by_weight, ElementsAre(Key(0), Key(25), Key(40), Key(50), Key(100), Key(110)));
  // Compares addresses after a cast from one interface to the other: the layer must be the very
  // service that the game uses, not a second instance with a state of its own.
  EXPECT_EQ(dynamic_cast<IFtueService*>(by_weight[100]), &client_->Get<IFtueService>());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
