/*
 * Checks that an engine cleans up after itself and draws no more than it has to. Census counts
 * live objects, textures, sounds, voices, routines and subscriptions; the counts are taken before
 * a busy scene is shown and must be the same again after it was left. The other tests compare the
 * number of drawn frames before and after some steps to tell whether a change, a hurry or a pause
 * led to drawing.
 */
#include "engine/audio/audio_mixer.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/sound.h"
#include "engine/draw/screen.h"
#include "engine/draw/texture.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "engine/storage/storage.h"
#include "engine/ui/image.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

// Keeps one of everything going.
class Busy final : public Component {
 private:
  void OnStart() override {
    Routines().Start(Count());
    Interval(1s).Subscribe().AddTo(Lifetime());
    // Bound to the time the component is enabled, while the interval above is bound to its whole
    // life, so both ways of ending are covered.
    EveryFrame().Subscribe().AddTo(EnablePeriod());
    // Needs an AudioSource on the same object, which ShowBusyScene puts beside it.
    Object().GetComponent<AudioSource>()->Play();
  }
  Routine Count() {
    while (true) {
      diary_->Note("step");
      co_await EndOfFrame();
    }
  }

  Need<Diary> diary_{this};
};

class EngineTest : public StageTest {
 protected:
  EngineTest() {
    install_ = [](Installation& game) { game.Components<Busy>(); };
  }

  void ShowBusyScene() {
    Show(R"(<Busy/><AudioSource clip="sounds/click" loop="true"/><Animation clip="clips/breathe" playOnShow="true"/>
            <backdrop/><image name="glow" sprite="art/emblem"/><button text="Go"/>)");
  }

  std::map<std::string, std::size_t> Census() {
    return {{"objects", Referable::LiveCount()},
            {"textures", Texture::LiveCount()},
            {"textures on the device", Client().GetEngine().DrawStatistics().textures},
            {"sounds", Sound::LiveCount()},
            {"voices", Get<AudioMixer>().Playing().size()},
            {"routines", RoutineRunner::RunningCount()},
            {"subscriptions", Get<MainLoop>().WaitingCount()}};
  }

  void ExpectToLeaveNothing(const std::function<void()>& leave) {
    // Census reads its first counts before it gets to Client() itself. The client has to be there
    // by then, or what belongs to it would be missing from the baseline.
    Client();
    const auto before = Census();
    for (int round = 0; round < 2; ++round) {
      ShowBusyScene();
      // Each count has to have risen, or finding it back at its old value later would prove
      // nothing.
      for (const auto& [what, count] : Census()) EXPECT_GT(count, before.at(what)) << what;
      leave();
      diary_.Take();
      Client().Step(3);
      EXPECT_EQ(Census(), before);
      // The notes made before leaving were dropped above, so a "step" here would come from a
      // routine that is still running.
      EXPECT_EQ(diary_.Take(), "");
    }
  }
};

TEST_F(EngineTest, LeavingASceneLeavesNothingBehind) {
  ExpectToLeaveNothing([&] {
    // Unused assets are dropped when the unloading reports that it is done, while the scene no
    // longer holds on to them. The subscription is kept until the step is over.
    const auto unloaded = Get<Scenes>().Unload("Test").Subscribe([&] { Get<Engine>().DropUnused(); });
    Client().Step();
  });
}

TEST_F(EngineTest, ARestartLeavesNothingBehindAndBuildsANewRootContainer) {
  ExpectToLeaveNothing([&] {
    const std::weak_ptr storage = Client().GetEngine().Services().Resolve<Storage>();
    // Moved out of the scene that is about to go, so the restart has to clear away lasting objects
    // as well.
    Object("canvas").SetParent(Get<Scenes>().Lasting().Top());
    Subscription never;
    Get<Clock>().SetScale(3);
    Get<MainLoop>().Post([&] {
      // A load that the restart overtakes must report neither success nor an error. The
      // subscription is stored outside the callback, so it is not the end of the callback that
      // silences it.
      never = Get<Scenes>().Load("Test").Subscribe([] { FAIL(); }, [](const auto&) { FAIL(); });
      Get<Engine>().RequestRestart();
      // The request does not tear anything down on the spot: the old services live on at least
      // until this callback is done, and are gone after the step.
      EXPECT_FALSE(storage.expired());
    });
    Client().Step();
    EXPECT_TRUE(storage.expired());
    EXPECT_TRUE(Get<Scenes>().Find("Empty"));
    EXPECT_EQ(Get<Clock>().Scale(), 1);
  });
}

TEST_F(EngineTest, WhoHurriesGetsFramesThatAreNotDrawnUnlessSomebodyLooks) {
  Show("<image name='light' anchor='fill' kind='Solid'/>");
  Engine& engine = Client().GetEngine();
  Colour colour;
  const auto blink = [&] {
    // Changes colour in each update, from red to blue or back, so that each frame has something
    // new to draw.
    The<Image>("light").SetColour(colour = colour.red > 0 ? Colour{0, 0, 1} : Colour{1, 0, 0});
  };
  const Subscription blinking = Get<MainLoop>().On(FramePhase::Update, blink);
  const auto count_drawn = [&](int frames) {
    const int before = engine.DrawStatistics().frames;
    engine.Run(frames);
    return engine.DrawStatistics().frames - before;
  };
  {
    const Subscription hurry = engine.Hurry();
    EXPECT_LT(count_drawn(30), 30);
    // Looking at a pixel has to bring the picture up to date, even if the last frames were not
    // drawn.
    EXPECT_EQ(Client().PixelAt(9, 9).red > 0, colour.red > 0);
  }
  EXPECT_EQ(count_drawn(3), 3);
}

TEST_F(EngineTest, WhatMovesOutOfSightIsNotDrawn) {
  Show("<object name='window' size='100 100'><Mask/><image name='light' x='500' size='50 50' kind='Solid'/></object>");
  Client().Step(3);
  const auto drawn_at = [&](float x) {
    const int before = Client().GetEngine().DrawStatistics().frames;
    The<Image>("light").Object().SetLocalPosition({x, 0, 0});
    Client().Step(2);
    return Client().GetEngine().DrawStatistics().frames - before;
  };
  // 500 and 400 both lie outside the window of 100, so this move changes nothing that can be seen.
  // Coming into view takes one drawn frame of the two, and so does leaving it, as the old picture
  // has to be wiped. Each call starts from where the one before left the image.
  EXPECT_EQ(drawn_at(400), 0);
  EXPECT_EQ(drawn_at(0), 1);
  EXPECT_EQ(drawn_at(500), 1);
  EXPECT_EQ(drawn_at(400), 0);
}

TEST_F(EngineTest, APauseFinishesWhatIsBeingSavedAndDrawsNothing) {
  ShowBusyScene();
  const auto file = Get<Folders>().private_files / "settings";
  const int frames = Client().GetEngine().DrawStatistics().frames;
  // Four megabytes, so that the pause is likely to come while the file is still being written. It
  // has to be there as soon as SetPaused returns, without a further step.
  Get<Storage>().Save(file, std::string(1 << 22, 'x'));
  Client().SetPaused(true);
  EXPECT_TRUE(FindFile(file));
  EXPECT_EQ(Client().GetEngine().DrawStatistics().frames, frames);
  Client().SetPaused(false);
  EXPECT_GT(Client().GetEngine().DrawStatistics().frames, frames);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
