#pragma once

#include <memory>
#include <vector>

#include "engine/lifetime/subscription.h"
#include "engine/loop/main_loop.h"
#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

// Steps the routines of all runners, in the order in which they were started.
class RoutineScheduler final : public std::enable_shared_from_this<RoutineScheduler> {
 public:
  // That of the main loop. It lives for as long as somebody has a runner.
  static Shared<RoutineScheduler> Current();

  explicit RoutineScheduler(MainLoop& loop);

  // Its first step is up to the caller.
  Shared<RunningRoutine> Add(Routine routine);
  std::size_t RunningCount() const;
  // Without these calls it does not look for routines that wait for such a thing.
  void OnRoutineEnded() { routine_has_ended_ = true; }
  void OnEndOfFrameAwaited() { end_of_frame_is_awaited_ = true; }

 private:
  void StepInFrame();
  void StepAtEndOfFrame();
  void StepAfterRoutineEnds();

  MainLoop& loop_;
  std::vector<Shared<RunningRoutine>> routines_;
  bool routine_has_ended_ = false;
  bool end_of_frame_is_awaited_ = false;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
