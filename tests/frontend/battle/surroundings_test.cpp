/*
 * Checks what surrounds a battle: which environment scene a theme or faction picks, how that scene
 * comes and goes, and which audio events go with the fight. The choice is tested on a plain table
 * without a game. The scene tests call Open to build the stage, then Load to start the loading
 * routine, and loading_ tells when to look. The music tests need no stage, only a container that
 * injects a recording audio service.
 */
#include <set>

#include "assets/install.h"
#include "engine/content/assets.h"
#include "engine/random/random.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/stage.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/install.h"
#include "frontend/battle/battle_environment.h"
#include "frontend/battle/battle_music.h"
#include "frontend/battle/battle_theme_definition.h"
#include "frontend/battle/board/install.h"
#include "platform/device_config_switch.h"
#include "platform/i_device_config_service.h"
#include "support/log_book.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// An entry here has either an id or a faction, so a test can tell which of the two led to it.
// Vharn has two entries, which leaves something to chance.
BattleThemeDefinition Themes() {
  BattleThemeDefinition themes;
  themes.default_value = {.environment_scene_name = "plains"};
  themes.definitions = {{.id = "gala", .environment_scene_name = "arena"},
                        {.environment_scene_name = "fjord", .faction = Faction::Vharn},
                        {.environment_scene_name = "pyre", .faction = Faction::Vharn}};
  return themes;
}

TEST(BattleThemes, AThemeGoesBeforeTheFactionAndNoThemeOrFactionAsksForNothing) {
  const BattleThemeDefinition themes = Themes();
  Random random(3);
  const auto choose = [&](const char* id, Faction faction) {
    return themes.GetEnvironmentOrDefault(id, faction, random).environment_scene_name;
  };
  EXPECT_EQ(choose("gala", Faction::Vharn), "arena");
  // The id is matched with its case, so "Gala" is unknown, and Grukk has no entry; what remains is
  // the default.
  EXPECT_EQ(choose("Gala", Faction::Grukk), "plains");
  EXPECT_EQ(choose("", Faction::Invalid), "plains");
  std::set<std::string> chosen;
  // The draws share one generator, captured by reference, so its state moves on between battles.
  // The fixed seed makes the outcome repeatable.
  for (int battle = 0; battle < 40; ++battle) chosen.insert(choose("", Faction::Vharn));
  EXPECT_THAT(chosen, ElementsAre("fjord", "pyre"));
}

class EnvironmentTest : public StageTest {
 protected:
  EnvironmentTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      game.ComponentsOf(InstallAssets);
      game.ComponentsOf(InstallControls);
      InstallBattleBoard(game);
      game.Components<BattleEnvironment, DeviceConfigSwitch>();
      game.Instance<IDeviceConfigService*>(&device_);
      game.Instance<IGameLogger*>(&log_);
    };
  }

  void Open(std::string_view themes = "tables/battleThemes") {
    StageTest::Load(Format(R"(<include file="battle/camera"/>
        <object name="rounds"><BattleEnvironment battleThemeDefinition="{0}" plainLight="light"/>
          <object><Canvas mode="World" camera="worldCamera"/><include file="battle/table"/></object></object>)",
                           themes));
    Client().Step();
  }
  // Hides StageTest::Load, hence the qualified call in Open. A second call replaces the handle, so
  // loading_ stands for the latest loading only.
  void Load(std::string_view theme, Faction faction, std::string_view name = "rounds") {
    auto& environment = The<BattleEnvironment>(name);
    loading_ = environment.Routines().Start(environment.InitialiseEnvironment(std::string(theme), faction));
  }
  // The scenes that lie within that of the test.
  std::vector<std::string> Surroundings() {
    std::vector<std::string> names;
    for (const SceneObject* const top : Get<Stage>().Tops()) {
      // The prefix "environments/" is 13 characters long, so "environments/Plains" becomes
      // "Plains".
      if (top->Name().starts_with("environments/")) names.push_back(top->Name().substr(13));
    }
    return names;
  }

  struct Device final : IDeviceConfigService {
    Observable<std::optional<DeviceConfig>> Config() const override { return Never<std::optional<DeviceConfig>>(); }
    Observable<std::optional<float>> DeviceScore() const override { return score; }

    BehaviourSubject<std::optional<float>> score{{}};
  };

  LogBook log_;
  Device device_;
  RoutineHandle loading_;
};

TEST_F(EnvironmentTest, EveryThemeHasItsSurroundingsAndTheNextOneTakesTheirPlace) {
  Open();
  for (const BattleThemeDefinitionItem& item :
       Get<Assets>().Get<BattleThemeDefinition>("tables/battleThemes")->definitions) {
    // Nothing is destroyed between two rounds, so finding exactly one scene shows that the new one
    // has replaced the old.
    Load(item.id, item.faction);
    Client().StepUntil([&] { return loading_.HasEnded(); });
    EXPECT_THAT(Surroundings(), ElementsAre(item.environment_scene_name.substr(13)));
    EXPECT_EQ(The<BattleEnvironment>("rounds").AudioEvent(), item.audio_event);
  }
  The<BattleEnvironment>("rounds").DestroyEnvironment();
  Client().Step();
  EXPECT_THAT(Surroundings(), IsEmpty());
}

