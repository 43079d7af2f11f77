/*
 * A step resumes the innermost function and learns from state_ what came of it. Entering or
 * leaving a function sets GoesOn, so the loop in Step() resumes the next one instead of nesting
 * calls; a state still at Runs means waiting for the next frame. Each outer frame holds the inner
 * routine that it awaits, so freeing the outermost function frees them all.
 */
#include "running_routine.h"

#include <utility>

#include "engine/log/log.h"
#include "engine/routines/waits.h"

#include "routine_scheduler.h"

namespace OrvikGames::Tamsic {

// Also frees a function that has not finished, with its locals, so it must be suspended at that
// time.
void Routine::Free::operator()(RoutinePromise* function) const {
  RoutineFrame::from_promise(*function).destroy();
}

bool Routine::InLine::await_suspend(RoutineFrame outer) noexcept {
  return outer.promise().Owner().Enter(routine_.function_.get(), outer);
}

void Routine::InLine::await_resume() const {
  // An empty routine was never entered and has no owner to ask.
  if (!routine_.IsEmpty()) routine_.function_->Owner().ThrowError();
}

void RoutinePromise::unhandled_exception() const noexcept {
  // The function then still reaches its final suspension, so Leave() runs after a failure too.
  owner_->Fail(std::current_exception());
}

void RoutinePromise::End::await_suspend(RoutineFrame frame) const noexcept {
  frame.promise().Owner().Leave(frame.promise());
}

RunningRoutine::RunningRoutine(RoutineScheduler& scheduler, Routine routine, std::uint64_t start_frame)
    : innermost_(RoutineFrame::from_promise(*routine.function_)),
      outermost_(std::move(routine)),
      scheduler_(scheduler),
      start_frame_(start_frame) {
  outermost_.function_->owner_ = this;
}

void RunningRoutine::StepAtEndOfFrame() {
  if (state_ == State::AwaitsEndOfFrame) Step();
}

void RunningRoutine::StepAfterRoutineEnd() {
  if (state_ == State::AwaitsRoutineEnd) StepIfOver();
}

void RunningRoutine::StepIfOver() {
  // Looking is a part of the step, since a condition may stop the routine that waits for it.
  const State waits = std::exchange(state_, State::Runs);
  // While the state is Runs, Dispose() only marks the routine, so the wait is not freed inside its
  // own IsOver().
  const bool is_over = wait_->IsOver();
  if (state_ == State::Stopped) {
    End();
  } else if (is_over) {
    Step();
  } else {
    state_ = waits;
  }
}

bool RunningRoutine::Await(RoutineWait& wait, State state) {
  if (state_ == State::Stopped) return true;
  const bool is_over = wait.IsOverAtOnce();
  if (state_ == State::Stopped) return true;  // by the wait
  if (is_over) return false;
  // A bare pointer: the wait has to exist until the routine is resumed or ended.
  wait_ = &wait;
  state_ = state;
  return true;
}

void RunningRoutine::AwaitEndOfFrame() {
  // Keeps a stop made earlier in this step from being overwritten.
  if (state_ != State::Runs) return;
  state_ = State::AwaitsEndOfFrame;
  scheduler_.OnEndOfFrameAwaited();
}

bool RunningRoutine::Enter(RoutinePromise* inner, RoutineFrame outer) {
  if (state_ == State::Stopped) return true;
  if (!inner) return false;
  inner->owner_ = this;
  inner->outer_ = outer;
  innermost_ = RoutineFrame::from_promise(*inner);
  state_ = State::GoesOn;
  return true;
}

void RunningRoutine::Leave(const RoutinePromise& inner) {
  // The outermost function has no outer_, so leaving it ends the routine. After a stop, the outer
  // function is not resumed either.
  if (state_ == State::Runs && inner.outer_) {
    innermost_ = inner.outer_;
    state_ = State::GoesOn;
  } else {
    state_ = State::Stopped;
  }
}

void RunningRoutine::ThrowError() {
  // Cleared as it is thrown, so a routine that catches the error of an inner function does not
  // count as failed.
  if (error_) std::rethrow_exception(std::exchange(error_, nullptr));
}

void RunningRoutine::Dispose() {
  if (state_ == State::Runs) {
    state_ = State::Stopped;
  } else if (state_ < State::Stopped) {
    End();
  }
}

void RunningRoutine::End() {
  // Set first, so that a Dispose() made while the functions are freed has no effect.
  state_ = State::Ended;
  scheduler_.OnRoutineEnded();
  const Routine functions = std::move(outermost_);  // freed last, since what they hold may call back in
  if (error_ && error_takers_ == 0) Log::Exception(error_);
}

}  // namespace OrvikGames::Tamsic
