#include "engine/routines/waits.h"

#include "engine/loop/main_loop.h"

#include "running_routine.h"

namespace OrvikGames::Tamsic {

bool RoutineWait::await_suspend(RoutineFrame frame) noexcept {
  return frame.promise().Owner().Await(*this);
}

void EndOfFrame::await_suspend(RoutineFrame frame) const noexcept {
  frame.promise().Owner().AwaitEndOfFrame();
}

bool WaitFor::IsOverAtOnce() noexcept {
  // A timer, since a wait that begins late in a long frame must still last its full time.
  over_ = false;
  timer_ = MainLoop::Current().After(span_, clock_, [this] { over_ = true; });
  return false;
}

bool Until::IsOver() noexcept {
  try {
    return condition_();
  } catch (...) {
    error_ = std::current_exception();
    return true;
  }
}

void Until::await_resume() const {
  if (error_) std::rethrow_exception(error_);
}

}  // namespace OrvikGames::Tamsic
