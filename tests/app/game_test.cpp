/*
 * Drives the whole client through launches, battles, pauses and restarts on a simulated clock, and
 * judges it by what a player would see and hear as well as by its log. GameTest starts the client
 * and collects the log, while RunningGameTest reads the runner's steps and the playing sounds out
 * of it. Reading the log empties it, so a test takes the steps once to forget what came before and
 * again to check what its own actions caused. A test may launch several times: the client is then
 * a new one, but its home folder stays, which is how saved state is examined. Errors that a test
 * provokes have to be taken with TakeErrors(), or they fail it.
 */
#include <set>

#include "api/i_items_api.h"
#include "api/i_tamsic_api.h"
#include "api/i_wildcard_api.h"
#include "assets/downloaded_assets.h"
#include "engine/animation/animation.h"
#include "engine/audio/audio_mixer.h"
#include "engine/audio/audio_source.h"
#include "engine/content/assets.h"
#include "engine/controls/button.h"
#include "engine/device/lifecycle.h"
#include "engine/localisation/text_tables.h"
#include "engine/routines/routine_runner.h"
#include "engine/scene/stage.h"
#include "engine/scene/template.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/localise.h"
#include "engine/ui/text.h"
#include "foundation/audio/audio_event.h"
#include "foundation/config/config_layers.h"
#include "foundation/files/i_debug_traffic_serialiser.h"
#include "foundation/helpers/i_platform_store_service.h"
#include "foundation/requests/i_http_request.h"
#include "foundation/requests/i_loading_counter.h"
#include "foundation/scenes/i_asset_loader.h"
#include "foundation/texts/localised_text.h"
#include "foundation/views/state_animation.h"
#include "game/settings/i_game_config.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "game/state/i_network_time_service.h"
#include "ui/controls/localised_countdown.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

namespace fs = std::filesystem;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::Not;
using testing::StartsWith;

class RunningGameTest : public GameTest {
 protected:
  static bool IsBattleMusic(const std::string& sound) { return sound.starts_with("music/battle"); }

  // The steps that the runner has told the error service since the last call.
  std::vector<std::string> TakeSteps() {
    // This empties the whole log, so lines of other origin are lost to a later Logged() or
    // TakeLog(). The prefix "GameRunner::" has 12 characters: in "GameRunner::Start KVs:" the
    // first blank is at 17, and the 17 - 12 = 5 characters from 12 on give "Start".
    std::vector<std::string> steps;
    for (const std::string& line : TakeLog()) {
      if (line.starts_with("GameRunner::") && line.find(" KVs:") != line.npos) {
        steps.push_back(line.substr(12, line.find(' ') - 12));
      }
    }
    return steps;
  }

  std::vector<std::string> Playing() const { return client_->Get<AudioMixer>().Playing(); }
  IGameStateService& GameState() const { return client_->Get<IGameStateService>(); }
};

TEST_F(RunningGameTest, LeadsFromTheSplashOverTheLoadingScreenToTheMenuWithoutABlankFrame) {
  Launch();
  EXPECT_THAT(OpenScenes(), ElementsAre("Splash"));
  std::set<std::string> seen;
  // The expectation stands inside the condition, so it is checked again each time StepUntil asks,
  // not just at the end. The wait ends with the first sound.
  client_->StepUntil([&] {
    EXPECT_TRUE(Shows("To war") || client_->PixelAt(135, 345).blue > 100) << "the gem of the crest";
    for (const std::string& text : client_->Texts()) seen.insert(text);
    return !Playing().empty();
  });
  EXPECT_THAT(seen, IsSupersetOf({"TAMSIC", "Opening the gates", "TIP", "To war"}));
  EXPECT_THAT(OpenScenes(), ElementsAre("Entry", "LoadingScene", "GameMain"));
  EXPECT_THAT(TakeSteps(), ElementsAre("initialise", "Start", "Init-enter", "Init-exit", "Game-enter"));

  // The menu is already there, so this request must not lead to a step. The steps of the launch
  // were taken above and cannot blur the result.
  GameState().StartFrontend();
  client_->StepFor(1s);
  EXPECT_THAT(TakeSteps(), IsEmpty());
}

