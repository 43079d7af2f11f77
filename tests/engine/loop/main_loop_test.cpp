/*
 * Drives a MainLoop frame by frame with a clock that moves only when told to, so that timers come
 * due at exact moments. Callbacks write their names into a list, and the tests compare its order
 * after one or more frames. Covered are posted actions, phases, timers in real and game time,
 * instants of the wall clock, and the release of what callbacks capture.
 */
#include "engine/loop/main_loop.h"

#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/time/manual_time.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class MainLoopTest : public testing::Test {
 protected:
  // Time advances before the frame runs, so a timer that comes due within this length fires in
  // this very frame.
  void Frame(Duration length = 10ms) {
    time->Advance(length);
    loop.RunFrame();
  }
  std::function<void()> Note(std::string text) {
    return [this, text] { heard.push_back(text); };
  }

  Shared<ManualTime> time = std::make_shared<ManualTime>();
  MainLoop loop{time};
  // Declared after the loop and therefore destroyed before it, so the callbacks are unsubscribed
  // while the loop still exists.
  Subscriptions subscriptions;
  std::vector<std::string> heard;
};

TEST_F(MainLoopTest, RunsWhatAnActionPostsInTheNextFrame) {
  loop.Post([&] {
    heard.push_back("first");
    // An action posted by an action waits for the next frame. Otherwise one that keeps posting
    // itself could hold a frame forever.
    loop.Post(Note("third"));
  });
  loop.Post([] { throw std::runtime_error("ends only itself"); });
  loop.Post(Note("second"));
  Frame();
  EXPECT_THAT(heard, ElementsAre("first", "second"));
  Frame();
  EXPECT_THAT(heard, ElementsAre("first", "second", "third"));
}

TEST_F(MainLoopTest, KeepsTheOrderOfEachThreadThatPosts) {
  std::vector<int> from_worker;
  std::thread worker([&] {
    // The worker only posts. The vector is filled and read on the test's own thread, inside and
    // between frames, and so needs no lock.
    for (int i = 0; i < 1000; ++i) loop.Post([&, i] { from_worker.push_back(i); });
  });
  while (from_worker.size() < 1000) Frame();
  worker.join();
  EXPECT_TRUE(std::is_sorted(from_worker.begin(), from_worker.end()));
}

TEST_F(MainLoopTest, GoesThroughThePhasesInOrder) {
  // Subscribed in another order than the phases have, to show that the phase decides and not the
  // order of the calls.
  loop.On(FramePhase::Draw, Note("draw")).AddTo(subscriptions);
  loop.On(FramePhase::Events, Note("events")).AddTo(subscriptions);
  loop.On(FramePhase::Update,
          [&] {
            heard.push_back("update");
            // A callback added to the phase that is just running is not called in the same frame,
            // so "late update" is not heard.
            loop.On(FramePhase::Update, Note("late update")).AddTo(subscriptions);
          })
      .AddTo(subscriptions);
  loop.After(0ms, ClockKind::Real, Note("timer")).AddTo(subscriptions);
  loop.Post(Note("posted"));
  Frame();
  EXPECT_THAT(heard, ElementsAre("events", "posted", "timer", "update", "draw"));
}

TEST_F(MainLoopTest, FiresTimersWhenTheyAreDueAndInThatOrder) {
  loop.After(25ms, ClockKind::Real, Note("25")).AddTo(subscriptions);
  loop.After(15ms, ClockKind::Real, Note("15")).AddTo(subscriptions);
  loop.After(15ms, ClockKind::Real, Note("15 again")).AddTo(subscriptions);
  Subscription ended = loop.After(15ms, ClockKind::Real, Note("ended"));
  ended.Dispose();
  Frame();
  EXPECT_THAT(heard, IsEmpty());
  // The first frame ended at 10ms with nothing due. Now it is 110ms and all are overdue: they fire
  // by due time, 15 before 25, and equal ones in the order in which they were set.
  Frame(100ms);
  EXPECT_THAT(heard, ElementsAre("15", "15 again", "25"));
}

