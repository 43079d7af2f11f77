/*
 * Checks how a StateMachine moves between states whose enter and exit steps are either plain calls
 * or routines on a runner. A change runs the exit step of the old state and then the enter step of
 * the new one; with plain calls this is over before ChangeTo returns, with routines it takes
 * frames, and Current() is empty meanwhile. The tests read the order of the steps from the event
 * list and the outcome from Current().
 */
#include "engine/routines/state_machine.h"

#include <memory>
#include <optional>
#include <stdexcept>

#include "routine_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

enum class State { Menu, Battle, Store };

class StateMachines : public RoutineTest {
 protected:
  // Steps that note themselves; as routines they take a frame.
  void DefineCalls(State state, const std::string& name) {
    // name is copied into the steps, because the string behind the reference is a temporary of the
    // caller and is gone before they run.
    machine_->Define(state,
                     {.enter = [=, this] { Note("enter " + name); }, .exit = [=, this] { Note("exit " + name); }});
  }
  void DefineRoutines(State state, const std::string& name) {
    machine_->Define(state, {.enter = [=, this] { return Step("enter " + name); },
                             .exit = [=, this] { return Step("exit " + name); }});
  }
  Routine Step(std::string name) {
    Note(name);
    co_await NextFrame();
    Note(name + " ends");
  }

  // Optional so that a test can destroy the machine or begin with a fresh one. As a member of the
  // derived class it is destroyed before the runner it was given.
  std::optional<StateMachine<State>> machine_{std::in_place, runner_};
};

TEST_F(StateMachines, ChangeInsideTheRequestWhenAllStepsAreCalls) {
  DefineCalls(State::Menu, "menu");
  DefineCalls(State::Battle, "battle");
  EXPECT_EQ(machine_->Current(), std::nullopt);
  machine_->ChangeTo(State::Menu);
  machine_->ChangeTo(State::Menu);
  machine_->ChangeTo(State::Battle);
  // Store has no steps defined and is entered all the same. The second request for Menu above ran
  // no step, as the machine was already there.
  machine_->ChangeTo(State::Store);
  EXPECT_EQ(machine_->Current(), State::Store);
  EXPECT_THAT(Events(), ElementsAre("enter menu", "exit menu", "enter battle", "exit battle"));
}

TEST_F(StateMachines, EndTheExitStepBeforeTheEnterStepBegins) {
  DefineRoutines(State::Menu, "menu");
  DefineRoutines(State::Battle, "battle");
  machine_->ChangeTo(State::Menu);
  RunFrame();
  Events();
  machine_->ChangeTo(State::Battle);
  EXPECT_EQ(machine_->Current(), std::nullopt);
  RunFrame();
  // The exit routine began inside ChangeTo and ends in this frame, and the enter routine begins in
  // the same frame. It needs one more frame to end, and until then Battle is not the current
  // state.
  EXPECT_THAT(Events(), ElementsAre("exit menu", "exit menu ends", "enter battle"));
  RunFrame();
  EXPECT_EQ(machine_->Current(), State::Battle);
}

TEST_F(StateMachines, FollowTheNewestRequestThatCameDuringAChange) {
  struct Case {
    std::vector<State> requests;
    std::vector<std::string> steps;
  };
  // Requests made while Battle is being entered, and the states that are entered in the end. With
  // Store and then Menu, Store is skipped and the result is battle, menu. With Store and then
  // Battle, the newest request names the state already being entered, so nothing more happens.
  const Case cases[] = {
      {{State::Battle}, {"battle"}},
      {{State::Store, State::Battle}, {"battle"}},
      {{State::Battle, State::Store}, {"battle", "store"}},
      {{State::Store, State::Menu}, {"battle", "menu"}},
  };
  for (const auto& [requests, entered] : cases) {
    machine_.emplace(runner_);
    machine_->Define(State::Menu, {.enter = [&] { Note("menu"); }});
    machine_->Define(State::Store, {.enter = [&] { Note("store"); }});
    machine_->Define(State::Battle, {.enter = [&, first = true]() mutable -> Routine {
                       Note("battle");
                       // The first request comes from inside the enter step itself, and the loop
                       // below repeats it from outside while the step still waits. The flag keeps
                       // a later entry from asking again.
                       if (std::exchange(first, false)) machine_->ChangeTo(requests.front());
                       co_await NextFrame();
                     }});
    machine_->ChangeTo(State::Battle);
    for (const State state : requests) machine_->ChangeTo(state);
    RunFrame();
    RunFrame();
    EXPECT_EQ(Events(), entered);
    EXPECT_EQ(machine_->Current(), requests.back());
  }
}

TEST_F(StateMachines, GoOnAfterAStepThatFailed) {
  bool fails = true;
  const auto fail = [&] {
    if (fails) throw std::runtime_error("broken");
  };
  const auto fail_later = [&]() -> Routine {
    co_await NextFrame();
    fail();
  };
  // Both steps read the flag through references, so flipping fails changes how a step behaves
  // after it was defined.
  machine_->Define(State::Menu, {.enter = fail, .exit = fail_later});
  DefineCalls(State::Battle, "battle");
  machine_->ChangeTo(State::Menu);
  // A failed enter step leaves the machine in no state, so the same state can be asked for again.
  // A failed exit step, as further down, does not hold back the change: Battle is entered
  // nevertheless.
  EXPECT_EQ(machine_->Current(), std::nullopt);
  fails = false;
  machine_->ChangeTo(State::Menu);
  EXPECT_EQ(machine_->Current(), State::Menu);
  fails = true;
  machine_->ChangeTo(State::Battle);
  RunFrame();
  EXPECT_EQ(machine_->Current(), State::Battle);
  EXPECT_THAT(Events(), ElementsAre("enter battle"));
  EXPECT_EQ(logged_.size(), 2u);
}

TEST_F(StateMachines, StartAnewAfterTheirRunnerWasClosed) {
  DefineRoutines(State::Menu, "menu");
  machine_->ChangeTo(State::Menu);
  runner_.Close();
  // This request falls into the time when the runner is closed and writes nothing. It must not
  // leave the machine believing that it is in Menu or still on its way there, or the next request
  // would be ignored.
  machine_->ChangeTo(State::Menu);
  runner_.Open();
  machine_->ChangeTo(State::Menu);
  RunFrame();
  EXPECT_THAT(Events(), ElementsAre("enter menu", "enter menu", "enter menu ends"));
  EXPECT_EQ(machine_->Current(), State::Menu);
}

TEST_F(StateMachines, MayBeDestroyedByTheirOwnSteps) {
  // Three moments at which an exit step destroys its machine: in a plain call, in a routine before
  // its first wait, and in a routine resumed by a frame. Battle must not be entered after that, so
  // the list stays empty.
  const StateStep steps[] = {[this] { machine_.reset(); },
                             [this]() -> Routine {
                               machine_.reset();
                               co_await NextFrame();
                               Note("never");
                             },
                             [this]() -> Routine {
                               co_await NextFrame();
                               machine_.reset();
                             }};
  for (const StateStep& step : steps) {
    machine_.emplace(runner_);
    DefineCalls(State::Battle, "battle");
    machine_->Define(State::Menu, {.exit = step});
    machine_->ChangeTo(State::Menu);
    machine_->ChangeTo(State::Battle);
    RunFrame();
    RunFrame();
    EXPECT_THAT(Events(), IsEmpty());
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