TEST_F(RunningGameTest, ThePlayerCallsASearchOffThenGoesToTheBattleAndBack) {
  LaunchIntoMenu();
  const Recording options(GameState().BattleSceneStartOptions());
  // An hour's delay keeps the search open for as long as the test needs; it ends when the
  // subscription is disposed of.
  Subscription slow = SwitchOn({.kind = Fault::Slow, .path = "/find-match", .delay = 1h});
  GoToBattle();
  const std::string first_tip = client_->TextOf("hintText");
  EXPECT_EQ(client_->TextOf("loadingText"), "Seeking an opponent");
  // The button to cancel comes late: after 49 steps of 100 ms, 4.9 s, it must still be hidden, and
  // after 4 more, at 5.3 s, it must be there to click.
  client_->Step(49, 100ms);
  EXPECT_FALSE(client_->IsShown("Cancel"));
  client_->Step(4, 100ms);
  client_->Click("Cancel");
  client_->Step(10, 1s);
  EXPECT_THAT(OpenScenes(), ElementsAre("Entry", "LoadingScene", "GameMain"));

  // Forgets the launch and the cancelled search, so that the list at the end begins with the
  // second attempt.
  TakeSteps();
  GoToBattle();
  EXPECT_THAT(client_->TextOf("hintText"), testing::AllOf(Not(IsEmpty()), Not(first_tip)));
  // With the fault gone the search can be answered, and the same attempt goes on into the battle.
  slow.Dispose();
  // Stops at the first moment of battle music, when the menu's music must still be heard because
  // the two overlap. Three seconds after the battle is reached, the menu's music must be gone.
  client_->StepUntil([&] { return std::ranges::count_if(Playing(), IsBattleMusic) > 0; });
  EXPECT_THAT(Playing(), Contains("music/menu"));
  ReachBattle();
  EXPECT_THAT(OpenScenes(), ElementsAre("Entry", "LoadingScene", "Battle", testing::StartsWith("environments/")));
  EXPECT_EQ(options.values.back()->deck_name, "deck_war");
  client_->Step(3, 1s);
  EXPECT_THAT(Playing(), Contains(testing::Truly(IsBattleMusic)));
  EXPECT_THAT(Playing(), Contains(testing::AnyOf("sounds/wind", "sounds/fire")));
  EXPECT_THAT(Playing(), Not(Contains("music/menu")));

  LeaveBattle();
  // Leaving clears the start options, so a battle that is over cannot be mistaken for one to
  // begin.
  EXPECT_EQ(options.values.back(), nullptr);
  client_->Step(3, 1s);
  EXPECT_THAT(Playing(), ElementsAre("music/menu"));
  EXPECT_THAT(TakeSteps(), ElementsAre("Frontend_Exit", "Battle_Enter", "Battle_Exit", "Game-enter"));
}

TEST_F(RunningGameTest, OfRequestsDuringAChangeTheNewestCountsAndNoChangeLeavesAnythingBehind) {
  LaunchIntoMenu();
  client_->Step(200);  // until all pools are full
  // The counts to compare with at the end, when the client is back in the menu after the same 200
  // steps.
  const int objects = Referable::LiveCount(), routines = RoutineRunner::RunningCount();
  TakeSteps();
  const Shared<BattleStartOptions> second = SilentBattle();
  // The first request begins a change, and the other three arrive before it is done. Each replaces
  // the one waiting, so the steps show the reconnect entered and left and then a single battle,
  // with no return to the menu between them.
  GameState().StartBattleReconnect();
  GameState().StartFrontend();
  GameState().StartBattle(std::make_shared<BattleStartOptions>());
  GameState().StartBattle(second);
  Reach("Back to the menu");
  // A new recording receives the current value at once, so a single entry here means that the
  // options in force are those of the last request.
  EXPECT_THAT(Recording(GameState().BattleSceneStartOptions()).values, ElementsAre(second));
  EXPECT_THAT(TakeSteps(),
              ElementsAre("Frontend_Exit", "BattleReconnect_Enter", "BattleReconnect_Exit", "Battle_Enter"));
  GameState().StartFrontend();
  Reach("To war");
  client_->Step(200);
  EXPECT_LE(Referable::LiveCount(), objects) << "The pools may hold less in reserve.";
  EXPECT_EQ(RoutineRunner::RunningCount(), routines);
}

