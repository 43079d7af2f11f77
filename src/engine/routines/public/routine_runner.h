#pragma once

#include <cstddef>
#include <exception>
#include <functional>

#include "engine/lifetime/subscription.h"
#include "engine/routines/routine.h"
#include "engine/routines/waits.h"

namespace OrvikGames::Tamsic {

class ILogSubject;
class RoutineScheduler;

// Waits for a routine that was started on its own.
class RoutineEnd final : public RoutineWait {
 public:
  RoutineEnd(Shared<RunningRoutine> routine, bool takes_error);
  ~RoutineEnd() override;

  bool IsOver() noexcept override;
  bool await_suspend(RoutineFrame frame) noexcept;
  void await_resume() const;

 private:
  const Shared<RunningRoutine> routine_;
  const bool takes_error_;
};

// A routine that was started. Copies stand for the same one; an empty handle stands for one that has ended.
//
//   co_await handle;            goes on when it has ended, also if it failed or was stopped
//   co_await handle.OrThrow();  throws its error, which is then not logged
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(Shared<RunningRoutine> routine) : routine_(std::move(routine)) {}

  // Ends it with all that it awaits in line, but not what it has started. Inside one of its own steps, that step still
  // runs to its next wait.
  void Stop() const;
  bool HasEnded() const;
  // What it failed with, if it did.
  std::exception_ptr Error() const;

  RoutineEnd operator co_await() const { return RoutineEnd(routine_, false); }
  RoutineEnd OrThrow() const { return RoutineEnd(routine_, true); }

  // Lets it be stopped by whoever owns it: subscriptions_.Add(handle).
  operator Shared<IDisposable>() const;

 private:
  Shared<RunningRoutine> routine_;
};

// Gives a routine its own handle: co_await ThisRoutine(). It goes on at once.
class ThisRoutine {
 public:
  bool await_ready() const noexcept { return false; }
  bool await_suspend(RoutineFrame frame) noexcept;
  RoutineHandle await_resume() const;

 private:
  RunningRoutine* routine_ = nullptr;
};

// Runs the routines of one owner, a component or a service, and ends with it. Keep it as the last member, so that the
// routines end before what they use.
class RoutineRunner final {
 public:
  // The log names the owner when it refuses a routine.
  explicit RoutineRunner(const ILogSubject* owner = nullptr);
  RoutineRunner(const RoutineRunner&) = delete;
  RoutineRunner& operator=(const RoutineRunner&) = delete;
  ~RoutineRunner() { Close(); }

  // Runs the first step before it returns. What the routine throws is logged, unless somebody takes the error.
  RoutineHandle Start(Routine routine);
  // Keeps the function, and so what a lambda has captured, for as long as the routine runs.
  RoutineHandle Start(std::function<Routine()> make);

  void StopAll() { running_.Clear(); }

  // Stops all, and refuses new ones until it is opened again: they are logged, and count as ended.
  void Close();
  void Open() { is_open_ = true; }
  // The same for good, and without a word: calls on an owner that is gone do nothing.
  void End();

  // How many routines of all runners have not ended: for whoever looks for what was left behind.
  static std::size_t RunningCount();

 private:
  const Shared<RoutineScheduler> scheduler_;
  const ILogSubject* const owner_;
  bool is_open_ = true, has_ended_ = false;
  Subscriptions running_;
};

}  // namespace OrvikGames::Tamsic
