/*
 * Checks how a RoutineRunner starts, steps, stops and frees coroutines, on frames that the tests
 * drive by hand. Routines write strings into the fixture's event list, and Held adds one when a
 * routine's locals are destroyed, so what is compared is the order of those strings. Events()
 * empties the list as it reads it, so an expectation covers just the time since the last read.
 * Start runs a routine up to its first wait before it returns, which is why there are entries
 * before the first RunFrame.
 */
#include <stdexcept>

#include "engine/reactive/subject.h"

#include "routine_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// Notes when it is destroyed, as what a routine holds should be.
struct Held {
  std::vector<std::string>* events;
  std::string name;
  Held(std::vector<std::string>& events, std::string name) : events(&events), name(std::move(name)) {}
  Held(const Held&) = delete;
  // The fixture declares the runner after the event list, so the runner goes first and a routine
  // freed that late can still write here. A test with a list of its own has to declare it before
  // whatever holds a Held.
  ~Held() { events->push_back(name + " freed"); }
};

class Routines : public RoutineTest {
 protected:
  // Steps("b", 2) writes b0 when it starts, b1 a frame later and "b ends" after one more. With 0
  // waits it writes just the last entry, without giving up a frame.
  Routine Steps(std::string name, int waits) {
    for (int i = 0; i < waits; ++i) {
      Note(name + std::to_string(i));
      co_await NextFrame();
    }
    Note(name + " ends");
  }
  Routine Nothing() { co_return; }
  Routine Fail(int waits) {
    for (int i = 0; i < waits; ++i) co_await NextFrame();
    throw std::runtime_error("broken");
  }
  Routine Hold(std::string name) {
    const Held held(events_, std::move(name));
    co_await WaitFor(1h, ClockKind::Real);
  }
  // Stops the runner from within a running step and then comes to a wait. make is taken by value
  // so that the coroutine owns it for as long as it lives.
  template <class MakeWait>
  Routine StopThenAwait(MakeWait make) {
    runner_.StopAll();
    co_await make();
    Note("never");
  }
};

TEST_F(Routines, StepOnceAFrameInTheOrderOfTheirStarts) {
  runner_.Start([this]() -> Routine {
    Note("a0");
    runner_.Start(Steps("b", 2));
    co_await NextFrame();
    Note("a1");
    runner_.Start(Steps("d", 1));
  });
  runner_.Start(Steps("c", 2));
  EXPECT_THAT(Events(), ElementsAre("a0", "b0", "c0"));
  RunFrame();
  // d is started inside a's step, so d0 comes right after a1, before b and c have had their turn.
  // From the next frame on d stands last, behind c.
  EXPECT_THAT(Events(), ElementsAre("a1", "d0", "b1", "c1"));
  RunFrame();
  EXPECT_THAT(Events(), ElementsAre("b ends", "c ends", "d ends"));
}

TEST_F(Routines, GiveUpAFrameWhereverInItTheyWereStarted) {
  for (const auto phase : {FramePhase::Events, FramePhase::Update, FramePhase::LateUpdate, FramePhase::EndOfFrame}) {
    Subscription start = loop_.On(phase, [&] { runner_.Start(Steps("a", 1)); });
    RunFrame();
    start.Dispose();
    EXPECT_THAT(Events(), ElementsAre("a0"));
    RunFrame();
    EXPECT_THAT(Events(), ElementsAre("a ends"));
  }
}

