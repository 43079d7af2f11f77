#pragma once

#include <coroutine>
#include <exception>
#include <memory>
#include <utility>

namespace OrvikGames::Tamsic {

class RoutinePromise;
class RunningRoutine;

// One function on the stack of a routine.
using RoutineFrame = std::coroutine_handle<RoutinePromise>;

// Work that takes several frames, written as one function:
//
//   Routine SplashRunner::Run() {
//     co_await NextFrame();
//     co_await LoadScene("Entry");
//     co_await WaitFor(2s, ClockKind::Game);
//     const Profile profile = co_await profiles_;  // first value of a stream
//   }
//
// Calling such a function does not run it yet. A RoutineRunner starts what it returns, or another routine awaits it in
// line: then both are one routine, and what the inner function throws arrives in the outer one. All of it happens on
// the main thread, one step a frame.
//
// The function outlives the call that made it, so it takes its parameters by value. A lambda with captures must outlive
// the routine that it returns: hand the lambda itself to RoutineRunner::Start(), which keeps it.
//
// g++ 12 compiles many other uses of co_await into code that corrupts memory, without a warning. So each one is a
// statement of its own, at most with a result that it names: never inside a condition, a ?: or a comma. And its
// arguments hold no ?: and no braces, neither of a struct nor of a lambda; only Until() takes a lambda at once. A
// default argument counts too, so a struct is written as `= SceneOptions()` there:
//
//   const ShowDialogParameters parameters = {.content = "RankUp"};
//   const DialogResult result = co_await Show(parameters);
//   if (result == DialogResult::Ok) co_await Leave();
class [[nodiscard]] Routine {
 public:
  using promise_type = RoutinePromise;

  // Nothing to do. Lets a function that has no need to wait return {}.
  Routine() = default;
  bool IsEmpty() const { return !function_; }

  class InLine;
  InLine operator co_await() &&;

 private:
  friend RoutinePromise;
  friend RunningRoutine;

  struct Free {
    void operator()(RoutinePromise* function) const;
  };

  explicit Routine(RoutinePromise& function) : function_(&function) {}

  std::unique_ptr<RoutinePromise, Free> function_;
};

// Runs a routine as a part of the one that awaits it.
class Routine::InLine {
 public:
  explicit InLine(Routine routine) : routine_(std::move(routine)) {}

  bool await_ready() const noexcept { return false; }
  bool await_suspend(RoutineFrame outer) noexcept;
  void await_resume() const;

 private:
  Routine routine_;
};

inline Routine::InLine Routine::operator co_await() && {
  return InLine(std::move(*this));
}

// What the compiler keeps with each function of a routine.
class RoutinePromise {
 public:
  Routine get_return_object() noexcept { return Routine(*this); }
  std::suspend_always initial_suspend() const noexcept { return {}; }
  void return_void() const noexcept {}
  void unhandled_exception() const noexcept;

  struct End {
    bool await_ready() const noexcept { return false; }
    void await_suspend(RoutineFrame frame) const noexcept;
    void await_resume() const noexcept {}
  };
  End final_suspend() const noexcept { return {}; }

  // The routine that the function is part of; known as soon as it runs.
  RunningRoutine& Owner() const { return *owner_; }

 private:
  friend RunningRoutine;

  RunningRoutine* owner_ = nullptr;
  RoutineFrame outer_;
};

}  // namespace OrvikGames::Tamsic
