/*
 * Start() gives a routine to the scheduler's list and to running_ before its first step, so a step
 * that closes the runner already finds its own routine among those to stop. Handles share
 * ownership, so they can be asked about a routine after its runner is gone. A RoutineEnd from
 * OrThrow() counts as error taker for as long as it exists, and that count decides whether the
 * error is logged.
 */
#include "engine/routines/routine_runner.h"

#include <utility>

#include "engine/log/log.h"

#include "routine_scheduler.h"
#include "running_routine.h"

namespace OrvikGames::Tamsic {
namespace {

// The parameter lives in this function's own frame, so the captures last until that frame is
// destroyed. make is called in the first step, not when Start() is called.
Routine Keep(std::function<Routine()> make) {
  co_await make();
}

}  // namespace

RoutineEnd::RoutineEnd(Shared<RunningRoutine> routine, bool takes_error)
    : routine_(std::move(routine)), takes_error_(takes_error) {
  if (routine_ && takes_error_) routine_->AddErrorTaker();
}

RoutineEnd::~RoutineEnd() {
  if (routine_ && takes_error_) routine_->RemoveErrorTaker();
}

bool RoutineEnd::IsOver() noexcept {
  return !routine_ || routine_->IsDisposed();
}

// Hides the base version to mark the wait as one for a routine's end, which is looked at again
// later in the same frame.
bool RoutineEnd::await_suspend(RoutineFrame frame) noexcept {
  return frame.promise().Owner().AwaitRoutineEnd(*this);
}

void RoutineEnd::await_resume() const {
  // The error stays in the routine, so several waits can each throw it.
  if (routine_ && takes_error_ && routine_->Error()) std::rethrow_exception(routine_->Error());
}

void RoutineHandle::Stop() const {
  const auto routine = routine_;  // this very handle may be a part of what is freed
  if (routine) routine->Dispose();
}

bool RoutineHandle::HasEnded() const {
  return !routine_ || routine_->IsDisposed();
}

std::exception_ptr RoutineHandle::Error() const {
  return routine_ ? routine_->Error() : nullptr;
}

RoutineHandle::operator Shared<IDisposable>() const {
  return routine_;
}

bool ThisRoutine::await_suspend(RoutineFrame frame) noexcept {
  routine_ = &frame.promise().Owner();
  // False resumes at once; true leaves a stopped routine suspended, so that Step() can end it.
  return routine_->IsDisposed();
}

RoutineHandle ThisRoutine::await_resume() const {
  return RoutineHandle(routine_->shared_from_this());
}

RoutineRunner::RoutineRunner(const ILogSubject* owner) : scheduler_(RoutineScheduler::Current()), owner_(owner) {}

RoutineHandle RoutineRunner::Start(Routine routine) {
  if (!is_open_) {
    if (!has_ended_) Log::Error("A routine was not started, since its owner is disabled.", owner_);
    return {};
  }
  if (routine.IsEmpty()) return {};
  const auto scheduler = scheduler_;  // the first step may destroy this runner
  const auto running = scheduler->Add(std::move(routine));
  running_.Add(running);
  running->Step();
  return RoutineHandle(running);
}

RoutineHandle RoutineRunner::Start(std::function<Routine()> make) {
  return Start(Keep(std::move(make)));
}

std::size_t RoutineRunner::RunningCount() {
  return RoutineScheduler::Current()->RunningCount();
}

void RoutineRunner::Close() {
  is_open_ = false;
  StopAll();
}

void RoutineRunner::End() {
  // Set before closing, since destroying the functions may call Start() again, which then stays
  // silent.
  has_ended_ = true;
  Close();
}

}  // namespace OrvikGames::Tamsic
