#pragma once

#include <cstdint>
#include <exception>
#include <memory>
#include <utility>

#include "engine/lifetime/subscription.h"
#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

class RoutineScheduler;
class RoutineWait;

// A routine that was started: the functions that are under way in it, and what the innermost one waits for.
class RunningRoutine final : public IDisposable, public std::enable_shared_from_this<RunningRoutine> {
 public:
  RunningRoutine(RoutineScheduler& scheduler, Routine routine, std::uint64_t start_frame);

  std::uint64_t StartFrame() const { return start_frame_; }

  // Runs it to its next wait.
  void Step();
  // The same, if it is time for what it waits for.
  void StepInFrame();
  void StepAtEndOfFrame();
  void StepAfterRoutineEnd();

  // What its functions ask for inside a step. The result says whether they are to be suspended; in a routine that was
  // stopped they always are.
  bool Await(RoutineWait& wait) { return Await(wait, State::Awaits); }
  bool AwaitRoutineEnd(RoutineWait& wait) { return Await(wait, State::AwaitsRoutineEnd); }
  void AwaitEndOfFrame();
  bool Enter(RoutinePromise* inner, RoutineFrame outer);
  void Leave(const RoutinePromise& inner);
  void Fail(std::exception_ptr error) { error_ = std::move(error); }
  void ThrowError();

  // Stops it.
  void Dispose() override;
  bool IsDisposed() const override { return state_ >= State::Stopped; }

  const std::exception_ptr& Error() const { return error_; }
  // The error is logged unless somebody waits for it.
  void AddErrorTaker() { ++error_takers_; }
  void RemoveErrorTaker() { --error_takers_; }

 private:
  enum class State : std::uint8_t {
    AwaitsFrame,
    Awaits,
    AwaitsRoutineEnd,  // which may come at any time within a frame
    AwaitsEndOfFrame,
    Runs,
    GoesOn,   // in the same step, with another of its functions
    Stopped,  // but still in its last step
    Ended,
  };

  bool Await(RoutineWait& wait, State state);
  void StepIfOver();
  void End();

  State state_ = State::AwaitsFrame;
  RoutineFrame innermost_;
  RoutineWait* wait_ = nullptr;
  Routine outermost_;
  RoutineScheduler& scheduler_;
  const std::uint64_t start_frame_;
  std::exception_ptr error_;
  int error_takers_ = 0;
};

// These two run for each routine in each frame.
inline void RunningRoutine::Step() {
  do {
    state_ = State::Runs;
    innermost_.resume();
  } while (state_ == State::GoesOn);
  if (state_ == State::Runs) {
    state_ = State::AwaitsFrame;
  } else if (state_ >= State::Stopped) {
    End();
  }
}

inline void RunningRoutine::StepInFrame() {
  if (state_ == State::AwaitsFrame) {
    Step();
  } else if (state_ == State::Awaits || state_ == State::AwaitsRoutineEnd) {
    StepIfOver();
  }
}

}  // namespace OrvikGames::Tamsic
