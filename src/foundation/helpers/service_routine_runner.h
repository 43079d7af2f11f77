/*
 * Hands routines to one RoutineRunner that it owns, and closes that runner when it is itself
 * disposed of.
 */
#pragma once

#include "foundation/helpers/i_routine_runner.h"

namespace OrvikGames::Tamsic {

class ServiceRoutineRunner final : public IRoutineRunner, public IDisposable {
 public:
  RoutineHandle StartRoutine(Routine routine) override { return routines_.Start(std::move(routine)); }
  void Dispose() override { routines_.Close(); }

 private:
  RoutineRunner routines_;
};

}  // namespace OrvikGames::Tamsic