TEST_F(RunningGameTest, ABattleThatCannotBeLoadedLeavesTheMenuAndCanBeAskedForAgain) {
  // Works on a copy of the content, because the scene's file is moved away and back while the
  // packaged content must stay whole for other tests.
  const TemporaryFolder content;
  fs::copy(Folders::Find().packaged, content.Path(), fs::copy_options::recursive);
  fs::rename(content.Path() / "scenes/Battle.xml", content.Path() / "away");
  Launch({}, content.Path());
  Reach("To war");
  GameState().StartBattle(nullptr);
  client_->Step(10);
  EXPECT_THAT(client_->TakeErrors(), Contains(HasSubstr("Unknown scene 'Battle'")));
  // The click works only if the menu is still usable after the failed change.
  client_->Click("nextScreen");

  fs::rename(content.Path() / "away", content.Path() / "scenes/Battle.xml");
  // Now the scene is found, so the launch of the battle gets further and stumbles over the null
  // options instead. That is a different error, and the battle itself offers the way back.
  GameState().StartBattle(nullptr);
  Reach("Back to the menu");
  EXPECT_THAT(client_->TakeErrors(), ElementsAre(HasSubstr("battleStartOptions is not set")));
  client_->Click("Back to the menu");
  Reach("To war");
}

TEST_F(RunningGameTest, TheSwitchesMuteAndAreTheSameAtTheNextLaunch) {
  // Renders 4000 samples straight from the mixer and returns the highest. Each call also moves the
  // mixer on, which the discarded call below relies on.
  const auto loudest = [&] {
    std::vector<float> samples(4000);
    client_->Get<AudioMixer>().Render(samples);
    return std::ranges::max(samples);
  };
  LaunchIntoMenu();
  client_->Step(2, 1s);
  EXPECT_GT(loudest(), 0.01f);
  client_->Get<GameStateRepository>().MusicEnabled().OnNext(false);
  client_->Get<GameStateRepository>().SfxEnabled().OnNext(false);

  // The second client has the switches only from the files of the first.
  LaunchIntoMenu();
  client_->Step(2, 1s);
  loudest();  // the gain glides
  // Muting acts on the loudness and not on the playback: the music still counts as playing while
  // the samples are zero.
  EXPECT_THAT(Playing(), Contains("music/menu"));
  EXPECT_EQ(loudest(), 0);
  client_->Get<GameStateRepository>().SfxEnabled().OnNext(true);
  // The music is still off, so what is heard now can only be the sound of the click.
  client_->Click("nextScreen");
  EXPECT_GT(loudest(), 0.01f);
}

TEST_F(RunningGameTest, TheTimeOfLeavingIsOnDiscAfterAPauseAndCountsAtTheNextStart) {
  LaunchIntoMenu();
  const Instant start = Instant::Parse("2026-01-01T12:00:00Z");
  client_->SetWallClock(start - 1h);
  client_->SetPaused(true);
  // Reads the file while the client still runs, since a paused app may be ended without another
  // chance to save.
  EXPECT_THAT(*ReadFile(home_.Path() / "private/tams.cfg"), HasSubstr(ToText((start - 1h).UnixSeconds())));
  client_->SetPaused(false);

  client_->SetWallClock(start - 2h);
  client_->Get<Lifecycle>().Quit();
  client_->Step();
  LaunchIntoMenu();
  // Two hours are 7200 s, and the pattern takes 7200 to 7599 to leave room for the time the launch
  // itself needs. Had the time of the earlier pause counted, it would be about 3600.
  EXPECT_THAT(TakeLog(), Contains(testing::ContainsRegex("timeSinceLastInForeground: 7[2-5][0-9][0-9]$")));
}

