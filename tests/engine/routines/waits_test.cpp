/*
 * Checks when a waiting routine goes on: after a span of real or game time, at the end of a frame,
 * when a condition holds, or when a wait written by the game says so. Time moves just as far as
 * the tests advance it, so the number of frames can be worked out exactly.
 */
#include "engine/routines/waits.h"

#include <deque>
#include <stdexcept>

#include "routine_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Waits : public RoutineTest {};

TEST_F(Waits, LastForASpanOfTheirClock) {
  struct Case {
    Duration span;
    ClockKind clock;
    double scale;
    Duration frame;
    int frames;  // until the routine goes on
  };
  // Game time is real time multiplied by the scale. At scale 4 a frame of 500ms counts as 2s and
  // one is enough; at 0.5 it counts as 250ms and eight are needed. The real clock ignores the
  // scale and needs four.
  const Case cases[] = {
      {2s, ClockKind::Real, 4, 500ms, 4}, {2s, ClockKind::Game, 4, 500ms, 1}, {2s, ClockKind::Game, 0.5, 500ms, 8},
      {0s, ClockKind::Real, 1, 0s, 1},    {0s, ClockKind::Game, 1, 0s, 1},    {-1s, ClockKind::Game, 1, 10ms, 1},
      {2s, ClockKind::Game, 1, 24h, 1},   {2s, ClockKind::Real, 1, 24h, 1},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(&c - cases);
    loop_.Clock().SetScale(c.scale);
    const RoutineHandle handle = runner_.Start([&]() -> Routine { co_await WaitFor(c.span, c.clock); });
    for (int i = 0; i < 100; ++i) RunFrame(0s);
    EXPECT_EQ(handle.HasEnded(), c.span <= 0s);
    // Spans of zero or less ended during the frames without length above, so they start with their
    // one frame counted and skip the loop. A positive span got no further in those frames.
    int frames = c.span <= 0s ? 1 : 0;
    for (; !handle.HasEnded() && frames < 100; ++frames) RunFrame(c.frame);
    EXPECT_EQ(frames, c.frames);
  }
}

TEST_F(Waits, LastTheirFullTimeThoughTheyBeginLateInALongFrame) {
  const RoutineHandle handle = runner_.Start([&]() -> Routine {
    co_await NextFrame();
    // Stands for long work within a step. If the wait counted from the start of the frame, these
    // 10s would already cover its 1s; it counts from here, so 999ms are too few and 1ms more
    // completes it.
    time_->Advance(10s);
    co_await WaitFor(1s, ClockKind::Real);
  });
  RunFrame();
  RunFrame(999ms);
  EXPECT_FALSE(handle.HasEnded());
  RunFrame(1ms);
  EXPECT_TRUE(handle.HasEnded());
}

TEST_F(Waits, ForTheEndOfAFrameComeAfterItsDrawing) {
  const Subscription draw = loop_.On(FramePhase::Draw, [&] { Note("draw"); });
  runner_.Start([&]() -> Routine {
    co_await NextFrame();
    Note("step");
    co_await EndOfFrame();
    Note("end");
    co_await EndOfFrame();
    Note("next end");
    co_await NextFrame();
    Note("next step");
  });
  for (int i = 0; i < 3; ++i) RunFrame();
  // The second EndOfFrame is awaited when a frame is already at its end and so lasts until the end
  // of the next one, after another draw.
  EXPECT_THAT(Events(), ElementsAre("step", "draw", "end", "draw", "next end", "next step", "draw"));
}

TEST_F(Waits, ForAConditionLookOnceAFrame) {
  int looks = 0;
  bool holds = true;
  runner_.Start([&]() -> Routine {
    co_await Until([&] { return holds; });
    Note("at once");
    holds = false;
    // The comma counts the look and returns holds. There is one look when the wait begins and one
    // in each of the two frames, which makes three.
    co_await Until([&] { return ++looks, holds; });
    Note("later");
    try {
      // What a condition throws comes out of the co_await in the routine that waits.
      co_await Until([]() -> bool { throw std::runtime_error("broken"); });
    } catch (const std::runtime_error& error) {
      Note(error.what());
    }
  });
  EXPECT_THAT(Events(), ElementsAre("at once"));
  RunFrame();
  RunFrame();
  EXPECT_EQ(looks, 3);
  holds = true;
  RunFrame();
  EXPECT_THAT(Events(), ElementsAre("later", "broken"));
}

// A queue as the game has them: who awaits it always gives up a frame, and then finds something in it.
class Queue final : public RoutineWait {
 public:
  bool IsOver() noexcept override { return !items.empty(); }
  bool IsOverAtOnce() noexcept override { return false; }

  // The queue must not be empty, as front() on an empty deque is undefined.
  std::string Pop() {
    std::string item = std::move(items.front());
    items.pop_front();
    return item;
  }

  std::deque<std::string> items;
};

TEST_F(Waits, ForAQueueAreNotWokenByWhatIsTakenMeanwhile) {
  Queue queue;
  queue.items = {"a"};
  const auto take = [&](std::string name) -> Routine {
    for (;;) {
      co_await queue;
      Note(name + " takes " + queue.Pop());
    }
  };
  runner_.Start(take("first"));
  runner_.Start(take("second"));
  EXPECT_THAT(Events(), IsEmpty());
  queue.Pop();
  RunFrame();
  EXPECT_THAT(Events(), IsEmpty());
  queue.items = {"b", "c", "d"};
  RunFrame();
  // Each waiter is looked at when its turn comes. first takes b and has to give up a frame before
  // it can take more, so second gets c. In the next frame first takes d, and second finds the
  // queue empty and waits on.
  EXPECT_THAT(Events(), ElementsAre("first takes b", "second takes c"));
  RunFrame();
  EXPECT_THAT(Events(), ElementsAre("first takes d"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
