#pragma once

#include "engine/routines/routine_runner.h"

namespace OrvikGames::Tamsic {

// Runs routines that belong to no object, until the game ends or restarts.
class IRoutineRunner {
 public:
  virtual ~IRoutineRunner() = default;

  // Runs the first step before it returns.
  virtual RoutineHandle StartRoutine(Routine routine) = 0;
};

}  // namespace OrvikGames::Tamsic