TEST_F(RunningGameTest, ARestartAtAnyMomentOfTheLaunchArrivesInTheMenuWithTheSettings) {
  LaunchIntoMenu();
  client_->StepFor(3s);  // until all cards lie in their lists
  const std::size_t alive = Referable::LiveCount();
  client_->Get<IGameConfig>().Change().player_name = "Ann";
  // Each restart cuts the launch before it short, after 1 frame, then 2, up to 23, so that the
  // interruptions fall on different stages of it.
  for (int frames = 1; frames < 24; ++frames) {
    client_->GetEngine().RequestRestart();
    client_->Step(frames);
  }
  Reach("To war");
  EXPECT_EQ(client_->Get<IGameConfig>().Current().player_name, "Ann");
  // The count must come back to exactly the earlier one. It gets up to 10 s, as the cards are
  // still being laid into their lists when the menu appears.
  client_->StepUntil([&] { return Referable::LiveCount() == alive; }, 10s);
}

TEST_F(RunningGameTest, WhatThePlayerDoesOnTheLocalServerIsThereAtTheNextLaunch) {
  Launch();
  Reach("12,450");
  const Recording purchase(client_->Get<ITamsicApi>().Items().Buy({"COINS_POUCH", 1}));
  client_->StepUntil([&] { return purchase.HasEnded(); });

  Launch();
  Reach("To war");
  // The pouch brought 500 coins: 12,450 before the purchase, 12,950 after the new launch.
  EXPECT_THAT(client_->Texts(), IsSupersetOf({"Rowan", "13", "12,950", "755"}));
}

TEST_F(RunningGameTest, TheBackKeyCallsTheSearchForABattleOff) {
  LaunchIntoMenu();
  const Subscription endless = SwitchOn({.kind = Fault::Slow, .path = "/find-match", .delay = 1h});
  GoToBattle();
  // This early press must neither end the search nor be kept for later; the one after the button
  // appears calls it off.
  client_->Back();  // before it can be cancelled
  client_->StepUntil([&] { return client_->IsShown("cancelButton"); });
  client_->Back();
  Reach("To war");
  client_->StepFor(1s);
  EXPECT_TRUE(client_->IsUsable("To war")) << "and nobody asks whether to quit";
  EXPECT_FALSE(Shows("Leaving?"));
}

TEST_F(RunningGameTest, ABrokenOverrideIsLoggedAndTheLogFollowsTheConfiguration) {
  Launch({.config_overrides = {{"{oops"}}});
  Reach("Battle");
  EXPECT_THAT(client_->TakeErrors(), ElementsAre(StartsWith("Error parsing overrides: ")));
  // The broken document also costs the fixture's own "debug" setting, so the runner's later steps
  // are not logged until the overrides are set anew below, without a restart.
  EXPECT_THAT(TakeSteps(), ElementsAre("initialise"));

  client_->Get<ConfigLayers>().SetOverrides({R"({"debug":true})"});
  GameState().StartBattleReconnect();
  EXPECT_THAT(TakeSteps(), ElementsAre("Frontend_Exit", "BattleReconnect_Enter"));
}

TEST_F(RunningGameTest, ComingBackRefreshesTheNetworkTime) {
  struct NetworkTime final : INetworkTimeService {
    Instant Date() const override { return {}; }
    bool IsServerTime() const override { return false; }
    void Refresh() override { ++refreshes; }
    int refreshes = 0;
  } time;
  LaunchIntoMenu();
  const Subscription bound = Replace<INetworkTimeService>(time);
  client_->SetPaused(true);
  EXPECT_EQ(time.refreshes, 0);
  client_->SetPaused(false);
  EXPECT_EQ(time.refreshes, 1);
}

TEST_F(RunningGameTest, ServicesThatNobodyUsesYetCanBeMade) {
  LaunchIntoMenu();
  EXPECT_NE(client_->Get<HttpRequestFactory>().Create(), client_->Get<HttpRequestFactory>().Create());
  // Making the service is the test here: a missing or circular dependency would show itself in
  // Get().
  client_->Get<ILoadingCounter>();
  client_->Get<IDebugTrafficSerialiser>();
  client_->Get<IAssetLoader>();
  client_->Get<IWildcardApi>();
  client_->Get<IPlatformStoreService>();
}