TEST_F(EnvironmentTest, NothingDriftsThroughTheAirOnAWeakDevice) {
  Open();
  Load("", Faction::Vharn);
  Client().StepUntil([&] { return loading_.HasEnded(); });
  EXPECT_TRUE(Object("drift").IsActive()) << "before anything is known of the device";
  constexpr float fits_no_class = 2147483648.0F;
  // Each score turns the expected state round (off, on, off, on), so no check can pass on what the
  // previous one left. 0.5 counts as weak like 0, while 2147483648, one above the largest 32-bit
  // signed int, leaves the drift on.
  for (const auto& [score, drifts] : {std::pair(0.0F, false), {1.0F, true}, {0.5F, false}, {fits_no_class, true}}) {
    device_.score.OnNext(score);
    EXPECT_EQ(Object("drift").IsActive(), drifts) << score;
  }
}

TEST_F(EnvironmentTest, ABattleThatIsLeftMeanwhileLeavesNothingBehind) {
  Open();
  Load("arena_gold", Faction::Invalid);
  Client().Step();
  Object("rounds").SetActive(false);
  The<BattleEnvironment>("rounds").DestroyEnvironment();
  // Thirty steps give a scene whose loading had already begun the time to arrive; it would then
  // show up among the tops.
  Client().Step(30);
  EXPECT_THAT(Surroundings(), IsEmpty());

  Object("rounds").SetActive(true);
  Load("arena_gold", Faction::Invalid);
  Client().Step();
  // This time DestroyEnvironment is not called: unloading the scene must be enough.
  Get<Scenes>().Unload("Test");
  Client().Step(30);
  EXPECT_THAT(Surroundings(), IsEmpty());
}

TEST_F(EnvironmentTest, WhatIsMissingEndsTheWaitAndIsToldOnce) {
  Write("tables/lost.xml", R"(<BattleThemeDefinition>
      <defaultValue environmentSceneName="environments/Plains"/>
      <definitions id="lost" environmentSceneName="environments/Lost"/></BattleThemeDefinition>)");
  Open("tables/lost");
  Load("lost", Faction::Invalid);
  Client().StepUntil([&] { return loading_.HasEnded(); });
  // The default scene takes the place of the one that can't be had, and the routine still ends.
  EXPECT_THAT(Surroundings(), ElementsAre("Plains"));
  // Where nobody has said what there is, the battle does without.
  Object("rounds").AddChild("bare").AddComponent<BattleEnvironment>();
  Load("lost", Faction::Invalid, "bare");
  Client().Step();
  EXPECT_TRUE(loading_.HasEnded());
  // The log is read only here, so one error is the total for both loadings.
  EXPECT_THAT(log_.Take(LogLevel::Error), testing::SizeIs(1));
}

// What is heard, by name.
struct Band final : IAudioService {
  void TriggerEvent(int id) override {
    // Ids are hashes and can't be turned back into names, so known names are hashed and compared.
    // An event outside this list goes unrecorded: an empty result only means that none of these
    // six was triggered.
    for (const char* const name : {"environment_fire", "battle_start_vharn", "battle_warlord_vharn",
                                   "battle_start_vigilar", "battle_win_vharn", "battle_lose_vigilar"}) {
      if (HashAudioEventId(name) == id) heard.emplace_back(name);
    }
  }
  // Empties the record, so that a check sees just what was triggered since the last one.
  std::vector<std::string> Take() { return std::exchange(heard, {}); }

  std::vector<std::string> heard;
};

class BattleMusicTest : public testing::Test {
 protected:
  BattleMusicTest() {
    Bindings bindings;
    bindings.Instance(&band_).As<IAudioService>();
    container_.emplace(std::move(bindings));
    container_->Inject(owner_);
  }

  struct Owner : HasNeeds {
    BattleMusic music{this};
  };
  Band band_;
  std::optional<Container> container_;
  Owner owner_;
  BattleMusic& music_ = owner_.music;
};

TEST_F(BattleMusicTest, ItBeginsWithTheSurroundingsAndGrowsOnce) {
  music_.Follow(Faction::Vharn, false);
  EXPECT_THAT(band_.Take(), IsEmpty());
  // Until now the faction was only remembered; Start plays the surroundings first and the
  // faction's opening second.
  music_.Start("environment_fire");
  EXPECT_THAT(band_.Take(), ElementsAre("environment_fire", "battle_start_vharn"));
  music_.Follow(Faction::Vharn, false);
  EXPECT_THAT(band_.Take(), IsEmpty());
  music_.Follow(Faction::Vharn, true);
  // Going back to false doesn't take the music back, and after End a further Follow is not heard.
  music_.Follow(Faction::Vharn, false);
  EXPECT_THAT(band_.Take(), ElementsAre("battle_warlord_vharn"));
  music_.End(true);
  music_.Follow(Faction::Vharn, true);
  EXPECT_THAT(band_.Take(), ElementsAre("battle_win_vharn"));
}

TEST_F(BattleMusicTest, WhoComesBackHearsItAsItIsByNow) {
  music_.Follow(Faction::Vharn, true);
  // With true given before Start, the music goes straight to the warlord's event and passes over
  // battle_start_vharn.
  music_.Start("");
  EXPECT_THAT(band_.Take(), ElementsAre("battle_warlord_vharn"));
}

TEST_F(BattleMusicTest, OneFactionHasNoMusicOfItsOwnAndNobodyHasNone) {
  music_.Start("");
  music_.Follow(Faction::Invalid, true);
  EXPECT_THAT(band_.Take(), IsEmpty());
  music_.Follow(Faction::Delvar, false);
  music_.End(false);
  // Delvar is answered with an event of vigilar. Contains leaves room for other events recorded
  // before the end.
  EXPECT_THAT(band_.Take(), testing::Contains("battle_lose_vigilar"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