TEST_F(Routines, RunWhatTheyAwaitInLineAsAPartOfThemselves) {
  runner_.Start([this]() -> Routine {
    co_await Steps("inner", 1);
    Note("outer");
    try {
      co_await Fail(1);
    } catch (const std::runtime_error& error) {
      Note(error.what());
    }
    co_await Routine();
    for (int i = 0; i < 100'000; ++i) co_await Nothing();  // must not use up the stack
    Note("end");
  });
  EXPECT_THAT(Events(), ElementsAre("inner0"));
  RunFrame();
  EXPECT_THAT(Events(), ElementsAre("inner ends", "outer"));
  RunFrame();
  EXPECT_THAT(Events(), ElementsAre("broken", "end"));
  EXPECT_THAT(logged_, IsEmpty());
}

TEST_F(Routines, GoOnInTheFrameInWhichAnotherOneEnds) {
  RoutineHandle worker;
  RoutineHandle middle;
  runner_.Start([&]() -> Routine {
    // middle and worker are captured by reference and assigned further down. This wait makes sure
    // that both are set before a routine reads them.
    co_await NextFrame();
    co_await middle;
    Note("first");
  });
  middle = runner_.Start([&]() -> Routine {
    co_await NextFrame();
    co_await worker;
    Note("middle");
  });
  worker = runner_.Start(Steps("worker", 3));
  runner_.Start([&]() -> Routine {
    co_await worker;
    Note("last");
    co_await worker;
    Note("at once");
  });
  RunFrame();
  RunFrame();
  Events();
  RunFrame();
  // worker has three waits and so ends in the third frame. last stands behind it in the order of
  // starts and goes on first; middle, and then first, which waits for middle, stand ahead of it
  // and follow in the same frame. Awaiting the ended worker again costs no frame.
  EXPECT_THAT(Events(), ElementsAre("worker ends", "last", "at once", "middle", "first"));
}

TEST_F(Routines, CountAsEndedHoweverTheyEnd) {
  struct Case {
    Routine routine;
    bool stops;
    bool fails;
  };
  Case cases[] = {{Steps("", 2), false, false}, {Fail(2), false, true}, {Hold(""), true, false}};
  for (auto& [routine, stops, fails] : cases) {
    const RoutineHandle handle = runner_.Start(std::move(routine));
    runner_.Start([&]() -> Routine {
      co_await handle;
      Note("waited");
    });
    RunFrame();
    EXPECT_FALSE(handle.HasEnded());
    if (stops) handle.Stop();
    RunFrame();
    EXPECT_TRUE(handle.HasEnded());
    EXPECT_EQ(handle.Error() != nullptr, fails);
    EXPECT_THAT(Events(), Contains("waited"));
  }
  // A plain co_await on the handle does not ask for the error, so the waiting routine goes on
  // undisturbed and the failure still reaches the log, once.
  EXPECT_THAT(logged_, ElementsAre(testing::HasSubstr("broken")));
}

TEST_F(Routines, ThrowTheirErrorToWhoAsksForItInPlaceOfLoggingIt) {
  const RoutineHandle handle = runner_.Start(Fail(1));
  runner_.Start([&]() -> Routine {
    try {
      co_await handle.OrThrow();
    } catch (const std::runtime_error& error) {
      Note(error.what());
    }
  });
  RunFrame();
  EXPECT_THAT(Events(), ElementsAre("broken"));
  EXPECT_THAT(logged_, IsEmpty());
}

TEST_F(Routines, EndWithWhatTheyAwaitInLineButNotWithWhatTheyStarted) {
  const RoutineHandle handle = runner_.Start([this]() -> Routine {
    const Held held(events_, "outer");
    runner_.Start(Steps("started", 1));
    co_await Hold("inner");
  });
  Events();
  handle.Stop();
  // What is awaited in line is freed from the inside out, like nested calls. The started routine
  // stands on its own in the runner, so the Stop does not touch it.
  EXPECT_THAT(Events(), ElementsAre("inner freed", "outer freed"));
  RunFrame();
  EXPECT_THAT(Events(), ElementsAre("started ends"));
}

// Most of these waits would let a routine go on at once.
TEST_F(Routines, RunToTheirNextWaitWhenTheyAreStoppedInAStep) {
  const BehaviourSubject<int> subject(1);
  const auto stop_in_condition = [this]() -> Routine {
    co_await Until([this] {
      runner_.StopAll();
      return true;
    });
    Note("never");
  };
  // Creating these routines does not run them; their bodies, and with them the StopAll, begin when
  // the loop below awaits them. Steps("never", 0) would write "never ends" without a single wait,
  // so it shows that a routine awaited after the stop is not even begun.
  Routine routines[] = {
      StopThenAwait([] { return NextFrame(); }),
      StopThenAwait([] { return EndOfFrame(); }),
      StopThenAwait([] { return Until([] { return true; }); }),
      StopThenAwait([&]() -> const auto& { return subject; }),
      StopThenAwait([] { return RoutineHandle(); }),
      StopThenAwait([] { return ThisRoutine(); }),
      StopThenAwait([] { return Routine(); }),
      StopThenAwait([this] { return Steps("never", 0); }),
      stop_in_condition(),
  };
  for (Routine& routine : routines) {
    SCOPED_TRACE(&routine - routines);
    const RoutineHandle handle = runner_.Start([&]() -> Routine {
      const Held held(events_, "routine");
      co_await std::move(routine);
      Note("never");
    });
    EXPECT_TRUE(handle.HasEnded());
    RunFrame();
    EXPECT_THAT(Events(), ElementsAre("routine freed"));
  }
}

TEST_F(Routines, AreLoggedWhenTheyFailAndDisturbNobody) {
  runner_.Start(Fail(0));
  runner_.Start(Fail(1));
  runner_.Start(Steps("a", 1));
  RunFrame();
  EXPECT_THAT(Events(), ElementsAre("a0", "a ends"));
  EXPECT_EQ(logged_.size(), 2u);
}

TEST_F(Routines, AreStoppedAndRefusedByAClosedRunner) {
  const RoutineHandle running = runner_.Start(Hold("old"));
  runner_.Close();
  EXPECT_THAT(Events(), ElementsAre("old freed"));
  // A closed runner hands back a handle that has already ended, and logs one error. The body does
  // not run, or refused0 would turn up in the next list.
  EXPECT_TRUE(runner_.Start(Steps("refused", 1)).HasEnded());
  EXPECT_EQ(logged_.size(), 1u);
  runner_.Open();
  runner_.Start(Steps("new", 1));
  RunFrame();
  EXPECT_THAT(Events(), ElementsAre("new0", "new ends"));
  EXPECT_TRUE(running.HasEnded());
}

TEST_F(Routines, EndWithASubscriptionGroup) {
  Subscriptions subscriptions;
  subscriptions.Add(runner_.Start(Hold("routine")));
  subscriptions.Clear();
  EXPECT_THAT(Events(), ElementsAre("routine freed"));
}

TEST_F(Routines, KeepWhatTheLambdaHasCapturedThatMadeThem) {
  // The lambda is a temporary, and a coroutine reaches captures through the lambda object, not
  // through its own frame. The runner has to keep that object until the routine ends, or held
  // would dangle after the wait. Then it lets go of it, hence the second entry.
  runner_.Start([this, held = std::make_shared<Held>(events_, "captured")]() -> Routine {
    co_await NextFrame();
    Note(held->name);
  });
  EXPECT_THAT(Events(), IsEmpty());
  RunFrame();
  EXPECT_THAT(Events(), ElementsAre("captured", "captured freed"));
}

// Here is no other runner that would keep things alive.
TEST(RoutineRunner, MayBeDestroyedWithItsOwnerByARoutine) {
  struct Owner {
    explicit Owner(std::vector<std::string>& events) : held(events, "owner") {}
    // Declared before the runner and so destroyed after it: "owner freed" is written when the
    // runner is already gone.
    const Held held;
    RoutineRunner routines;
  };
  MainLoop loop;
  // With 0 the owner is destroyed while Start of its own runner is still on the stack, with 1
  // while a frame is stepping the routine.
  for (const int waits : {0, 1}) {
    std::vector<std::string> events;
    auto owner = std::make_unique<Owner>(events);
    owner->routines.Start([&]() -> Routine {
      const Held held(events, "routine");
      for (int i = 0; i < waits; ++i) co_await NextFrame();
      owner.reset();
      events.push_back("runs on");
      co_await NextFrame();
      events.push_back("never");
    });
    loop.RunFrame();
    loop.RunFrame();
    EXPECT_THAT(events, ElementsAre("owner freed", "runs on", "routine freed"));
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