TEST_F(MainLoopTest, LetsATimerThatSetsItselfAgainWaitForTheNextFrame) {
  int fired = 0;
  std::function<void()> again = [&] {
    ++fired;
    loop.After(0ms, ClockKind::Real, again).AddTo(subscriptions);
  };
  again();
  Frame();
  Frame();
  // One direct call and one for each of the two frames. A timer of 0ms that could fire in the
  // frame that set it would never let the frame end.
  EXPECT_EQ(fired, 3);
}

TEST_F(MainLoopTest, LetsWhatATimerHoldsEndOtherTimers) {
  // Sets a timer that lives only as long as the callback that captures the returned pointer.
  const auto hold = [&](std::string text) {
    return std::make_shared<Subscription>(loop.After(20ms, ClockKind::Real, Note(std::move(text))));
  };
  loop.After(10ms, ClockKind::Real, [held = hold("ended by one that fired")] {}).AddTo(subscriptions);
  Subscription ended = loop.After(10ms, ClockKind::Real, [held = hold("ended by one that was ended")] {});
  ended.Dispose();
  // One long frame makes the timers of 10ms and 20ms due together. The first must be freed right
  // after it has fired, so that the one it holds ends before its turn.
  Frame(100ms);
  EXPECT_THAT(heard, IsEmpty());
}

TEST(MainLoop, FreesWhatItsCallbacksHold) {
  const auto held = std::make_shared<int>();
  // Outlives the loop on purpose: these subscriptions end when there is no loop left to
  // unsubscribe from.
  Subscriptions outliving;
  {
    MainLoop loop;
    // What is freed may still turn to the loop.
    const auto callback = [held, last = std::make_shared<Subscription>([] { MainLoop::Current().Post([] {}); })] {};
    loop.Post(callback);
    // This timer does not come due here, so it is still waiting when the loop is destroyed.
    loop.After(Duration::max(), ClockKind::Real, callback).AddTo(outliving);
    loop.On(FramePhase::Draw, callback).AddTo(outliving);
  }
  EXPECT_EQ(held.use_count(), 1);
}

TEST_F(MainLoopTest, ScalesGameTimeOnly) {
  std::vector<double> scales;
  loop.Clock().OnScaleChanged([&](double scale) { scales.push_back(scale); }).AddTo(subscriptions);
  loop.Clock().SetScale(2);
  loop.Clock().SetScale(1000);
  loop.Clock().SetScale(2);
  // The excessive scale is cut to the maximum, and listeners hear the value in force. Going back
  // to 2 is therefore a change again.
  EXPECT_THAT(scales, ElementsAre(2, Clock::max_scale, 2));

  loop.After(20ms, ClockKind::Game, Note("game")).AddTo(subscriptions);
  loop.After(20ms, ClockKind::Real, Note("real")).AddTo(subscriptions);
  // At double speed 10ms of real time are 20ms of game time, which fires the game timer and leaves
  // the real one 10ms to wait.
  Frame(10ms);
  EXPECT_THAT(heard, ElementsAre("game"));
  EXPECT_EQ(loop.Clock().FrameTime(ClockKind::Game), 20ms);
  EXPECT_EQ(loop.Clock().FrameTime(ClockKind::Real), 10ms);
}

TEST_F(MainLoopTest, FollowsTheWallClockToAnInstant) {
  const Instant tomorrow = time->Now() + 24h;
  loop.At(tomorrow, Note("tomorrow")).AddTo(subscriptions);
  loop.At(Instant::Greatest(), Note("never")).AddTo(subscriptions);
  Frame();
  EXPECT_THAT(heard, IsEmpty());
  time->SetNow(tomorrow);  // as after a night's sleep, during which steady time may stand still
  // No steady time passes in this frame. Had the loop turned the instant into a wait of 24 hours,
  // the callback would not come.
  Frame(0ms);
  EXPECT_THAT(heard, ElementsAre("tomorrow"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
