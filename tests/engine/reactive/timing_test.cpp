/*
 * Drives the stream operators with a hand-moved clock and writes what arrives into one transcript.
 * Hear subscribes first; Run then plays the script, moves time by 10 ms and runs one loop frame at
 * a time. Each entry in the transcript bears the frame in which it came, so one string comparison
 * checks timing, order, ends and errors together.
 */
#include "engine/reactive/timing.h"

#include <map>
#include <numeric>
#include <string>

#include <gtest/gtest.h>

#include "engine/loop/main_loop.h"
#include "engine/time/manual_time.h"

#include "script.h"

namespace OrvikGames::Tamsic {
namespace {

class TimingTest : public testing::Test {
 protected:
  // Frames of 10 ms. Before those in the table, the sources follow the script; `heard` notes in which frame what came.
  void Run(int frames, const std::map<int, std::string>& scripts = {}) {
    // Scripts are keyed by the frames already finished: one at 2 plays at 20 ms, and what passes
    // through at once is noted under 2.
    for (; frames > 0; --frames) {
      if (const auto script = scripts.find(frame_); script != scripts.end()) sources_.Play(script->second);
      ++frame_;
      time_->Advance(10ms);
      loop_.RunFrame();
    }
  }
  template <class T>
  void Hear(const Observable<T>& stream) {
    stream
        .Subscribe([this](const T& value) { Write(Text(value)); },
                   [this](const std::exception_ptr& error) { Write("!" + Reason(error)); }, [this] { Write("."); })
        .AddTo(subscriptions_);
  }

  // The order of these members matters: loop_ is built from time_, and subscriptions_ is destroyed
  // before the sources and the loop.
  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  MainLoop loop_{time_};
  Sources sources_;
  Subscriptions subscriptions_;
  int frame_ = 0;
  std::string heard_;

 private:
  static std::string Text(Unit) { return "u"; }
  static std::string Text(int value) { return std::to_string(value); }
  void Write(const std::string& word) { heard_ += (heard_.empty() ? "" : " ") + std::to_string(frame_) + ":" + word; }
};

TEST_F(TimingTest, TimersFollowTheirClock) {
  Hear(Timer(30ms));
  // At half speed, 30 ms of game time take 60 ms, hence frame 6.
  loop_.Clock().SetScale(0.5);
  Hear(Timer(30ms, ClockKind::Game));
  Run(10);
  EXPECT_EQ(heard_, "3:u 3:. 6:u 6:.");
}

TEST_F(TimingTest, IntervalKeepsItsRhythmAndLeavesOutWhatItMissed) {
  Hear(Interval(25ms));
  Run(11);
  EXPECT_EQ(heard_, "3:u 6:u 8:u 11:u");
  heard_.clear();
  // The jump covers many ticks, but only one is made up for, in frame 12 at 1120 ms. The next is
  // due at 1125 ms, on the old rhythm.
  time_->Advance(1s);
  Run(6);
  EXPECT_EQ(heard_, "12:u 13:u 16:u");
}

TEST_F(TimingTest, TheNextFrameIsNeverTheRunningOne) {
  Hear(AfterThisFrame());
  // The posted call subscribes inside frame 1, so its signal has to wait for frame 2.
  loop_.Post([&] { Hear(AfterThisFrame()); });
  Run(3);
  EXPECT_EQ(heard_, "1:u 1:. 2:u 2:.");
}

TEST_F(TimingTest, EveryFrameComesInItsPhaseUntilNobodyListens) {
  std::string phases;
  const auto note = [&](char phase) { return [&phases, phase] { phases += phase; }; };
  EveryFrame(FramePhase::LateUpdate).Subscribe(note('l')).AddTo(subscriptions_);
  EveryFrame().Subscribe(note('r')).AddTo(subscriptions_);
  Run(2);
  subscriptions_.Clear();
  Run(2);
  EXPECT_EQ(phases, "rlrl");
}

TEST_F(TimingTest, DelayPutsOffValuesAndTheEndButNoFailure) {
  Hear(sources_.a | Delay(30ms));
  Hear(sources_.b | Delay(30ms));
  // The 7 is still waiting for frame 3 when b fails at 20 ms, so it is dropped.
  Run(10, {{0, "a1 a2 b7"}, {2, "a3 a. b!"}});
  EXPECT_EQ(heard_, "2:!b 3:1 3:2 5:3 5:.");
}

TEST_F(TimingTest, DelayByFramesKeepsTheOrderAndThePhase) {
  Hear(sources_.a | DelayFrames(2));
  Hear(sources_.b | DelayFrames(1, FramePhase::EndOfFrame));
  // The bar marks Layout in each frame: a's values come before it, b's after it.
  loop_.On(FramePhase::Layout, [this] { heard_ += " |"; }).AddTo(subscriptions_);
  Run(5, {{1, "a1 a2 b3"}, {2, "a4 a."}});
  EXPECT_EQ(heard_, " | | 2:3 3:1 3:2 | 4:4 4:. | |");
}

TEST_F(TimingTest, BufferTellsWhatEachWindowHasBrought) {
  // Joins digits, so 1, 2, 3 become 123 and an empty window gives 0.
  const auto text = [](const std::vector<int>& values) {
    return std::accumulate(values.begin(), values.end(), 0, [](int sum, int value) { return sum * 10 + value; });
  };
  Hear(sources_.a | Buffer(30ms) | Map(text));
  Run(10, {{0, "a1 a2"}, {2, "a3"}, {7, "a4 a5 a."}});
  EXPECT_EQ(heard_, "3:123 6:0 7:45 7:.");
}

TEST_F(TimingTest, TimeLimitEndsWhatHasNotBegunByThen) {
  Hear(sources_.a | TimeLimit(30ms));
  Hear(sources_.b | TimeLimit(30ms));
  Run(5, {{1, "a1"}, {4, "a2"}});
  EXPECT_EQ(heard_, "1:1 3:!Nothing came within the time limit. 4:2");
  EXPECT_FALSE(sources_.b.HasObservers());
}

TEST_F(TimingTest, DebounceWaitsForQuietAndNotForTheEnd) {
  Hear(sources_.a | Debounce(30ms));
  // Each value restarts the 30 ms: a3 at 40 ms comes at 70 ms. The end releases a5 at once.
  Run(20, {{0, "a1"}, {2, "a2"}, {4, "a3"}, {9, "a4"}, {10, "a5 a."}});
  EXPECT_EQ(heard_, "7:3 10:5 10:.");
}

// The value that comes last may come from inside the delivery of the one before.
TEST_F(TimingTest, DebounceStartsAnewFromItsOwnDelivery) {
  // The 2 arrives while 1 is still being delivered, so clearing the pending value after the
  // delivery would lose it.
  Hear(sources_.a | Debounce(20ms) | Do([this](int value) {
         if (value == 1) sources_.Play("a2");
       }));
  Run(10, {{0, "a1"}});
  EXPECT_EQ(heard_, "2:1 4:2");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
