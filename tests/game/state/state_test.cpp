/*
 * Checks three parts of the game's state: which presses OnlyWhenInitComplete lets through, how
 * long WithDebugInitDelay holds a step back, and the JSON text that BattleStartOptions becomes.
 * The fixture owns the error desk, the settings and the repository and registers them through
 * install_, so a test changes and reads the very objects that the code under test works with.
 */
#include "engine/loop/clock.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_repository.h"
#include "game/state/init_operators.h"
#include "support/error_desk.h"
#include "support/memory_game_config.h"
#include "support/recording.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using enum InitFlags;

class StateTest : public StageTest {
 protected:
  StateTest() {
    install_ = [this](Installation& game) {
      game.Instance(&errors_).As<IErrorService>();
      game.Instance(&settings_).As<IGameConfig>();
      game.Instance(&repository_);
    };
    Show("");
  }

  ErrorDesk errors_;
  MemoryGameConfig settings_;
  GameStateRepository repository_;
};

TEST_F(StateTest, APressGoesAheadOnlyOnceAllOfItsDataHasArrived) {
  GameStateRepository& repository = Get<GameStateRepository>();
  Subject<int> presses;
  const Recording shop(presses | OnlyWhenInitComplete(Object("canvas"), CardDatabase | Store));
  const Recording profile(presses | OnlyWhenInitComplete(Object("canvas"), ServerProfile, WhenIncomplete::Ignore));

  // CardDatabase is only half of what shop asks for, so press 1 stops there with a report. The
  // profile lacks its flag too, but it was told to ignore that, hence one report and not two.
  repository.SetInitFlags(CardDatabase | CachedProfile);
  presses.OnNext(1);
  EXPECT_THAT(shop.values, IsEmpty());
  EXPECT_THAT(errors_.reports,
              ElementsAre(ErrorDisplay{.code = "init_not_complete", .description = "Init not complete."}));

  // Flags add up over the calls: Store joins the CardDatabase set before, so presses 2 and 3 reach
  // shop, while only press 3 comes after ServerProfile.
  repository.SetInitFlags(Store);
  presses.OnNext(2);
  repository.SetInitFlags(ServerProfile);
  presses.OnNext(3);
  presses.OnCompleted();
  EXPECT_THAT(shop.values, SizeIs(2));
  EXPECT_THAT(profile.values, SizeIs(1));
  EXPECT_THAT(errors_.reports, SizeIs(1));
  EXPECT_TRUE(shop.is_completed && profile.is_completed);
}

TEST_F(StateTest, AStepIsHeldBackByTheFirstDelayOfExactlyItsStageWhileDebugging) {
  // CardDatabase has to take the 3 of the first entry for 4, not the 9 of the second.
  settings_.current.init_delays = {{4, 3}, {4, 9}, {24, 5}, {32, -1}};
  const struct {
    bool debug;
    InitFlags stage;
    Duration delay;
  } cases[] = {{false, CardDatabase, 0s}, {true, CardDatabase, 3s}, {true, Store, 0s}, {true, Login, 0s}};
  for (const auto& [debug, stage, delay] : cases) {
    settings_.current.debug_enabled = debug;
    const Recording step(Return(1) | WithDebugInitDelay(settings_, stage));
    Duration waited = 0s;
    // A delay of 3 means three rounds. The limit of 10s ends the loop for a step that never
    // completes, and 10s matches no case.
    for (; !step.is_completed && waited < 10s; waited += 1s) Client().Step(1, 1s);
    EXPECT_EQ(waited, delay) << ToText(stage);
  }
}

TEST_F(StateTest, TheOptionsOfABattleAreStampedAndWrittenUnderTheirNames) {
  FindMatchResponse match;
  match.join_token = "j";
  const BattleStartOptions options("deck_war", match, GameMode::Ranked, true, false);
  const std::string text = ToJsonText(options);
  EXPECT_EQ(text, R"({"DeckName":"deck_war","FindMatchResponse":{"server":"","version":"","joinToken":"j",)"
                  R"("protoPort":null,"grpcPort":null,"grpcInsecure":false,"teamIndex":null},"GameMode":2,)"
                  R"("StartIndex":-1,"Reconnecting":false,"BattleTimeStamp":")" +
                      Get<Clock>().Now().ToLocalText() + R"(","IsPvp":true,"HideTrophies":false,"PlayerId":""})");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
