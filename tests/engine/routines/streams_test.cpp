/*
 * Checks the two ways between streams and routines. A routine can await a stream for its first
 * value, or EndOf a stream for its end, and gets a stream's error as an exception. StreamOf goes
 * the other way and turns a routine into a stream that tells its observers how the routine ended.
 */
#include "engine/routines/streams.h"

#include <atomic>
#include <stdexcept>
#include <thread>

#include "engine/reactive/subject.h"

#include "routine_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

const auto broken = std::make_exception_ptr(std::runtime_error("broken"));

class Streams : public RoutineTest {
 protected:
  // An error of the stream, or its end without a value, comes out of the co_await as an exception,
  // so the text noted tells which way it went.
  Routine TakeFirst(Observable<std::string> stream) {
    try {
      const std::string value = co_await stream;
      Note(value);
    } catch (const std::exception& error) {
      Note(error.what());
    }
  }
  Routine AwaitEnd(Observable<std::string> stream) {
    try {
      co_await EndOf(stream);
      Note("end");
    } catch (const std::exception& error) {
      Note(error.what());
    }
  }
  Routine Run(int frames) {
    for (int i = 0; i < frames; ++i) co_await NextFrame();
    Note("ran");
  }
  Subscription Listen(const Observable<Unit>& stream) {
    return stream.Subscribe([this] { Note("value"); }, [this](const auto&) { Note("error"); }, [this] { Note("end"); });
  }
};

TEST_F(Streams, GiveARoutineTheirFirstValue) {
  BehaviourSubject<std::string> state("present");
  runner_.Start(TakeFirst(state));
  EXPECT_THAT(Events(), ElementsAre("present"));

  Subject<std::string> events;
  runner_.Start(TakeFirst(events));
  RunFrame();
  events.OnNext("first");
  // The routine leaves the stream with the first value, before it has gone on itself. So "second"
  // is lost, and "first" is kept until the next frame.
  EXPECT_FALSE(events.HasObservers());
  events.OnNext("second");
  EXPECT_THAT(Events(), IsEmpty());  // a routine never runs inside somebody else's call
  RunFrame();
  EXPECT_THAT(Events(), ElementsAre("first"));
}

TEST_F(Streams, TellARoutineHowTheyEnd) {
  Subject<std::string> completes;
  Subject<std::string> fails;
  for (auto* stream : {&completes, &fails}) {
    runner_.Start(TakeFirst(*stream));
    runner_.Start(AwaitEnd(*stream));
  }
  completes.OnCompleted();
  fails.OnError(broken);
  RunFrame();
  EXPECT_THAT(Events(), ElementsAre("The stream ended without a value.", "end", "broken", "broken"));
  // This stream has already ended, so the routine gets through within Start and needs no frame.
  runner_.Start(AwaitEnd(completes));
  EXPECT_THAT(Events(), ElementsAre("end"));
}

TEST_F(Streams, MayPublishOnAnotherThread) {
  Subject<std::string> stream;
  std::atomic<bool> done = false;
  std::thread publisher([&] {
    while (!done) stream.OnNext("value");
  });
  for (int i = 0; i < 100; ++i) {
    // This one is stopped while the other thread may be handing it a value. It may or may not have
    // noted one by then, so the count at the end is a lower bound: one for each of the 100 rounds
    // from handle.
    const RoutineHandle stopped = runner_.Start(TakeFirst(stream));
    const RoutineHandle handle = runner_.Start(TakeFirst(stream));
    stopped.Stop();
    while (!handle.HasEnded()) RunFrame();
  }
  done = true;
  // The thread uses stream and done by reference, so it has to be finished before they go out of
  // scope.
  publisher.join();
  EXPECT_THAT(Events(), testing::SizeIs(testing::Ge(100u)));
}

TEST_F(Streams, AreLeftByARoutineThatIsStopped) {
  Subject<std::string> stream;
  runner_.Start(TakeFirst(stream));
  runner_.Start(AwaitEnd(stream));
  EXPECT_TRUE(stream.HasObservers());
  runner_.StopAll();
  EXPECT_FALSE(stream.HasObservers());
}

TEST_F(Streams, OfARoutineTellHowItEnded) {
  const auto ends = StreamOf(runner_, [this] { return Run(1); });
  const auto fails = StreamOf(runner_, []() -> Routine {
    co_await NextFrame();
    throw std::runtime_error("broken");
  });
  EXPECT_THAT(Events(), IsEmpty());
  for (int i = 0; i < 2; ++i) {
    // Subscribing is what starts the routine, which is why nothing was noted before. The second
    // round subscribes anew and gets a new run with the same outcome.
    const Subscription subscriptions[] = {Listen(ends), Listen(fails)};
    RunFrame();
    EXPECT_THAT(Events(), ElementsAre("ran", "value", "end", "error"));
  }
  // The error went to the observer, so it is not logged as well.
  EXPECT_THAT(logged_, IsEmpty());
}

TEST_F(Streams, OfARoutineThatWasStoppedAreSilent) {
  const auto stream = StreamOf(runner_, [this] { return Run(1); });
  const Subscription stopped = Listen(stream);
  runner_.StopAll();
  // Disposing of the subscription stops the routine behind it, or "ran" would appear after the
  // frame.
  Listen(stream).Dispose();
  RunFrame();
  EXPECT_THAT(Events(), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
