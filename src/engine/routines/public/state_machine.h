#pragma once

#include <concepts>
#include <functional>
#include <optional>
#include <type_traits>
#include <utility>

#include "engine/lifetime/subscription.h"
#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

class RoutineRunner;

// What happens when a state is entered or left: a call, or a function that returns a routine.
class StateStep {
 public:
  StateStep() = default;
  template <std::invocable Step>
  StateStep(Step step) {
    if constexpr (std::same_as<std::invoke_result_t<Step&>, Routine>) {
      begin_ = std::move(step);
    } else {
      begin_ = [step = std::move(step)]() mutable {
        step();
        return Routine();
      };
    }
  }

  Routine Begin() const { return begin_ ? begin_() : Routine(); }

 private:
  std::function<Routine()> begin_;
};

struct StateSteps {
  StateStep enter = {};
  StateStep exit = {};
};

// The untyped half of StateMachine.
class StateMachineCore {
 public:
  explicit StateMachineCore(RoutineRunner& routines);
  StateMachineCore(const StateMachineCore&) = delete;
  StateMachineCore& operator=(const StateMachineCore&) = delete;
  ~StateMachineCore();

  void Define(int state, StateSteps steps);
  void ChangeTo(int state);
  std::optional<int> Current() const;

 private:
  struct Record;

  static Routine Change(Shared<Record> record, int state);

  RoutineRunner& routines_;
  const Shared<Record> record_;
};

// Something that is in one state at a time, and in none at first:
//
//   machine_.Define(State::Battle, {.enter = [this] { return EnterBattle(); }, .exit = [this] { board_->Hide(); }});
//   machine_.ChangeTo(State::Battle);
//
// The old state's exit step ends before the new one's enter step begins. With plain calls, all of that happens inside
// ChangeTo(). What is requested during a change follows it, and only the newest request counts. A step that fails is
// logged; a state whose enter step failed does not become the current one, so that it can be requested again.
template <class State>
requires std::is_enum_v<State>
class StateMachine {
 public:
  // Routines of the steps run on `routines`.
  explicit StateMachine(RoutineRunner& routines) : core_(routines) {}

  // States without steps need no definition.
  void Define(State state, StateSteps steps) { core_.Define(static_cast<int>(state), std::move(steps)); }

  // To the present state, or to that of the running change, it does nothing.
  void ChangeTo(State state) { core_.ChangeTo(static_cast<int>(state)); }

  // None during a change.
  std::optional<State> Current() const {
    const auto state = core_.Current();
    return state ? std::optional(static_cast<State>(*state)) : std::nullopt;
  }

 private:
  StateMachineCore core_;
};

}  // namespace OrvikGames::Tamsic
