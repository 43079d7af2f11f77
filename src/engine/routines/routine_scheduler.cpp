/*
 * Two calls from the main loop drive each frame: one steps routines started before this frame, the
 * other those that wait for its end. Both then serve routines that wait for another to end, and
 * drop the ended ones. Entries leave the list only there, so the loops can go by index while steps
 * append to it.
 */
#include "routine_scheduler.h"

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <utility>

#include "running_routine.h"

namespace OrvikGames::Tamsic {

Shared<RoutineScheduler> RoutineScheduler::Current() {
  static std::weak_ptr<RoutineScheduler> current;
  MainLoop& loop = MainLoop::Current();
  // The weak pointer leaves ownership to the runners. If the main loop is another one by now, a
  // new scheduler is made for it, while existing runners keep theirs.
  auto scheduler = current.lock();
  if (!scheduler || &scheduler->loop_ != &loop) {
    scheduler = std::make_shared<RoutineScheduler>(loop);
    current = scheduler;
  }
  return scheduler;
}

RoutineScheduler::RoutineScheduler(MainLoop& loop) : loop_(loop) {
  loop.On(FramePhase::Routines, [this] { StepInFrame(); }).AddTo(subscriptions_);
  loop.On(FramePhase::EndOfFrame, [this] { StepAtEndOfFrame(); }).AddTo(subscriptions_);
}

Shared<RunningRoutine> RoutineScheduler::Add(Routine routine) {
  return routines_.emplace_back(
      std::make_shared<RunningRoutine>(*this, std::move(routine), loop_.Clock().FrameCount()));
}

std::size_t RoutineScheduler::RunningCount() const {
  return static_cast<std::size_t>(std::ranges::count_if(routines_, [](const auto& r) { return !r->IsDisposed(); }));
}

void RoutineScheduler::StepInFrame() {
  const auto self = shared_from_this();  // a step may destroy the last runner
  // Who was started in this frame has had its step.
  std::size_t count = routines_.size();
  while (count > 0 && routines_[count - 1]->StartFrame() == loop_.Clock().FrameCount()) --count;
  // The list is in order of start, so this frame's newcomers are at its tail: of five entries with
  // two new ones, count is 3.
  for (std::size_t i = 0; i < count; ++i) routines_[i]->StepInFrame();
  StepAfterRoutineEnds();
}

void RoutineScheduler::StepAtEndOfFrame() {
  const auto self = shared_from_this();
  // Cleared before the steps, so a routine that awaits the end of a frame again sets it for the
  // next one.
  if (std::exchange(end_of_frame_is_awaited_, false)) {
    const std::size_t count = routines_.size();
    for (std::size_t i = 0; i < count; ++i) routines_[i]->StepAtEndOfFrame();
  }
  StepAfterRoutineEnds();
}

void RoutineScheduler::StepAfterRoutineEnds() {
  if (!routine_has_ended_) return;
  // If C waits for B and B for A, in list order C, B, A, the end of A lets B finish in the first
  // pass and C go on in the second, within one frame.
  while (std::exchange(routine_has_ended_, false)) {
    for (std::size_t i = 0; i < routines_.size(); ++i) routines_[i]->StepAfterRoutineEnd();
  }
  const auto first_ended =
      std::stable_partition(routines_.begin(), routines_.end(), [](const auto& r) { return !r->IsDisposed(); });
  // Destroyed when the list is whole again, since the error of a routine is anybody's object.
  const std::vector<Shared<RunningRoutine>> ended(std::make_move_iterator(first_ended),
                                                  std::make_move_iterator(routines_.end()));
  routines_.erase(first_ended, routines_.end());
}

}  // namespace OrvikGames::Tamsic