TEST_F(RunningGameTest, EveryWidgetLoadsAndEverySoundIsHeardWithoutClipping) {
  LaunchIntoMenu();
  Assets& assets = client_->Get<Assets>();
  const fs::path content = client_->Get<Folders>().packaged;
  for (const auto& file : ListFiles(content / "widgets", "*.xml")) {
    // Templates go by their path without the extension, so widgets/card.xml under the content
    // folder would be "widgets/card".
    const std::string name = file.lexically_relative(content).replace_extension();
    if (name != "widgets/theme") client_->Find("menu").AddCopy(*assets.Get<Template>(name));
  }
  client_->Step();

  for (const AudioEvent& event : assets.Get<AudioEventMapping>("tables/audioEvents")->id_to_audio_event) {
    for (const AudioEventAction& action : event.actions) {
      for (const auto& sound : action.audio_clips) {
        // The bounds are for the peak of each clip: above 0.05 it can be heard, and below 1 it
        // stays short of full scale.
        EXPECT_THAT(std::ranges::max(sound->Samples()), testing::AllOf(testing::Gt(0.05f), testing::Lt(1)))
            << sound->name;
      }
    }
  }
}

TEST_F(RunningGameTest, WhatALayoutLeavesOutIsSkippedWithoutAWord) {
  LaunchIntoMenu();
  TakeLog();
  // Each Ref makes a fresh component that has none of the parts it usually works with. The calls
  // must pass over what is absent, without a crash or a line in the log.
  Ref<LocalisedText>()->SetLocalisedText("OBJECTIVES");
  Ref<LocalisedText>()->SetUnlocalisedText("Ada");
  client_->Get<ILocalisationHelper>().SetLocalisedText(*Ref<Text>(), "OBJECTIVES");
  Ref<Localise>()->SetKey("OBJECTIVES");
  Ref<LocalisedCountdown>()->SetDeadline({}, true);
  Ref<DownloadedSprite>()->SetAsset("nobody", AssetType::CharacterImage);
  Ref<Animation>()->Play("deal");
  Ref<StateAnimation>()->SetAnimationState(1);
  EXPECT_FALSE(Ref<StateAnimation>()->IsStateInProgress());
  Ref<AudioSource>()->Play();
  Ref<Button>()->Select();
  EXPECT_TRUE(Ref<Button>()->IsUsable());
  EXPECT_EQ(Ref<Canvas>()->GetCamera(), nullptr);
  EXPECT_GT(Ref<Camera>()->GetProjection().matrix.x.x, 0);
  client_->Step(3);
  std::vector<std::string> log = TakeLog();
  std::erase_if(log, [](const std::string& line) { return line.starts_with("AssetDownloadService: "); });
  EXPECT_THAT(log, IsEmpty()) << "but for the menu's art, which still arrives";
}

TEST_F(RunningGameTest, EveryReferenceInTheContentIsClear) {
  LaunchAndHold();
  const fs::path content = client_->Get<Folders>().packaged;
  // Holds the prepared scenes until the test ends.
  Subscriptions prepared;
  for (const char* const bundle : {"", "AssetBundles/additional", "AssetBundles/additionalscenes"}) {
    // A bundle must be open before its scenes are prepared. It goes by the last part of its path,
    // "additional" for the first.
    if (*bundle) client_->Get<Assets>().OpenBundle(fs::path(bundle).filename().native());
    const fs::path scenes = content / bundle / "scenes";
    for (const auto& file : ListFiles(scenes, "*.xml")) {
      const fs::path name = file.lexically_relative(scenes).replace_extension();
      client_->Get<Scenes>().Prepare(name.native()).AddTo(prepared);
    }
  }
  const std::set<std::string> of_data{"art",   "AssetBundles", "clips",  "fonts",  "LiveAssets",
                                      "music", "scenes",       "sounds", "tables", "texts"};
  for (const fs::path& file : ListFiles(content, "*.xml")) {
    const fs::path name = file.lexically_relative(content).replace_extension();
    // The first part of the path decides: "tables/audioEvents" begins with "tables" and is
    // skipped, as it is no template.
    if (of_data.contains(*name.begin()) || name == "widgets/theme") continue;
    if (name.parent_path().filename() == "materials") continue;
    client_->Get<Assets>().Get<Template>(name.native());
  }
  client_->Step(3);
  // Nothing has taken the log since the launch, so this covers the scenes and templates alike. An
  // ambiguous or unmatched reference leaves one of these two phrases.
  EXPECT_EQ(Logged("lie equally near") + Logged("finds only"), 0);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
